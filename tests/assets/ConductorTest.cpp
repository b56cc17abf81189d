#include <gmock/gmock.h>

#include "assets/Bank.h"
#include "assets/Conductor.h"
#include "engine/base/Content.h"
#include "engine/io/Ogg.h"
#include "engine/io/Sound.h"
#include "engine/io/SoundStream.h"
#include "engine/scene/World.h"
#include "tests/TempFolder.h"

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#define HAS_HEAP_COUNT
#include <sanitizer/allocator_interface.h>
#endif
#endif

using N7::Sound::Bank;
using N7::Sound::Conductor;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Sounds : testing::Test {
    Sounds() {
        engine::Content::SetRoots({BUILT_CONTENT, "content"});
        call = engine::Content::Read("sounds/in_app_sound/title_call.ogg");
        song = engine::Content::Read("sounds/in_app_sound/bgm_title.ogg");
        Conductor::AddCueSheet(file.string(), "", "sheet");
    }
    void Store(const std::map<std::string, std::string>& cues) {
        engine::Files::Write(file, Bank::Pack(cues));
    }
    void Wait(double seconds) {
        for (int i = 0; i < std::lround(seconds * 50); ++i)
            world.Frame(0.02);
    }
    int Say(const std::string& cue) {
        return Conductor::PlayVOICE(cue, [this](const std::string& name) { ended.push_back(name); });
    }
    // The highest level of the voice while it plays.
    float Peak(const std::string& cue) {
        Say(cue);
        float peak = 0;
        for (int i = 0; i < 100; ++i, Wait(0.02))
            peak = std::max(peak, Conductor::VoiceLevel(cue));
        Conductor::StopAllVOICE();
        return peak;
    }

    TempFolder folder;
    engine::World world;
    const std::filesystem::path file = folder.path / "sheet.acb";
    std::string call, song;
    std::vector<std::string> ended;
};

}  // namespace

TEST_F(Sounds, ACueIsHeardWhileItsBankIsThereAndRegistered) {
    EXPECT_EQ(Peak("call"), 0) << "before the download";
    Store({{"call", call}});
    Conductor::SetVoiceVolume(0);
    EXPECT_THAT(Peak("call"), testing::AllOf(testing::Gt(1), testing::Le(10))) << "at any volume";
    Store({{"another", call}});
    EXPECT_EQ(Peak("call"), 0);
    Conductor::AddCueSheet("elsewhere/sheet", "", "sheet");
    EXPECT_GT(Peak("another"), 1) << "the first of a name stays";
    Conductor::RemoveCueSheet("sheet");
    EXPECT_EQ(Peak("another"), 0);
}

TEST_F(Sounds, DamagedBanksAreSilent) {
    const std::string good = Bank::Pack({{"call", call}});
    for (const std::string& bytes : {good.substr(0, 10), good.substr(0, good.size() - 1), good + "more",
                                     "BANK" + std::string(40, '\xff'), Bank::Pack({{"call", "no sound"}})}) {
        engine::Files::Write(file, bytes);
        EXPECT_EQ(Peak("call"), 0);
    }
}

TEST_F(Sounds, AVoiceThatIsMissingOrRefusedEndsLaterUnlessItIsStopped) {
    Store({{"call", call}});
    EXPECT_EQ(Say("missing"), 0);
    Conductor::StopVOICE(Say("stopped"));
    for (int place = 1; place < 4; ++place)
        EXPECT_EQ(Say("call"), place);
    EXPECT_EQ(Say("refused"), -1);
    EXPECT_THAT(ended, IsEmpty());
    Wait(0.02);
    EXPECT_THAT(ended, ElementsAre("missing", "refused"));

    ended.clear();
    Conductor::StopVOICE(1);
    Conductor::StopVOICE("call");
    Wait(15);
    EXPECT_THAT(ended, ElementsAre("call"));
}

TEST_F(Sounds, PausedMusicAlwaysComesBack) {
    Store({{"song", song}});
    Conductor::PlayBGM("song", 0);
    Conductor::PauseBGM(0);
    EXPECT_EQ(Conductor::BgmLoudness(), 0) << "at once";
    Conductor::PauseBGM(0);
    Conductor::ResumeBGM(0);
    EXPECT_EQ(Conductor::BgmLoudness(), 0) << "pauses are counted";
    Conductor::ResumeBGM(0);
    EXPECT_EQ(Conductor::BgmLoudness(), 0.5f);

    Conductor::PauseBGM(1000);
    Wait(0.5);
    EXPECT_NEAR(Conductor::BgmLoudness(), 0.25, 0.02);
    Conductor::ResumeBGM(200);
    Wait(2);
    EXPECT_EQ(Conductor::BgmLoudness(), 0.5f) << "resumed while it faded out";

    Conductor::PauseBGM(0);
    Conductor::StopBGM(0);
    Conductor::PlayBGM("song", 0);
    EXPECT_EQ(Conductor::BgmLoudness(), 0.5f);
    Conductor::PauseBGM(0);
    EXPECT_EQ(Conductor::BgmLoudness(), 0) << "the stop has ended the old pause";
}

TEST_F(Sounds, AllWaitWhileTheMixHasNoMusicAndTellWhenTheyBeginAndEnd) {
    using N7::Config::SoundConfig;
    Store({{"song", song}, {"call", call}});
    std::vector<std::string> events;
    SoundConfig::SetEventCallback([&](const std::string& event) { events.push_back(event); });
    SoundConfig::SetVolume(SoundConfig::Category::BGM, 0);
    Conductor::PlayBGM("song", 0);
    Conductor::StopSE(Conductor::PlaySE("call"));
    EXPECT_EQ(Say("call"), 0);
    EXPECT_EQ(Say("missing"), 1);
    Wait(15);
    EXPECT_THAT(events, IsEmpty());

    Conductor::SetBgmVolume(0);  // the player's own holds nothing back
    SoundConfig::SetVolume(SoundConfig::Category::BGM, 1);
    Wait(15);
    EXPECT_THAT(events, ElementsAre("BGM/song/start", "VOICE/call/start", "VOICE/call/end"));
    EXPECT_THAT(ended, ElementsAre("missing", "call"));

    events.clear();
    Conductor::StopBGM(500);
    EXPECT_THAT(events, IsEmpty()) << "it is still fading out";
    Wait(1);
    EXPECT_THAT(events, ElementsAre("BGM/song/cut"));
}

TEST_F(Sounds, ASeventhEffectIsRefusedAndTheLowestFreePlaceIsTakenFirst) {
    Store({{"call", call}});
    for (int place = 0; place < 6; ++place)
        EXPECT_EQ(Conductor::PlaySE("call"), place);
    EXPECT_EQ(Conductor::PlaySE("call", [this](const std::string& cue) { ended.push_back(cue); }), -1);
    Conductor::StopSE(4);
    Conductor::StopSE(2);
    EXPECT_EQ(Conductor::PlaySE("call"), 2);
    Wait(15);
    EXPECT_THAT(ended, IsEmpty());
}

TEST_F(Sounds, RoomIsMadeByTheEffectThatIsNearestToItsEnd) {
    Store({{"call", call}, {"hit", engine::Content::Read("sounds/system_se/system_se_014.ogg")}});
    Conductor::PlaySE("hit", true, {});
    Conductor::PlaySE("hit", [this](const std::string& cue) { ended.push_back(cue); });
    for (const char* cue : {"call", "hit", "call", "call"})
        Conductor::PlaySE(cue);
    Conductor::MakeRoomForSE();
    Conductor::MakeRoomForSE();
    EXPECT_EQ(Conductor::PlaySE("call"), 3) << "loops and those that are awaited stay";
    EXPECT_EQ(Conductor::PlaySE("call"), -1) << "one place is room enough";
    Wait(15);
    EXPECT_THAT(ended, ElementsAre("hit"));
}

TEST_F(Sounds, StreamsLoopWithoutAGapOrEndInSilence) {
    const auto bytes = std::make_shared<const std::string>(call);
    const auto once = engine::SoundStream::Open(bytes, false), loop = engine::SoundStream::Open(bytes, true);
    std::vector<int16_t> first(2 * std::lround(once->Seconds() * engine::SoundStream::Rate)), again = first;
    const std::vector<int16_t> silence = first;
    loop->Read(first);
    loop->Read(again);
    EXPECT_TRUE(first != silence && first == again);
    once->Read(again);
    once->Read(again);
    EXPECT_TRUE(again == silence);
    EXPECT_FALSE(engine::SoundStream::Open(std::make_shared<const std::string>("no sound"), false));
}

#ifdef HAS_HEAP_COUNT
TEST_F(Sounds, SheetsLeaveNoMemoryBehindAndMusicTakesLittle) {
    Store({{"hit", engine::Content::Read("sounds/system_se/system_se_014.ogg")}, {"song", song}});
    const auto heap = [] { return static_cast<int64_t>(__sanitizer_get_current_allocated_bytes()); };
    int64_t playing = 0;
    const auto battle = [&] {
        Conductor::AddCueSheet(file.string(), "", "sheet");
        Conductor::PlayBGM("song", 0);
        Conductor::PlaySE("hit");
        playing = heap();
        Conductor::StopBGM(0);
        Conductor::StopAllSE();
        Conductor::RemoveCueSheet("sheet");
        Wait(0.02);
    };
    battle();
    const int64_t before = heap();
    for (int i = 0; i < 100; ++i)
        battle();
    EXPECT_LT(heap() - before, 10'000);
    EXPECT_GT(playing - before, std::ssize(song)) << "what has ended holds no sound";
    EXPECT_LT(playing - before, 2 * std::ssize(song));
}
#endif

TEST_F(Sounds, ThereIsOneSoundObject) {
    EXPECT_TRUE(N7::Sound::MenuItem::CreateSoundObject());
    EXPECT_FALSE(N7::Sound::MenuItem::CreateSoundObject());
}

TEST_F(Sounds, BentBitsSilenceThemAtMost) {
    const auto bent = [&](int page, int place) {
        std::string file;
        int number = 0;
        engine::ForEachOggPage(call, [&](ogg_page& each) {
            if (number++ == page) {
                each.body[place % each.body_len] ^= 1 << place % 8;
                ogg_page_checksum_set(&each);
            }
            if (number < 6)
                file += engine::BytesOf(each);
        });
        return file;
    };
    int decoded = 0;
    for (int page = 0; page < 5; ++page)
        for (int place = 0; place < 4000; place += page ? 37 : 1)
            try {
                const std::string file = bent(page, place);
                engine::SoundClip::Decode(file);
                ++decoded;
            } catch (const engine::DataError&) {
            }
    EXPECT_GT(decoded, 0);
}
