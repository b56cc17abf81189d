/*
 * Measures how often the picture flashes while special attacks run at the highest battle speed.
 * The tests play attacks frame by frame, and Watch has Sight take pictures of the small screen on
 * the way. Sight averages the light of overlapping areas and gives each average to a Flicker,
 * which counts the turns between brighter and darker within one second. Peaks are kept for the
 * whole test, so a check after each attack names the first one that goes over the limit.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "battle/hud/cutins/BattleCutinController.h"
#include "battle/hud/cutins/CutIns.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/views/ISkillView.h"
#include "data/master/CardTables.h"
#include "data/master/SkillTables.h"
#include "engine/base/Files.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Screen.h"
#include "tests/battle/hud/Show.h"

using namespace Battle;

namespace {

// A light that turns whenever it has risen or fallen by a tenth of white.
class Flicker {
public:
    void Add(float light) {
        // The range starts inside out, with low at 1 and high at 0, so the first value sets both.
        low = std::min(low, light);
        high = std::max(high, light);
        // A light that keeps rising counts once, since a further turn has to go the other way.
        // With 0.2, 0.35, 0.5, 0.35 it turns up at the second value and down at the fourth. A
        // change counts only if its darker end is below NearlyWhite.
        if (way <= 0 && light - low >= Tenth && low < NearlyWhite)
            Turn(1, light);
        else if (way >= 0 && high - light >= Tenth && light < NearlyWhite)
            Turn(-1, light);
    }
    size_t mostInASecond = 0;

private:
    static constexpr float Tenth = 0.1f, NearlyWhite = 0.8f;

    void Turn(int newWay, float light) {
        way = newWay;
        // The next turn is measured from here, so the range begins anew at the present light.
        low = high = light;
        turns.push_back(engine::Time::real);
        // Real time is used and not battle time, because what counts is what the eye sees, at
        // whatever speed the battle runs.
        std::erase_if(turns, [](double turn) { return turn <= engine::Time::real - 1; });
        mostInASecond = std::max(mostInASecond, turns.size());
    }

    int way = 0;
    float low = 1, high = 0;  // since it last turned
    std::vector<double> turns;
};

// More than three flashes within a second can give a sensitive person a fit, if they fill what he sees at
// once: a third of the screen's width and height.
class Sight {
public:
    static constexpr size_t MostTurns = 7;  // a flash is there and back: the eighth completes the fourth

    // The window is 144 by 108 pixels, 9 by 9 parts of 16 by 12.
    Sight() { engine::Screen::Open(Parts * Width, Parts * Height, "sight", true); }
    ~Sight() { engine::Screen::Close(); }

    void Look() {
        const std::string file = (folder.path / "now.png").string();
        // A failed ASSERT leaves only this method, so the test itself goes on and is marked as
        // failed.
        ASSERT_TRUE(engine::Screen::SavePicture(file));
        const auto picture = engine::Pixels::Decode(engine::Files::Read(file));
        // An area is 3 by 3 parts and moves by one part, which makes 7 places each way and 49 in
        // all. As they overlap, a flash across the border of two areas is still met by one between
        // them.
        for (int x = 0; x <= Parts - Third; ++x)
            for (int y = 0; y <= Parts - Third; ++y)
                LookAt(picture, x, y);
    }
    size_t Turns() const {
        size_t most = 0;
        for (const auto& [place, flicker] : flickers)
            most = std::max(most, flicker.mostInASecond);
        return most;
    }

private:
    static constexpr int Parts = 9, Third = 3, Width = 16, Height = 12;

    void LookAt(const engine::Pixels& picture, int left, int top) {
        // An area has 48 by 36, or 1728, pixels. Dividing each share by that makes the sums
        // averages, so a small bright spot weighs little.
        constexpr float Area = Third * Width * Third * Height;
        float light = 0, deepRed = 0;
        for (int y = top * Height; y < (top + Third) * Height; ++y)
            for (int x = left * Width; x < (left + Third) * Width; ++x) {
                const uint8_t* pixel = picture.At(x, y);
                // The stored values are not proportional to light, so they are converted before
                // they are added up.
                const float red = Linear(pixel[0]), green = Linear(pixel[1]), blue = Linear(pixel[2]);
                light += (0.2126f * red + 0.7152f * green + 0.0722f * blue) / Area;
                if (red >= 0.8f * (red + green + blue))  // a sixteenth of it is as bad as a tenth of white
                    deepRed += 1.6f * (red - green - blue) / Area;
            }
        // Light and red have separate counters, so turns of one are not added to those of the
        // other. A place that is new to the map starts with a fresh Flicker.
        flickers[{left, top, 'w'}].Add(light);
        flickers[{left, top, 'r'}].Add(deepRed);
    }
    static float Linear(uint8_t value) { return std::pow(static_cast<float>(value) / 255, 2.2f); }

    TempFolder folder;
    std::map<std::tuple<int, int, char>, Flicker> flickers;
};

struct Flashes : testing::Test, Show {
    void SetUp() override {
        // The speed has to be set before the battle begins.
        UserManager::Cache().BattleSpeed = 2;
        Begin();
        // The enemies have to outlast a long row of attacks.
        Controller().IsEnemyInvincible = true;
    }

    // Whether it shows an effect or a cut-scene that none before it had.
    bool IsNew(const N7::Data::MasterActiveSkillData& skill, const engine::Node* cutscene = nullptr) {
        // The scene is entered before the return line, because the || there skips its right side
        // when the effect is new, and the scene would then be taken for new again later.
        const bool hasNewCutscene = cutscene && cutscenes.insert(cutscene).second;
        return effects.insert(*skill.prefab_name).second || hasNewCutscene;
    }
    static const engine::Node* CutsceneOf(const N7::Data::MasterCardData& card,
                                          const N7::Data::MasterActiveSkillData& skill) {
        return BattleCutinController::FindCutscene(
            {.cutsceneID = static_cast<int>(card.character_id),
             .cardRarity = N7::Data::CardRarity{card.rarity},
             .uniqueCutSceneTemplateName = skill.ur_cutscene_prefab.value_or("")});
    }

    void Strike(const N7::Data::MasterCardData& card) {
        PlayerChara& chara = *Pair().charaFront;
        // One pair plays all the cards: it takes on the card's number, character and skill, and
        // its cooldown is cleared so that it can strike at once.
        chara.cardId = card.id;
        chara.charaType = static_cast<PlayerCharaType>(card.character_id);
        chara.activeSkill = engine::MakeShared<ActiveSkill>(Skill(card.active_skill_id));
        chara.ActiveSkillCoolEndTime = 0;
        Controller().SetSkillPoint(100);
        MessageDispatcher::SendMessage(&chara, &Controller(), TelegramType::GameControllerSkillReady);
        Controller().SkillUse();
        // Time stands still during the cut-in, so this watches until it runs again. The effect may
        // still be going on when the next attack starts, which lets their lights add up.
        Watch([] { return !GameTime::IsStopped(); });
    }
    void Strike(Enemy& boss, int64_t skillId) {
        const auto skill = Skill(skillId);
        bool ended = false;
        // The callback writes to a local variable, so the method must not return before it has
        // come. Watch sees to that.
        CutIns::Play(boss, {.skillName = skill->name}, [&] { ended = true; });
        Watch([&] { return ended; });
        ISkillView::Instance().ShowEffect(boss, *skill);
    }
    static engine::Shared<ActiveSkillInfo> Skill(int64_t id) {
        return ActiveSkillInfo::Create(static_cast<int>(id), 1);
    }
    void Watch(const std::function<bool()>& isOver) {
        // A picture is taken on every second frame, beginning with the first. If the condition
        // already holds, no frame runs at all.
        for (bool looks = true; !isOver(); looks = !looks) {
            Frame();
            if (looks)
                sight.Look();
        }
    }

    Sight sight;
    std::set<std::string> effects;
    std::set<const engine::Node*> cutscenes;
};

}  // namespace

TEST_F(Flashes, StayRareWhenSpecialAttacksFollowEachOtherAtTripleSpeed) {
    constexpr int WithCutIn = 3;
    std::vector<engine::Shared<const N7::Data::MasterCardData>> cards;
    for (const auto& card : GameTables().cards.All())
        if (const auto skill = GameTables().activeSkills.Find(card->active_skill_id);
            skill && IsNew(*skill, CutsceneOf(*card, *skill)))
            cards.push_back(card);
    // An order in which their lights once added up.
    std::ranges::shuffle(cards, std::mt19937(37));
    for (const auto& card : cards) {
        Strike(*card);
        ASSERT_LE(sight.Turns(), Sight::MostTurns) << "card " << card->id;
    }
    auto record = Stray();
    record.master_id = 0;
    Enemy& boss = Spawn(record, 4, 1);
    for (const auto& skill : GameTables().activeSkills.All())
        if (skill->cutin_type == WithCutIn && IsNew(*skill)) {
            Strike(boss, skill->id);
            ASSERT_LE(sight.Turns(), Sight::MostTurns) << "skill " << skill->id;
        }
}

// In a row of attacks the next cut-in covers them.
TEST_F(Flashes, StayRareInTheEffectOfEachSkillAtTripleSpeed) {
    for (const auto& skill : GameTables().activeSkills.All())
        if (IsNew(*skill)) {
            // The effect is called up directly, without a cut-in, so nothing hides it.
            ISkillView::Instance().ShowEffect(*Pair().charaFront, *Skill(skill->id));
            // The end is worked out once, when the lambda is made: one second of battle time from
            // now. At a higher speed that is less real time, so turns of the effect before can
            // still fall into the same second.
            Watch([end = GameTime::BattleTime() + 1] { return GameTime::BattleTime() >= end; });
            ASSERT_LE(sight.Turns(), Sight::MostTurns) << "skill " << skill->id;
        }
}
