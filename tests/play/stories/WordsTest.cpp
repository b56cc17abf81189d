/*
 * Runs single script statements on a story stage and checks how long they wait, what they leave on
 * the stage and what they log. The Words fixture opens a story that does nothing but wait; Begin
 * then appends a test's lines to its script and starts a process there, and Run also counts the
 * frames until that process has ended. SlowSound and Files stand between the story and its audio
 * and texts, so a test decides when a voice has loaded and sees what was asked for. What one Run
 * leaves on the stage is there for the next.
 */
#include <gmock/gmock.h>

#include "engine/base/LoggedErrors.h"
#include "engine/base/Strings.h"
#include "engine/controls/EventSystem.h"
#include "scenario/files/N7DataLoader.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/ScenarioLoader.h"
#include "scenario/words/ScenarioInterpreter.h"
#include "tests/play/Play.h"

using namespace pemmit::Scenario;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using Name = const std::string&;
using Names = std::vector<std::string>;

// In these scripts a blank stands for a TAB, and a semicolon for the end of a line.
std::string Script(Name text) {
    // The semicolon with its blank has to go first, or the next line would begin with a TAB. Each
    // blank counts, so two in a row leave an empty field: "mes_auto a  one" has the fields a,
    // nothing and one.
    return engine::Replaced(engine::Replaced(engine::Replaced(text, "; ", "\n"), ";", "\n"), " ", "\t");
}

// Writes down what it is asked to play. Its voices take until `Arrive` to load, and never end.
struct SlowSound : Common::IAudioManager {
    void Arrive() {
        // A callback may ask for another voice and so add to the list while it is being walked.
        // The exchange lets the loop walk a list of its own, and the outer loop serves what was
        // added meanwhile.
        while (!loading.empty())
            for (const Callback& loaded : std::exchange(loading, {}))
                Call(loaded);
    }

    void PlayBGM(Name name, float) override { heard.push_back("bgm " + name); }
    void PlaySE(Name name, float, float, bool loop, Ended) override {
        heard.push_back((loop ? "loop " : "se ") + name);
    }
    void PlayVoice(Name name, float, float, bool, Ended) override { heard.push_back("voice " + name); }
    void StopAllVoice() override { ++silences; }
    void RegistVoice(Name, Callback loaded) override { loading.push_back(std::move(loaded)); }
    // Effects and music count as loaded at once; voices alone can hold a line back.
    void RegistSE(Name, Callback loaded) override { Call(loaded); }
    void RegistBGM(Name, Callback loaded) override { Call(loaded); }
    void StopVoice(Name, float, Callback stopped) override { Call(stopped); }
    float GetCurrentVoiceVolume(Name) override { return 0; }
    void InitializeExt() override {}
    void StopBGM(float) override {}
    void PauseBGM(float) override {}
    void ResumeBGM(float) override {}
    void StopSE(Name, float) override {}
    void StopAllSE() override {}
    void UnRegistVoice(Name) override {}
    void Cleanup() override {}

    Names heard;
    std::vector<Callback> loading;
    int silences = 0;
};

// The game's shared files, and texts of the test's own.
struct Files : N7::Scenario::N7DataLoader {
    // A name without a text gives an empty one, as the map makes the entry.
    std::string LoadAliasText(Name name, bool) override { return texts[name]; }
    std::string LoadIgnoreText(Name name, bool) override { return texts[name]; }
    std::string LoadScenarioText(Name name, bool) override { return texts[name]; }
    engine::Sprite LoadSprite(Name name, bool cache) override {
        // The cache flag tells loading ahead from loading for display, and just the former is
        // noted.
        if (cache)
            preloaded.push_back(name);
        return N7DataLoader::LoadSprite(name, cache);
    }
    std::string LoadLayered2DModelJson(Name path, bool cache) override {
        if (cache)
            preloaded.push_back(path);
        return N7DataLoader::LoadLayered2DModelJson(path, cache);
    }

    std::map<std::string, std::string> texts;
    Names preloaded;
};

struct Words : testing::Test {
    Words() {
        engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Story"));
        engine::CreateNode("Input").Add<engine::EventSystem>();
        // The main process sleeps through the test, so ended turns true only if a statement under
        // test ends the story.
        ScenarioLoader::ShowScenario(
            Script("wait 9999"), nullptr, {}, [this](Name) { ended = true; }, &sound, files);
        play.UntilCalm();
        story = engine::Find<ScenarioInterpreter>();
    }

    // Runs the lines in a process of their own, as far as their first wait.
    void Begin(Name lines) {
        Tolvar::SequenceSource added;
        added.Load(Script(lines + "; endfork"));
        // The process starts at the line that is appended next, so it needs the length from before
        // the addition. After the constructor's one line, a first Begin with two lines plus
        // endfork starts at 1, and the second Begin at 4.
        process = std::make_shared<Tolvar::Process>(length, "lines");
        length += added.Length();
        story->AppendPreserve(added);
        story->AddProcess(process);
    }
    bool IsThrough() const { return process->kill; }
    // Gives the seconds that they took.
    double Run(Name lines) {
        Begin(lines);
        int frames = 0;
        // Gives up after 500 frames, so a statement that hangs yields 10 seconds and fails a
        // comparison instead of stopping the tests.
        for (; !IsThrough() && frames < 500; ++frames)
            play.Frame(0.02);
        return frames * 0.02;
    }

    Common::ScenarioPane& Pane() const { return *story->CurrentPane(); }
    Entity::BaseEntity& Thing(Name name) const {
        return *engine::Ref<Entity::BaseEntity>(Pane().FindEntity(name));
    }
    Names Things() const {
        Names names;
        for (const auto* entity : Pane().container.AllEntity())
            names.push_back(entity->InstanceName);
        return names;
    }
    Names Backlog() const {
        Names lines;
        // An entry reads actor|message, with a further |name for each voice.
        for (const Common::MessageLog& log : Pane().messageLog) {
            lines.push_back(log.ActorName + "|" + log.Message);
            for (const Common::VoicePtr& voice : log.Voices())
                lines.back() += "|" + voice->Name();
        }
        return lines;
    }
    void Dismiss() {
        play.Wait(1);  // long enough to write any line here
        Pane().OnNextAction();
        play.Frame();
    }

    SlowSound sound;
    std::shared_ptr<Files> files = std::make_shared<Files>();
    // Declared after sound and files, so it is destroyed before them, while the story may still
    // call them.
    Play play;
    engine::Ref<ScenarioInterpreter> story;
    std::shared_ptr<Tolvar::Process> process;
    // Counts the lines of the script, beginning with the constructor's single wait.
    int length = 1;
    bool ended = false;
};

}  // namespace

TEST_F(Words, EachWaitsAsLongAsItsFieldsSay) {
    // In the repeated movements, out and back takes twice 0.2, and one repetition makes that 0.8;
    // without the way back, two repetitions of 0.2 give 0.6. A repetition of -1 has no end, so
    // there a second process stops it after 0.5. Deleting a sprite in mid-move frees the waiting
    // script in the same way.
    const std::pair<const char*, double> cases[] = {
        {"actor_enter a", 1},
        {"actor_exit a 0.6 左 false", 0},
        {"actor_hide a", 0.4},
        {"actor_move a 2", 0.5},
        {"actor_move a 2 0.8", 0.8},
        {"actor_move a 2 TRUE", 0.5},
        {"actor_move a 2 false", 0},
        {"actor_move a 2 0.8 false", 0},
        {"actor_scale a 1 0.3", 0.3},
        {"actor_angle a 10 10 0.7", 0},
        {"actor_angle a 10 10 0.7 true", 0.7},
        {"actor_body_angle a 5 0.3 true", 0.3},
        {"actor_eye_add a 1 0.3 true", 0.3},
        {"color s", 1},
        {"color a", 0},
        {"move s 1 1 0.4 linear 1", 0},
        {"rotate s 10 0.4", 0.4},
        {"move_anim s 0 50 0.2", 0},
        {"move_anim s 0 50 0.2 true 1 linear true", 0.8},
        {"rotate_anim s 9 0.2 false 2 linear true", 0.6},
        {"fork f; wait 0.5; scale_anim_stop s; endfork; scale_anim s 2 2 0.2 true -1 linear true", 0.5},
        {"fork f; wait 0.5; del s; endfork; move s 9 9 5", 0.5},
        {"bg_move 9 0 1 0.6", 0.6},
        {"replace bg_fair b 0.2; bg_move 9 0 1 0.6", 0.8},
        {"bg_hide b; bg_move 9 0 1 0.6", 0},
        {"fade_in; fade_out", 2},
        {"camera_lookat 9 9 1 0.3; camera_move 0 0 0.3; camera_zoom 1 0.3", 0.9},
        {"focus_on s 2 1", 0},
        {"focus_on a 2 0.3; focus_off 0.3", 0.6},
        {"shake_off 1", 0},
        {"shake_on 0.5; shake_off 0.3", 0.8},
        {"shake 0.3; shake_mes 0.3", 0.6},
        {"msg_box_color 1 1 1 1 0.5", 0.5},
        {"msg_box_color 1 1 1 1 0.5 true nowhere", 0},
        {"caption c:x 0.3; caption_hide c 0.3; caption_hide c 5", 0.6},
        {"animation_prefab Scenario/Mark/Note:n; animation_prefab_hide n 5", 0},
    };
    for (const auto& [lines, seconds] : cases) {
        // Actor, sprite and background are placed afresh, since the case before may have moved or
        // deleted them. The time this takes isn't counted.
        Run("actor chara01:a; sprite boot:s; bg bg_lodge:b");
        EXPECT_NEAR(Run(lines), seconds, 0.13) << lines;
    }
}

TEST_F(Words, ActorsComeFromTheWingsAndStandInTheLight) {
    Run("actor_setup chara01:a -1; actor chara02:b 3 100 -20 0.5; bg bg_lodge");
    EXPECT_FALSE(Thing("a").IsShow());
    Begin("actor_enter a");
    // Begin has gone no further than the first wait, so the actor still stands where it comes in
    // from; its place -1 is at x -320.
    EXPECT_NEAR(Thing("a").GetPosition().x, 1280, 0.1);
    play.UntilCalm();
    EXPECT_NEAR(Thing("a").GetPosition().x, -320, 0.1);

    Run("actor_exit b 0 左; spot_on bg_lodge");
    EXPECT_NEAR(Thing("b").GetPosition().x, -1600, 0.1);
    EXPECT_NEAR(Thing("b").GetPosition().y, -20, 0.1);
    EXPECT_FLOAT_EQ(Thing("b").GetScale(), 0.5f);
    // Light on a background darkens no actor.
    EXPECT_EQ(Thing("a").GetColor().r, 1);

    // The light passes on from b to a: b falls to 0.6 along with the background, and the two don't
    // share it.
    Run("spot_on b; spot_on a");
    EXPECT_EQ(Thing("a").GetColor().r, 1);
    EXPECT_FLOAT_EQ(Thing("b").GetColor().r, 0.6f);
    EXPECT_FLOAT_EQ(Thing("bg_lodge").GetColor().r, 0.6f);
    // With actor_auto_del on, hiding an actor also deletes it, so a is missing from the list.
    Run("spot_off; actor_auto_del true; actor_hide a 0.1");
    EXPECT_EQ(Thing("b").GetColor().r, 1);
    EXPECT_THAT(Things(), ElementsAre("b", "bg_lodge"));
}

TEST_F(Words, PicturesFadeMoveAndChangeUnderTheirNames) {
    // The fields are order 4, x 10, y 0, scale 2, 0.5 seconds and alpha 0.8. The moves below add
    // to x, giving 10 + 100 + 100 = 210, while pos sets it, so that its repetition changes
    // nothing.
    EXPECT_NEAR(Run("sprite boot:s 4 10 0 2 0.5 0.8"), 0.5, 0.05);
    EXPECT_FLOAT_EQ(Thing("s").GetAlpha(), 0.8f);
    Run("move s 100; move s 100");
    EXPECT_FLOAT_EQ(Thing("s").GetPosition().x, 210);
    Run("pos s 100; pos s 100");
    EXPECT_FLOAT_EQ(Thing("s").GetPosition().x, 100);
    // Each part of the pivot is held between 0 and 1, so 1.5 becomes 1 and -2 becomes 0.
    Run("pivot s 1.5 -2");
    EXPECT_EQ(Thing("s").node->GetAnchoring().pivot, engine::Vec2(1, 0));

    // The second replacement wins over the first, which is still fading for 5 seconds. The clone
    // takes over picture, order and scale, and the renaming does nothing because s is taken.
    Run("replace key s 5 false; replace teapot s 0.2; clone s twin; rename twin s");
    EXPECT_THAT(Things(), ElementsAre("s", "twin"));
    EXPECT_EQ(Thing("twin").Name, "teapot");
    EXPECT_EQ(Thing("twin").GetOrder(), 4);
    EXPECT_FLOAT_EQ(Thing("twin").GetScale(), 2);

    // Here del goes by the part before the colon and removes twin, while sprite_hide below goes by
    // the part after it. The words for other kinds of things leave the sprite alone.
    Run("del twin:s; still_off s; animation_prefab_hide s; bg_effect_prefab_hide s");
    EXPECT_THAT(Things(), ElementsAre("s"));
    Run("sprite_hide x:s 0.2");
    EXPECT_THAT(Things(), IsEmpty());
}

TEST_F(Words, ALineWaitsForItsVoiceAndThenForTheReader) {
    // The later value for NAME replaces the question mark, and the exclamation mark that it brings
    // in is itself replaced by two.
    story->SetReplaceString("NAME", "?");
    story->SetReplaceString("!", "!!");
    story->SetReplaceString("NAME", "はるか!");
    Begin("actor_setup chara01:a; mes a:ミオリ v1 @b{やあ}\\nNAME");
    EXPECT_THAT(Backlog(), IsEmpty());
    sound.Arrive();
    EXPECT_THAT(Backlog(), ElementsAre("ミオリ|やあ\nはるか!!|v1"));
    EXPECT_TRUE(Thing("a").IsShow());
    // Time alone doesn't end a plain mes; it takes the tap in Dismiss.
    play.Linger(5);
    EXPECT_FALSE(IsThrough());
    Dismiss();
    EXPECT_TRUE(IsThrough());

    Pane().messageLog.clear();
    // Voices named ahead of a line gather for the next one, so v2 and v3 both belong to one, and
    // two has none.
    Begin("actor chara02:b; voice a v2; voice_play b v3 true false; mes_auto a  one; mes_auto a  two");
    sound.silences = 0;
    sound.Arrive();
    play.Frame();
    sound.Arrive();
    EXPECT_EQ(sound.silences, 0);
    play.Frame();
    sound.Arrive();
    play.Until([&] { return IsThrough(); }, 1);
    // A sprite and a name without an actor have no voice: v4 and v5 are neither logged nor heard,
    // and the lines appear although no Arrive follows.
    Run("sprite boot:s; mes_auto s v4 three; mes_auto :x v5 four");
    EXPECT_THAT(Backlog(), ElementsAre("a|one|v3|v2", "a|two", "s|three", "x|four"));
    EXPECT_THAT(sound.heard, ElementsAre("voice v1", "voice v3", "voice v2"));
}

TEST_F(Words, AnotherStoryFillsTheBacklogWithoutRunning) {
    // The voices v1 and v2 go to the first mes after them, as in a played story. The mes_auto with
    // v3 leaves no entry, a mes without text leaves an empty one, and the final end doesn't end
    // the story that loads this.
    files->texts["before"] =
        Script("voice a v1; voice_play b v2; mes a:A  x\\ny; mes_auto a v3 z; mes a; mes b v4 @i{w}; end");
    Run("log_message_load before");
    EXPECT_THAT(Backlog(), ElementsAre("A|x\ny|v2|v1", "a|", "b|w|v4"));
    EXPECT_THAT(sound.heard, IsEmpty());
    EXPECT_FALSE(ended);
}

TEST_F(Words, PreloadingFollowsAliasesOnceAndThenForgetsThem) {
    // The first field is the alias and the second its target. The second shoe is a duplicate and
    // is refused, and lonely has no target.
    files->texts = {{"names", Script("shoe boot more; pot teapot; far shoe; shoe key; lonely")},
                    {"unneeded", "pot"}};
    // The bgm comes before alias_text and so plays under its plain name. An alias is followed a
    // single step: far gives shoe, not boot. The list unneeded keeps pot from being loaded ahead,
    // and boot is loaded once for its several uses.
    Run("auto_load unneeded; bgm shoe; alias_text names; se shoe; se_loop far;"
        "sprite shoe:s; sprite pot; sprite shoe:t; sprite :\"key\"; actor chara01:left");
    EXPECT_THAT(files->preloaded, ElementsAre("boot", "chara01/model.json"));
    EXPECT_THAT(sound.heard, ElementsAre("bgm shoe", "se boot", "loop shoe"));
    EXPECT_EQ(Thing("s").Name, "boot");
    // Twice, because the names are read once for preloading and again when alias_text runs, which
    // shows that the first reading was forgotten.
    EXPECT_THAT(engine::TakeLoggedErrors(), ElementsAre("exist alias key: shoe", "exist alias key: shoe"));
}

TEST_F(Words, PanesKeepTheirThingsAndTheDefaultOneStays) {
    const Common::ScenarioPane* const first = &Pane();
    // The sprite stays with its pane through the renaming, and a pane_rename without a new name
    // changes nothing.
    Run("pane_create p:x; pane_show p; pane_layer p 1; pane_select p; sprite boot; pane_rename p q; "
        "pane_rename q");
    EXPECT_THAT(Things(), ElementsAre("boot"));
    EXPECT_EQ(story->FindPane("q"), &Pane());
    EXPECT_FALSE(first->Current);
    EXPECT_THAT((std::vector{Pane().bgCamera->depth, Pane().bgEffectCamera->depth, Pane().actorCamera->depth,
                             Pane().frontCamera->depth}),
                ElementsAre(83, 84, 85, 87));

    // The name p went with the renaming and q is taken, so these fail with an error at most, and q
    // stays the current pane.
    Run("pane_create q; pane_select p; clone boot b p; pane_scale p; pane_del p; pane_del __DEFAULT_PANE__");
    EXPECT_THAT(engine::TakeLoggedErrors(), ElementsAre("Pane exists. [name: q]", "Pane not found. [name: p]",
                                                        "Not Find Pane: p", HasSubstr("default pane")));
    // Deleting the pane ends the wait of the line on it, after the 0.3 of the other process, and
    // the default pane becomes current again.
    EXPECT_NEAR(Run("fork f; wait 0.3; pane_del q; endfork; mes   unread"), 0.3, 0.1);
    EXPECT_EQ(&Pane(), first);
    Run("pane_hide");
    EXPECT_FALSE(first->node->IsActive());
}

TEST_F(Words, NoLineAndNoCurtainHoldsAStoryForEver) {
    // Each script waits for a line or a curtain on a pane that isn't shown, or for a line that
    // another one replaces. A wait that never ended would make Run give 10, well over the 3
    // allowed.
    const char* const scripts[] = {
        "pane_create p; pane_select p; fade_in 0.1; pane_show p; fade_out 0.1",
        "pane_create p; pane_select p; mes_auto   unseen",
        "pane_hide; mes_auto   unseen; pane_show __DEFAULT_PANE__",
        "fork f; mes   replaced; sprite boot; endfork; wait 0.3; mes_auto   next; wait 0.1; del boot",
        "fork f; mes_auto   replaced; sprite boot; endfork; wait 0.02; mes_auto   next; wait 0.1; del boot",
    };
    for (const char* lines : scripts) {
        EXPECT_LT(Run(lines), 3) << lines;
        // Back to the default pane for the next script. Some scripts make no p, and the error that
        // its deletion then logs is thrown away below.
        Run("pane_select __DEFAULT_PANE__; pane_del p");
        engine::TakeLoggedErrors();
    }
    // In auto mode even a plain mes mustn't wait for a reader when its pane is hidden.
    Pane().SetAutoMode(true);
    EXPECT_LT(Run("pane_hide; mes   unseen"), 3);
}

TEST_F(Words, ATapFindsTheLineThatWaitsOnAnyPane) {
    // The line waits on the default pane while the other process makes p the current one. The tap
    // therefore goes to the controller, as Dismiss would send it to p.
    Begin("fork f; wait 0.2; pane_create p; pane_select p; endfork; mes   a");
    play.Wait(1);  // long enough to write the line
    engine::Find<ScenarioController>()->OnNextAction();
    play.Frame();
    EXPECT_TRUE(IsThrough());
}

TEST_F(Words, AStoryEndsWhateverIsMissing) {
    // The last word ends the whole story although the main process still waits, so each failing
    // statement before it has to let the script go on. The name t is used twice on purpose, for
    // the error about an existing entity.
    Begin(
        "auto_load; include nothing; actor nobody:a; actor_enter a 0.1; actor_hide a 0.1; bg nowhere; still "
        "none;"
        "sprite gone 0 0 0 1 0.1; animation_prefab No/Such:t; sprite boot:t 0 0 0 1 9; asset_load x;"
        "actor_move b 1; voice b v; voice_play b v; move b 1 1 9; replace boot b 9; mes a; caption; pane_del;"
        "fade_in 9 (; mes_auto b v x; end");
    play.Until([&] { return ended; }, 2);
    // Other errors may stand between these, and their order doesn't matter.
    EXPECT_THAT(engine::TakeLoggedErrors(),
                AllOf(Contains("Not Found Layered2D Data: nobody"), Contains("not actor: b"),
                      Contains("Find Not Found: b"), Contains(HasSubstr("Existing Entity: t")),
                      Contains(HasSubstr("field 3 is missing"))));
}
