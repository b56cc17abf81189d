/*
 * Plays music, voices, pictures and scripts out of asset bundles through DataLoader and
 * AudioManager. The fixture packs a small bundle, gives it to an AssetManager and makes that
 * manager the one DataLoader reads from, which has to happen before a test loads or registers
 * anything. The sound tests then watch loudness and end callbacks while time passes, and the
 * script test runs a story through ScenarioLoader until its result word arrives.
 */
#include <gmock/gmock.h>

#include "app/storage/PathUtil.h"
#include "assets/BuiltSets.h"
#include "engine/base/Content.h"
#include "scenario/files/DataLoader.h"
#include "scenario/player/AudioManager.h"
#include "scenario/player/ScenarioLoader.h"
#include "scenario/stage/PictureEntities.h"
#include "tests/play/Play.h"
#include "tests/play/story_player/Packed.h"

using namespace pemmit::Scenario::Common;
using pemmit::ABControl::AssetManager;

namespace {

// The built-in loader and sound, on one loaded bundle.
struct OwnSound : testing::Test {
    // One clip serves as music, effect and voice, since only the folder tells the kinds apart.
    OwnSound() {
        const std::string sound = engine::Content::Read("sounds/in_app_sound/title_call.ogg");
        const std::string folder = "assets/assetbundle/demo/";
        bundles.Keep("demo", std::make_unique<pemmit::ABControl::Bundle>(
                                 Packed({{folder + "sound/bgm/song.ogg", sound},
                                         {folder + "sound/se/door.ogg", sound},
                                         {folder + "sound/voice/hi.ogg", sound},
                                         {folder + "scripts/one.txt", "end"}})));
        // The manager is passed by address, so bundles that a test keeps or unloads later are seen
        // by the loader too.
        DataLoader::SetAssetManager(&bundles);
    }
    // Adds one to `ends` when its voice is over, however that came about.
    void Speak() {
        audio.RegistVoice("hi", {});
        audio.PlayVoice("hi", 1, 0, false, [this](const std::string&) { ++ends; });
    }

    // Built before AudioManager::Instance() is asked for, and destroyed after `bundles`.
    Play play;
    AssetManager bundles;
    AudioManager& audio = *AudioManager::Instance();
    int ends = 0;
};

}  // namespace

TEST_F(OwnSound, TheLoaderLooksInEachKindsFolderAndKeepsWhatItIsToldTo) {
    // The file is one.txt: capitals and trailing spaces are evened out before the lookup.
    EXPECT_EQ(DataLoader::LoadScenarioText("One ", false), "end");
    // Aliases have a place of their own, and a text that is not found reads as empty.
    EXPECT_EQ(DataLoader::LoadAliasText("one", false), "");
    const AudioClip kept = DataLoader::LoadSE("door", true);
    // The clip that was kept answers even a call that does not ask for keeping.
    EXPECT_EQ(DataLoader::LoadSE("door", false), kept);
    DataLoader::ClearCache();
    EXPECT_NE(DataLoader::LoadSE("door", false), kept);
}

TEST_F(OwnSound, OfTwoBundlesTheOneThatWasLoadedFirstAnswers) {
    bundles.Keep("added", std::make_unique<pemmit::ABControl::Bundle>(
                              Packed({{"assets/assetbundle/added/scripts/one.txt", "wait"}})));
    EXPECT_EQ(DataLoader::LoadScenarioText("one", false), "end");
    bundles.UnLoadBundle("demo");
    EXPECT_EQ(DataLoader::LoadScenarioText("one", false), "wait");
}

TEST_F(OwnSound, AScriptLoadsAndUnloadsABundleOfTheDevice) {
    N7::Download::BuiltSets::LinkBundles("scenario_dev", "linked");
    bundles.Initialize("linked");
    bundles.LoadLocalManifest();
    engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Story"));
    std::string result;
    // The first command names a bundle that does not exist, and the story must go on past it. The
    // scenario_dev bundle is there at 0.5 s and unloaded at 1.5 s, and the end comes at 2 s.
    pemmit::Scenario::ScenarioLoader::ShowScenario(
        "asset_load\tno_such_bundle\nasset_load\tscenario_dev\nbg\tbg_vorla:place\nwait\t1\n"
        "asset_unload\tscenario_dev\nwait\t1\nend\tdone",
        &bundles, {}, [&](const std::string& word) { result = word; }, nullptr, nullptr);
    play.Wait(0.5);  // half way through its first wait
    auto* const place = engine::Find<pemmit::Scenario::Entity::BGEntity>();
    ASSERT_TRUE(place);
    EXPECT_EQ(place->image->sprite.Size().y, 1080);
    play.Wait(1);  // and through its second
    EXPECT_FALSE(DataLoader::LoadBG("bg_vorla", false));
    play.Until([&] { return result == "done"; }, 1);
}

TEST_F(OwnSound, MusicFadesPausesAndComesBack) {
    audio.RegistBGM("song", {});
    audio.PlayBGM("song", 0.8f);
    audio.PauseBGM(1);
    play.Wait(0.5);  // half way through the fade
    // The fade runs evenly from 0.8 to 0 in one second, so half a second leaves 0.4.
    EXPECT_NEAR(audio.BgmLoudness(), 0.4, 0.03);
    // Resumes while the pause is still fading; had that fade gone on, the loudness would end at 0.
    audio.ResumeBGM(0.2f);
    play.Wait(1);  // longer than either fade
    EXPECT_FLOAT_EQ(audio.BgmLoudness(), 0.8f);

    ExpectErrors("Unloaded BGM Resource: other");
    // A name that was not registered gives silence, not the song that played before.
    audio.PlayBGM("other", 1);
    EXPECT_EQ(audio.BgmLoudness(), 0);
}

TEST_F(OwnSound, EveryVoiceTellsOfItsEndOnce) {
    Speak();
    play.Until([&] { return audio.GetCurrentVoiceVolume("hi") > 0.1f; }, 1);
    play.Until([&] { return ends == 1; });

    Speak();
    bool stopped = false;
    audio.StopVoice("hi", 0.2f, [&] { stopped = true; });
    // The callback waits for the fade of 0.2 s.
    EXPECT_FALSE(stopped);
    play.Until([&] { return stopped; }, 0.3);
    EXPECT_EQ(ends, 2);

    ExpectErrors("Not Found Empty Voice Slot: hi");
    for (int voice = 0; voice < 6; ++voice)
        Speak();
    audio.StopAllVoice();
    play.Linger(10);
    // Two ends from before and six from the loop make 8, so a voice that found no free slot tells
    // of its end as well.
    EXPECT_EQ(ends, 8);
}
