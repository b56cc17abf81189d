#include <gtest/gtest.h>

#include "content/Synthesizer.h"
#include "engine/base/Files.h"
#include "engine/base/Members.h"
#include "engine/io/Sound.h"
#include "tests/TempFolder.h"

TEST(Vorbis, MinutesAreHeardButNeverUnpacked) {
    const TempFolder folder;
    const auto write = [&](int seconds) {
        content::WriteVorbis(std::vector<content::Stereo>(size_t{content::SampleRate} * seconds),
                             folder.path / "silence.ogg");
        return engine::Files::Read(folder.path / "silence.ogg");
    };
    const std::string longer = write(125);
    EXPECT_LT(longer.size(), 50'000) << "an hour has the size of a picture";
    EXPECT_THROW(engine::SoundClip::Decode(longer), engine::DataError);
    EXPECT_NEAR(engine::SoundClip::Stream(longer)->Seconds(), 125, 0.1);
    EXPECT_NEAR(engine::SoundClip::Decode(write(1))->Seconds(), 1, 0.1);
}
