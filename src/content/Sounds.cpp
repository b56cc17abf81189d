#include "content/Build.h"
#include "content/Score.h"
#include "content/Steps.h"
#include "content/Synthesizer.h"

namespace content {

void PlanSounds(Build& build) {
    const auto folder = build.source / "sounds";
    const std::string band = ReadFile(folder / "instruments.xml");
    const uint64_t code =
        FingerprintOfCode(build, {"content/Score", "content/Synthesizer", "content/Vorbis"});
    for (auto file : FilesBelow(folder, ".xml")) {
        if (file == "instruments.xml")
            continue;
        const std::string score = ReadFile(folder / file);
        build.Add("sounds/" + file.replace_extension(".ogg").generic_string(),
                  Fingerprint({band, score}) ^ code, [band, score](const auto& path) {
                      const Instruments instruments = ReadInstruments(band);
                      WriteVorbis(Play(ReadScore(score, instruments)), path);
                  });
    }
}

}  // namespace content
