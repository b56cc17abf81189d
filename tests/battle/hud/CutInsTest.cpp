/*
 * Plays the banners, cut-scenes, ability notices and lessons that interrupt a battle, and checks
 * that each hands control back once and in time. Callers wait for a callback, so a missing, late
 * or repeated one would hold up or upset the fight. The fixture counts these callbacks in ends,
 * which has to be back at 0 before the next one is awaited. The tests at the end look at the whole
 * view: what fits on the screen, the Auto button, and whether pictures change the outcome of a
 * battle.
 */
#include <gtest/gtest.h>

#include "battle/hud/cutins/BattleCutinController.h"
#include "battle/hud/cutins/CutIns.h"
#include "battle/hud/cutins/InlineCutIns.h"
#include "battle/hud/tutorial/BattleTutorialBaseDialog.h"
#include "battle/hud/tutorial/BattleTutorialDialogObject.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/PassiveSkill.h"
#include "battle/views/plain/PlainSkillView.h"
#include "data/master/CardTables.h"
#include "data/master/SkillTables.h"
#include "data/player/UserManager.h"
#include "engine/base/Json.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "tests/Errors.h"
#include "tests/battle/hud/Show.h"
#include "ui/figures/Cutscene.h"

using namespace Battle;
using N7::Data::CardRarity;

namespace {

struct Interruptions : testing::Test, Show {
    static engine::Node& Stage() { return *engine::FindNode("/CutIn2DCanvas"); }
    static BattleTutorialBaseDialog* Lesson() { return Ui().tutorial->Dialog(); }
    std::function<void()> End() {
        // The callback counts and does not just set a flag, so a second call is noticed as well.
        // It holds a pointer to the fixture, which must outlive what is being played.
        return [this] { ++ends; };
    }
    BattleCutinController& Play(BattleCutinController::Skill skill) {
        auto& banner =
            engine::Instantiate(engine::LoadTemplate("Effects/Prefabs/Battle_Screen_Common_001"), &Stage());
        // Initialize takes over the skill and calls End when the banner is done. The returned
        // reference is valid only as long as the banner is on the stage.
        banner.Get<BattleCutinController>()->Initialize(std::move(skill), End());
        return *banner.Get<BattleCutinController>();
    }
    // Once, after as long as its twin without pictures takes.
    void ExpectEndInTime() {
        // The end is caught in a window of 0.2 seconds around CutinSeconds. The stage has to be
        // empty as well, since a banner left behind would cover the battle.
        Wait(PlainSkillView::CutinSeconds - 0.1);
        EXPECT_EQ(ends, 0);
        Wait(0.2);
        EXPECT_EQ(ends, 1);
        EXPECT_TRUE(Stage().Children().empty());
        ends = 0;
    }

    int ends = 0;
};

}  // namespace

TEST_F(Interruptions, EveryKindOfCutInEndsOnceAndInTime) {
    Begin();
    for (const int character : {1, 2, 3, 4, 58})
        for (const CardRarity rarity : {CardRarity::R, CardRarity::UR}) {
            SCOPED_TRACE(character);
            Play({.cutsceneID = character, .cardRarity = rarity});
            ExpectEndInTime();
        }
    for (const auto& skill : GameTables().activeSkills.All()) {
        // Skills without a scene of their own are left out, since the loop above plays the common
        // ones.
        if (skill->ur_cutscene_prefab.value_or("").empty())
            continue;
        SCOPED_TRACE(skill->id);
        const BattleCutinController::Skill own{.cutsceneID = 2,
                                               .cardRarity = CardRarity::UR,
                                               .uniqueCutSceneTemplateName = *skill->ur_cutscene_prefab};
        // Without this check a wrong template name could go unnoticed, because a banner that finds
        // no scene ends in time too.
        EXPECT_TRUE(BattleCutinController::FindCutscene(own));
        Play(own);
        ExpectEndInTime();
    }
    // Level 0 is still written out, while the banner below has no level and shows the bare name.
    EXPECT_EQ(Play({.name = "いやし", .level = 0}).skillNameText->text, "いやし<size=80>Lv.</size>0");
    ExpectEndInTime();
    // No cut-scene belongs to this number, and the banner must end as usual all the same.
    EXPECT_EQ(Play({.cutsceneID = 999, .name = "だれか"}).skillNameText->text, "だれか");
    ExpectEndInTime();
    auto stray = Stray();
    stray.master_id = 0;
    CutIns::Play(Spawn(stray, 3, 0), {.skillName = "とっしん"}, End());
    ExpectEndInTime();
    // Waits out the time limit once more after the last banner. A watchdog still running for one
    // of them would call its callback again here.
    EXPECT_FALSE(Until([&] { return ends > 0; }, AwaitedCutin::TimeLimit));
}

TEST_F(Interruptions, TheRarestCardsKeepTheirClothesInTheCutScene) {
    Begin();
    const auto model = [] { return Stage().GetInChildren<CharacterModelMaterialController>(); };
    for (const auto& [card, face] :
         {std::pair(100010, "normal"), std::pair(300010, "card_cutin_300010_normal")}) {
        Play({.cutsceneID = 1, .cardImage = card});
        // The model does not have to be there at once, so it is given a second to appear.
        ASSERT_TRUE(Until([&] { return model() != nullptr; }, 1));
        EXPECT_EQ(model()->faces.at(0)->name, face);
        // Stage must be clear before the next round, or model() could find the figure of the card
        // before.
        ASSERT_TRUE(Until([&] { return ends > 0; }, AwaitedCutin::TimeLimit));
        ends = 0;
    }
}

TEST_F(Interruptions, ACommonCardWhoStandsCalmlyAtHomeStrikesInHerBanner) {
    Begin();
    // The first card is shown with its strike picture, the second with its character picture.
    for (const auto& [card, picture] :
         {std::pair(100010, "card_strike_100010"), std::pair(300010, "card_character_300010")}) {
        CutIns::Play(*Pair(0).charaFront, {.skillName = "とっておき", .cardId = card}, End());
        const auto* banner = Stage().GetInChildren<BattleCutinController>();
        EXPECT_EQ(banner->frontCharaImage->sprite->name, picture);
        ASSERT_TRUE(Until([&] { return ends > 0; }, AwaitedCutin::TimeLimit));
        ends = 0;
    }
}

TEST_F(Interruptions, ACutSceneThatNeverEndsIsCutOff) {
    ExpectErrors("has not ended");
    Begin();
    Play({.cutsceneID = 1});
    ASSERT_TRUE(
        Until([] { return Stage().GetInChildren<CharacterModelMaterialController>() != nullptr; }, 1));
    // With this flag set the scene does not end by itself, so just the time limit can end it.
    Stage().GetInChildren<SkillCutsceneController>()->debugFlag = true;
    // One second past the limit the callback must have come exactly once and the stage must be
    // empty, as after a normal end.
    Wait(AwaitedCutin::TimeLimit + 1);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(Stage().Children().empty());
}

TEST_F(Interruptions, NoAbilityNoticeCoversAnother) {
    AddCard(100020);
    Begin();
    // Pair 0 gets two notices and pair 1 one, so both cases are covered: two for the same pair and
    // two for neighbours.
    for (int pairId : {0, 1, 0})
        CutIns::ShowInline(*Pair(pairId).charaFront, *PassiveSkillInfo::Create(15, 1));
    std::vector<float> heights;
    for (const auto* notice : engine::FindAll<BattleInlineCutInController>())
        heights.push_back(notice->node->WorldPosition().y);
    std::ranges::sort(heights);
    ASSERT_EQ(heights.size(), 3);
    // In sorted order it is enough to compare neighbours: if each gap is above 1, so is the gap
    // between the outer two.
    EXPECT_GT(heights[1] - heights[0], 1);
    EXPECT_GT(heights[2] - heights[1], 1);
}

TEST_F(Interruptions, ALessonIsLeftOnItsLastPage) {
    Begin();
    using Pages = std::vector<N7::Tutorial::PageData>;
    Ui().tutorial->ShowPopup(Pages(), End(), 1000);
    // With nothing to show the callback has to come at once, or the battle would wait for ever.
    // The exchange reads the count and sets it back to 0.
    EXPECT_EQ(std::exchange(ends, 0), 1) << "a step without pages";

    int dismissed = 0;
    // Counts lessons left by the close button. Leaving by a tap elsewhere raises ends but not this
    // number.
    Ui().tutorial->AsDismissPopup().Subscribe(&Ui(), [&] { ++dismissed; });
    // The title is given, absent and empty in turn. The label counts two pages for these three
    // entries, and a single step forward reaches the last description.
    const Pages titled{{.title = "一", .description = "はじめ"},
                       {.description = "題なし"},
                       {.title = "", .description = "おわり"}};
    Ui().tutorial->ShowPopup(titled, End(), 1000);
    Wait(0.2);
    EXPECT_FALSE(Lesson());
    // The lesson is still waiting for its delay, and a tap brings it up early. The wait of 1.6
    // seconds then outlasts the delay of 1000, and no second dialog may open.
    Tap(Part("Header"));
    ASSERT_TRUE(Lesson());
    Wait(1.6);
    EXPECT_EQ(engine::FindAll<BattleTutorialBaseDialog>().size(), 1);
    EXPECT_EQ(Lesson()->conutLabel->text, "1/2");

    // The same tap beside the lesson is made twice: on the page before the last it must do
    // nothing, on the last it closes the lesson.
    Tap(Part("Header/Timer"));
    ASSERT_TRUE(Lesson());
    Tap(*Lesson()->nextButton->node);
    EXPECT_EQ(Lesson()->description->text, "おわり");
    Tap(Part("Header/Timer"));
    EXPECT_FALSE(Lesson());
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(dismissed, 0);

    Ui().tutorial->ShowPopup(Pages{{.description = "だけ"}}, End(), 1000);
    // Taps 0.9 seconds apart, as from someone still busy fighting, must not close a lesson that
    // has just come up.
    for (int tap = 0; tap < 3; ++tap) {
        Tap(Part("Footer/Attacks/Slot1"));
        Wait(0.9);
    }
    ASSERT_TRUE(Lesson()) << "it was tapped away unread";
    Wait(0.7);
    EXPECT_FALSE(Lesson()->nextButton->node->IsActive());
    Tap(*Lesson()->closeButton->node);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(dismissed, 1);

    Ui().tutorial->ShowPopup(Pages{{.description = "せっかち"}}, End(), 0);
    // The opposite case: someone who taps the close button every 0.3 seconds has to get out within
    // 12 taps, or 3.6 seconds.
    for (int tap = 0; tap < 12 && Lesson(); ++tap) {
        Tap(*Lesson()->closeButton->node);
        Wait(0.3);
    }
    EXPECT_EQ(ends, 3) << "nobody who taps on and on gets past it";
}

TEST(Views, TheWholeFightIsInSightOnEveryScreen) {
    // The screen is shared with the tests that follow, so its size is kept here and put back at
    // the end.
    const engine::Vec2 usual = engine::Screen::Size();
    Show show;
    show.Begin();
    // The shapes run from 1.33 times as wide as high up to 2.17 times, with one a single pixel
    // short of 16 to 9.
    for (const auto& [width, height] : {std::pair{1024, 768}, {1920, 1079}, {2340, 1080}, {1600, 1080}}) {
        engine::Screen::Resize(width, height);
        // Camera and layout take up the new size during a frame, so nothing may be measured before
        // it.
        show.Frame();
        const engine::Rect screen{{}, engine::Screen::Size()};
        for (const engine::Vec2 corner : {engine::Vec2{-11, -2.06f}, {10.78f, 4}})
            EXPECT_TRUE(screen.Contains(engine::Camera::Main()->WorldToScreen(corner))) << width;
        for (const char* part : {"Header/Timer/Clock", "Header/Menu/Toggle", "Footer/Attacks/Slot4"})
            EXPECT_TRUE(screen.Contains(engine::LocalToScreen(show.Part(part), {}))) << width << part;
    }
    engine::Screen::Resize(static_cast<int>(usual.x), static_cast<int>(usual.y));
}

TEST(Views, TheSecondOfTwoQuickTapsOnAutoDoesNotTakeBackTheFirst) {
    Show show;
    // The menu is opened before the battle begins, so that the Auto button can be tapped right
    // away.
    UserManager::Cache().MenuOpen = true;
    show.Begin();
    const engine::Node& button = show.Part("Header/Menu/Auto/Icon");
    for (const bool on : {true, false}) {
        show.Tap(button);
        // No time passes between the taps, so the second one must be ignored. After half a second
        // a tap counts again, and the next round switches Auto off.
        show.Tap(button);
        EXPECT_EQ(UserManager::Cache().AutoBattle, on);
        show.Wait(0.5);
    }
}

TEST(Views, ASeedGivesTheSameBattleWithAndWithoutThem) {
    const auto fight = [](bool isPlain) {
        // Both fights start from the seed 7, and each Show is gone before the next is made, so the
        // views are the one difference between them.
        Show show(7);
        SetUsePlainViews(isPlain);
        show.AddCard(100020).base_info.attack_type = AttackType::LONG;
        show.Deck(0).base_info.critical_point = show.Deck(1).base_info.critical_point = 30;
        // Nine entries come 1.5 seconds apart, from 0 to 12, and go round the three lines.
        for (int entry = 0; entry < 9; ++entry)
            show.AddEntry(entry * 1.5f, entry % 3);
        show.BossComesAfter(20);
        UserManager::Cache().AutoBattle = true;
        show.Begin();
        show.Wait(10);
        show.Controller().SetSkillPoint(100);
        MessageDispatcher::SendMessage(show.Pair().charaFront, &show.Controller(),
                                       TelegramType::GameControllerSkillReady);
        show.Controller().SkillUse();
        const bool won = show.Fight();
        EXPECT_EQ(show.Controller().TotalActiveSkillCount(), 1);
        // The bits of the random generator are compared too. A view that drew one number from it
        // would show up here even if the fight happened to end the same way.
        return std::tuple(won, show.State().KikiHp, show.State().DestroyedEnemyIds, show.Pair().CurrentHp(),
                          engine::Random::Bits());
    };
    EXPECT_EQ(fight(true), fight(false));
}
