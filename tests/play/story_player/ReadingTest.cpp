/*
 * Checks how a story is read: how its lines are written out, completed and dismissed, how auto and
 * drama mode pass on, and how the backlog, effects, lips and message window behave. Show starts a
 * script and stores the pane of its view, and Say hands lines straight to that pane, so Show has
 * to come first. A story that ends adds its result to `results`, while `completed` and `dismissed`
 * count the callbacks of single lines. Tests tap, let time pass and compare these counts with what
 * is on the pane.
 */
#include <gmock/gmock.h>

#include "assets/Conductor.h"
#include "assets/DownloadManager.h"
#include "assets/EffectLoudness.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/CanvasGroup.h"
#include "scenario/files/DataLoader.h"
#include "scenario/files/N7DataLoader.h"
#include "scenario/player/GameAudioManager.h"
#include "scenario/player/MessageView.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/ScenarioLoader.h"
#include "scenario/player/WindowTextView.h"
#include "tests/play/Play.h"

using namespace pemmit::Scenario;
using N7::Sound::Conductor;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const std::string Voice = "departure_01";  // some seconds of speech

// A story's view, whose lines the test hands to the pane.
struct Reading : testing::Test {
    Reading() {
        engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Story"));
        engine::CreateNode("Input").Add<engine::EventSystem>();
        Conductor::AddCueSheet(N7::Download::DownloadManager::ToSoundPath("dl_system_voice_01.acb"), "",
                               "voices");
    }

    // The default script only waits for ten minutes, which keeps the pane open while a test hands
    // it lines of its own.
    void Show(std::string script = "wait\t600\nend") {
        ScenarioLoader::ShowScenario(
            std::move(script), nullptr, {}, [this](const std::string& result) { results.push_back(result); },
            &Audio(), std::make_shared<N7::Scenario::N7DataLoader>());
        play.UntilCalm();
        // A script that ends at once has no controller left by now, and `pane` is then not set
        // anew.
        if (auto* view = engine::Find<ScenarioController>()) {
            pane = view->defaultPane;
            pane->SetActiveCamera(true);
        }
    }
    void Say(const std::string& line, Common::VoicePtr voice = nullptr) {
        // The voice is started first, so the text is given one that is already under way.
        if (voice)
            voice->Play();
        pane->messageViewText->SetText(
            line, [this] { ++completed; }, [this] { ++dismissed; }, voice);
    }
    static Common::VoicePtr VoiceOf(const std::string& cue) {
        const auto voice = std::make_shared<Common::VoiceData>(&Audio());
        voice->Setup(cue, 1, 0, false);
        return voice;
    }
    void Choose(const std::string& button) {
        play.UntilReachable("OpenMenu");
        play.Tap("OpenMenu");
        play.Run("tap Menu/" + button);
    }
    void TapStage() { play.Tap(800, 400); }
    // The text as it stands at this moment, marks included; while a line is being written it holds
    // only the letters so far.
    const std::string& Shown() const { return pane->messageViewText->uiText->text; }
    static Common::IAudioManager& Audio() { return *N7::Scenario::AudioManager::Instance(); }

    Play play;
    engine::Ref<Common::ScenarioPane> pane;
    std::vector<std::string> results;
    int completed = 0, dismissed = 0;
};

}  // namespace

TEST_F(Reading, EveryStoryEndsExactlyOnce) {
    // Each script goes with the one result it must report. A bare end, a missing end and an empty
    // script all give an empty word, and Windows line ends change nothing. The last two end inside
    // a fork: in one a line is still unread, and in the other both branches reach their end at 0.2
    // s, yet only one may report.
    const std::pair<const char*, const char*> endings[] = {
        {"end\tdone", "done"},
        {"wait\t0.2\nend", ""},
        {"wait\t0.2", ""},
        {"", ""},
        {"wait\t0.2\r\n\r\nend\tdone\r\n", "done"},
        {"fork\ta\nend\tone\nendfork\nmes\t\t\tunread", "one"},
        {"fork\ta\nwait\t0.2\nend\tone\nendfork\nwait\t0.2\nend\tone", "one"}};
    for (const auto& [script, result] : endings) {
        results.clear();
        Show(script);
        // Stays on past the end, so that a second report would be caught.
        play.Linger(1);
        EXPECT_THAT(results, ElementsAre(result)) << script;
        EXPECT_EQ(engine::Find<ScenarioController>(true), nullptr);
    }

    results.clear();
    Show();
    // Put into the shared log by hand, to see that skipping empties it.
    Common::MessageLog::stackVoiceDat().push_back(VoiceOf(Voice));
    auto* view = engine::Find<ScenarioController>();
    view->OnShowLogWindow();
    view->OnSkip();
    // A second skip must not report a second result.
    view->OnSkip();
    EXPECT_THAT(results, ElementsAre("skip"));
    EXPECT_THAT(Common::MessageLog::stackVoiceDat(), IsEmpty());

    // Comes last, since the changed path would spoil a further Show.
    ScenarioConfig::Instance()->ScenarioViewTemplatePath = "Nothing";
    EXPECT_THROW(Show(), engine::DataError);
}

TEST_F(Reading, ALastLineIsReadBeforeTheStoryEnds) {
    Show("mes\t\t\tさようなら");
    // Five letters are written well within three seconds, so only the missing tap holds the story
    // open.
    play.Linger(3);
    EXPECT_THAT(results, IsEmpty());
    TapStage();
    play.Until([&] { return !results.empty(); }, 1);
}

TEST_F(Reading, ALineAppearsATapCompletesItAndAnotherDismissesIt) {
    Show();
    Say("@b{あいうえおかきくけこ}さしすせそたちつてと");
    // At 0.05 s a letter, 0.27 s is enough for five of the ten bold ones. The bold mark is closed
    // at the cut, so the half-written text has no open mark.
    play.Wait(0.27);  // five letters' time
    EXPECT_EQ(Shown(), "<b>あいうえお</b>");
    TapStage();
    play.Wait(0.05);  // one letter's time
    // The tap brings all twenty letters at once instead of the sixth.
    EXPECT_EQ(Shown(), "<b>あいうえおかきくけこ</b>さしすせそたちつてと");
    play.Linger(5);
    EXPECT_EQ(std::pair(completed, dismissed), std::pair(1, 0));
    TapStage();
    // The line is dismissed by the first of these taps, and the second must not count again.
    TapStage();
    EXPECT_EQ(std::pair(completed, dismissed), std::pair(1, 1));
}

TEST_F(Reading, ATouchBringsAHiddenWindowBackBeforeItDismissesTheLine) {
    Show();
    Say("あ");
    play.Until([&] { return completed == 1; });
    Choose("Window");
    EXPECT_FALSE(pane->messageCanvas->IsShow());
    TapStage();
    EXPECT_TRUE(pane->messageCanvas->IsShow());
    // The first touch is used up by showing the window.
    EXPECT_EQ(dismissed, 0);
    TapStage();
    EXPECT_EQ(dismissed, 1);
}

TEST_F(Reading, AutoModeWaitsForWordsAndVoiceAndNeverPassesALineUnread) {
    Show();
    // Sixty letters take three seconds, and auto mode is chosen after the line was begun; 0.8 s
    // after its completion it must still be there.
    Say(std::string(60, 'a'));
    Choose("Auto");
    play.Until([&] { return completed == 1; });
    play.Linger(0.8);
    EXPECT_EQ(dismissed, 0);
    TapStage();
    Say(std::string(40, 'b'));
    // Forty letters take 2 s and the pause after them about one more: the line still stands after
    // 2.8 s and has gone by 3.2 s.
    play.Linger(2.8);
    EXPECT_EQ(dismissed, 1);
    play.Until([&] { return dismissed == 2; }, 0.4);

    // With the pause cut to 0.1 s and one letter to write, only the voice can hold the line for
    // half a second.
    ScenarioConfig::Instance()->intervalForAutoWait = 0.1f;
    const auto voice = VoiceOf(Voice);
    Say("c", voice);
    play.Linger(0.5);
    EXPECT_EQ(dismissed, 2);
    play.Until([&] { return dismissed == 3; });
    EXPECT_TRUE(voice->Finished());

    // A voice that is not found, or is stopped by force, has to count as finished, or auto mode
    // would wait for it without end.
    Say("missing", VoiceOf("no_such_voice"));
    play.Until([&] { return dismissed == 4; }, 1);
    Say("cut off", VoiceOf(Voice));
    Audio().StopAllVoice();
    play.Until([&] { return dismissed == 5; }, 1);

    play.Tap("StopAuto");
    Say("d");
    play.Linger(3);
    EXPECT_EQ(dismissed, 5);
}

TEST_F(Reading, DramaModeGoesOnWithoutTheWindowAndIntoTheNextStory) {
    Show();
    Choose("Drama");
    Say("あいう");
    play.Until([&] { return dismissed == 1; }, 2);
    EXPECT_FALSE(pane->messageCanvas->IsShow());

    // Drama mode is kept in ScenarioConfig, not in the view, so it outlasts the skipped story.
    engine::Find<ScenarioController>()->OnSkip();
    Show();
    EXPECT_FALSE(pane->messageCanvas->IsShow());
    TapStage();
    EXPECT_FALSE(ScenarioConfig::Instance()->auto_ || ScenarioConfig::Instance()->dorama);
    // The tap ends both modes, but the window returns only with the next message.
    EXPECT_FALSE(pane->messageCanvas->IsShow()) << "old words";
    pane->OnMessageHandle(nullptr, "", "え", {}, {});
    EXPECT_TRUE(pane->messageCanvas->IsShow());
}

TEST_F(Reading, TheBacklogHoldsTheScriptAndReplaysAVoice) {
    // The story would end after two seconds; that it has not done so after the three below is due
    // to the open backlog.
    Show("wait\t2\nend");
    pane->AddMessageLog({"", "@b{Hello} @c(red){there}"});
    pane->AddMessageLog({"ミオリ", "いくよ！", VoiceOf(Voice)});
    ExpectErrors("bundle not found");  // that voice names no speaker
    for (int visit = 0; visit < 2; ++visit) {
        engine::Find<ScenarioController>()->OnShowLogWindow();
        // Opening the backlog again must not add the two messages a second time.
        EXPECT_EQ(engine::FindAll<UI::MessageLogCell>().size(), 2u);
    }
    // The marks for bold and colour do not appear in the log.
    play.See("Hello there");
    play.Linger(3);
    EXPECT_THAT(results, IsEmpty());
    play.Tap("Backlog/Voice");
    play.Until([&] { return Audio().GetCurrentVoiceVolume(Voice) > 0; }, 1);
    play.Press("閉じる");
    play.Until([&] { return !results.empty(); }, 1);
    // The replay does not outlast the story.
    EXPECT_EQ(Conductor::VoiceLevel(Voice), 0);
}

TEST_F(Reading, AutoModeDoesNotCutOffTheReplayOfTheLatestLine) {
    ScenarioConfig::Instance()->intervalForAutoWait = 0.1f;
    ExpectErrors("bundle not found");  // that voice names no speaker
    // The line and its log entry share one cue. Auto mode would pass on 0.1 s after the line, and
    // the story would then end, so a voice heard after 0.2 s shows that the replay held it.
    Show("actor\tchara01:a\nmes\ta\t" + Voice + "\tや\nend");
    auto* const view = engine::Find<ScenarioController>();
    view->OnAutoModeStart();
    view->OnShowLogWindow();
    play.Run("tap Backlog/Voice");
    play.Linger(0.2);
    play.Until([&] { return Audio().GetCurrentVoiceVolume(Voice) > 0; }, 1);
}

TEST_F(Reading, EffectsFadeInAndOut) {
    using N7::Sound::EffectLoudness;
    Conductor::AddCueSheet(N7::Download::DownloadManager::ToSoundPath("adv_se.acb"), "", "adv_se");
    for (const std::string word : {"se", "se_loop"}) {
        SCOPED_TRACE(word);
        // Counted from its start, the effect fades in for 1 s, stays full until 1.5 s and then
        // fades out for 1 s. `half` is taken at 0.5 s and `full` at 1.1 s, between the two fades.
        Show("wait\t3\n" + word + "\tadv_se_006\t1\t1\nwait\t1.5\nse_stop\tadv_se_006\t1\nwait\t2\nend");
        play.Until([] { return EffectLoudness() > 0; });
        play.Wait(0.5);  // half way through the fade
        const float half = EffectLoudness();
        play.Wait(0.6);
        const float full = EffectLoudness();
        EXPECT_NEAR(half, full / 2, 0.05);
        // The first drop below `full` marks the start of the fade out.
        play.Until([&] { return EffectLoudness() < full; });
        play.Wait(0.5);
        EXPECT_NEAR(EffectLoudness(), full / 2, 0.05);
        play.Wait(0.6);
        EXPECT_EQ(EffectLoudness(), 0);
        play.Until([&] { return !results.empty(); });
        results.clear();
    }
}

TEST_F(Reading, LipsMoveWithTheSoundMuted) {
    // With the volume at zero the mouth has to follow the sound's own data, not what can be heard.
    Conductor::SetVoiceVolume(0);
    Show("actor\tchara01:a\nmes\ta\t" + Voice + "\tいくよ！\nend");
    const auto& model = engine::Find<Entity::Layered2DActorEntity>()->figure->model;
    play.Until([&] { return model.Get("PARAM_MOUTH_OPEN_Y") > 0.4f; }, 2);
    pane->StopAllVoice();
    play.Frame();
    EXPECT_EQ(model.Get("PARAM_MOUTH_OPEN_Y"), 0);
}

TEST_F(Reading, ThePlateGrowsWithTheNameAndThePanelChanges) {
    Show();
    const auto width = [&](const std::string& name) {
        pane->OnMessageHandle(nullptr, name, "…", {}, {});
        return pane->messageView->nameBgImage->node->Size().x;
    };
    EXPECT_EQ(width("ミオリ"), 400);
    // The name has 17 letters, so the bound is 17 * 30 + 140 = 650, well above the 400 of a short
    // name.
    EXPECT_GT(width("旅の夜市のにぎやかな九人きょうだい"), 17 * 30 + 140);

    const UI::MessageView& window = *pane->messageView;
    pane->OnChangePane(2);
    EXPECT_EQ(window.bgImage->sprite, window.bgList[2]);
    play.Wait(2);  // long enough to write the name's line
    TapStage();
    // The line is dismissed but its words still stand, so the new panel is held back until the
    // next message.
    pane->OnChangePane(1);
    EXPECT_EQ(window.bgImage->sprite, window.bgList[2]) << "below words that are still there";
    pane->OnMessageHandle(nullptr, "", "next", {}, {});
    EXPECT_EQ(window.bgImage->sprite, window.bgList[1]);
    // A number that has no panel falls back to the first one.
    pane->OnChangePane(7);
    EXPECT_EQ(window.bgImage->sprite, window.bgList[0]);
    // The first three numbers colour the name's plate, which stays opaque; 0.25 is the alpha of
    // the whole window and 0.5 the seconds the change takes.
    pane->OnChangePaneColor(1, 0.5f, 0, 0.25f, 0.5f, [&] { ++completed; });
    play.Until([&] { return completed == 1; }, 0.6);
    EXPECT_EQ(window.nameBgImage->color, (engine::Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(window.node->Get<engine::CanvasGroup>()->alpha, 0.25f);
}

TEST_F(Reading, TheGamesLoaderFindsSharedFilesByAnySpelling) {
    using Common::DataLoader;
    Show();
    // Capitals and a line end left over from a script do not matter.
    EXPECT_EQ(DataLoader::LoadBG("BG_Lodge\r\n", false).Size(), (engine::Vec2{2060, 1080}));
    // The icon's number is read out of the voice's name and filled up to four digits: 12 gives
    // 0012 and 7 gives 0007.
    EXPECT_EQ(DataLoader::LoadLogIcon("vo_12_003", false)->name, "adv_chara_icon_0012");
    EXPECT_EQ(DataLoader::LoadLogIcon("cv7_line", false)->name, "adv_chara_icon_0007");
    EXPECT_TRUE(DataLoader::LoadBGM("any", false));
    ExpectErrors("bundle not found :scenario_common/bg_none");
    EXPECT_FALSE(DataLoader::LoadBG("bg_none", false));
}
