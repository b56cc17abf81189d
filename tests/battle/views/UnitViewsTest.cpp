/*
 * Puts fighters on a field whose clock stands still, gives orders straight to their views and
 * checks motions, colours, effects and numbers at set moments. Open() comes first, and changes to
 * the deck come before it, since the battle is made from the deck. Many checks hold a reference to
 * a colour or an animator and read it again after a wait; a Ref is used where the figure itself is
 * expected to go.
 */
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/views/units/EnemyPlayerCharaView.h"
#include "battle/views/units/EnemyView.h"
#include "battle/views/units/PlayerCharaView.h"
#include "battle/views/widgets/AttributeColors.h"
#include "battle/views/widgets/BonusPopup.h"
#include "battle/views/widgets/DamageCounter.h"
#include "engine/scene/Layout.h"
#include "tests/battle/skills/Parts.h"
#include "tests/battle/views/Shown.h"

using namespace Battle;
using namespace engine;
using enum AttackCompatibitityType;

namespace {

struct UnitViews : Shown {
    // The cast is to a reference, so a view of another kind throws at once and fails the test.
    static PlayerCharaView& Waykeeper() { return dynamic_cast<PlayerCharaView&>(*Pair().charaFront->view); }

    // What a counter shows: its digits, and the name of its label.
    static std::pair<std::string, std::string> Read(const DamageCounter& counter) {
        // Slots that a short number leaves unused are switched off, so they must not be read; a
        // value of 0 gives no digits at all.
        std::string digits;
        for (const auto& slot : counter.texts)
            if (slot->node->IsActiveInTree())
                digits += slot->text;
        return {digits, counter.textImage->node->IsActive() ? counter.textImage->sprite->name : ""};
    }
};

TEST_F(UnitViews, EveryStrayMovesTakesItsColourBowsAndLeavesNothingBehind) {
    Open();
    const size_t before = FindNode("/Units")->Children().size();
    for (const int type : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 101, 102, 103, 104}) {
        SCOPED_TRACE(type);
        auto record = Stray();
        record.enemy_type = type;
        record.size_type = type == 103;  // it blocks two lines, and stands on the lower one
        // Type 103 is put one line higher, because its figure stands on the lower of its two
        // lines; so its feet come to the same height as those of the others.
        Enemy& stray = Put(record, {-5, 0.5f + record.size_type * BattleGridManager::LineH});
        const Ref<Node> figure = stray.EnemySpriteRenderRoot;
        Animator& motions = *figure->Get<Animator>();
        Animator& gait = *figure->Child("Rig/Gait")->Get<Animator>();
        const auto after = [&](auto&& order) {
            order();
            Wait(0.1);
            return std::string(motions.State()) + " " + std::string(gait.State());
        };
        EXPECT_EQ(after([&] { stray.view->Run(); }), "Run Walk");
        EXPECT_EQ(after([&] { stray.view->Damage(5, NORMAL, false); }), "Damage Walk");
        EXPECT_EQ(after([&] { stray.view->Attack(); }), "Attack Strike");
        // The strike ends without an order: after 0.6 and the usual 0.1 both animators are at rest
        // again.
        EXPECT_EQ(after([&] { Wait(0.6); }), "Idle Rest");
        EXPECT_EQ(after([&] { stray.view->Warn(); }), "Warn Walk");

        const auto* tint = figure->GetInChildren<BossAttributeColorChange>();
        const auto* sprite = tint->node->Get<SpriteRenderer>();
        EXPECT_EQ(sprite->color, tint->red);
        EXPECT_GT(sprite->order, 19500 - 330);
        EXPECT_LT(sprite->order, 19500 - 150);  // where the second of a pair on this line stands

        stray.view->Death();
        Wait(0.5);
        // The figure outlives its enemy. It still bows 0.2 after the enemy is destroyed, with one
        // cloud beside it, and goes by itself within another second.
        stray.Destroy();
        Wait(0.2);
        EXPECT_EQ(motions.State(), "Bow");
        EXPECT_EQ(Count("Cloud(Clone)"), 1);
        Wait(1);
        EXPECT_FALSE(figure);
    }
    Wait(2);
    EXPECT_EQ(FindNode("/Units")->Children().size(), before);
}

TEST_F(UnitViews, AStrayOfTwoLinesStandsOnTheLowerOneButNeverOffTheRoad) {
    Open();
    auto record = Stray();
    record.size_type = 1;
    for (const auto& [line, feet] : {std::pair(2, 1), {1, 0}, {0, 0}}) {
        const Enemy& enemy = Put(record, BattleGridManager::GetPosition(6, line));
        Frame();
        EXPECT_NEAR(enemy.EnemySpriteRenderRoot->WorldPosition().y, BattleGridManager::GetPosition(6, feet).y,
                    0.01)
            << line;
    }
}

TEST_F(UnitViews, ACrowdInOneCellFansOut) {
    Open();
    Enemy& stray = Put(Stray(), {-5, 0});
    const Node& look = *stray.ViewRoot->Children().front();
    stray.SetEnabled(false);  // its cell would tell it another place
    stray.GroupNo = 3;
    Wait(0.6);
    EXPECT_NEAR(look.Position().y, 0.6f, 0.001f);
    stray.GroupNo = -1;
    Wait(0.6);
    EXPECT_EQ(look.Position(), Vec3());
}

TEST_F(UnitViews, EveryWaykeeperWhoseHitTakesTimeHasAnEffectForBothSides) {
    Open();
    for (int id = 1; id <= 58; ++id) {
        const auto type = static_cast<PlayerCharaType>(id);
        const auto attack = NormalAttack::Load(type);
        // Two sources have to agree for each id: the effect that is really loaded, and the answer
        // given without loading it.
        ASSERT_EQ(bool(attack.prefObj), PlainPlayerCharaView::HasAttackEffect(type)) << id;
        if (attack.prefObj) {
            EXPECT_EQ(attack.prefObjFlip->Scale().x, -attack.prefObj->Scale().x) << id;
        }
    }
}

TEST_F(UnitViews, AShotArrivesWithItsHit) {
    // Set before Open(), since the pair takes its kind of attack from the deck when the battle
    // begins.
    Deck(0).base_info = Fighter(100020);
    Deck(0).base_info.attack_type = AttackType::LONG;
    Open();
    const Vec2 place = Pair().charaFront->Position() - Vec2{13, 0};
    bool hit = false;
    Waykeeper().Attack(&Put(Stray(), place), [&] { hit = true; });
    // The shot is checked on both sides of its arrival: at 0.66 it is within 1.5 of its goal and
    // has not hit, and at 0.74 the hit has been told and the shot is gone.
    Wait(0.66);
    const Node* shot = Pair().charaFront->CharaSpriteRenderRoot->Child("Shot(Clone)");
    ASSERT_TRUE(shot);
    EXPECT_NEAR(shot->WorldPosition().x, place.x, 1.5f);
    EXPECT_NEAR(shot->WorldMap().y.x, -1, 0.01f);  // its point leads
    EXPECT_FALSE(hit);
    Wait(0.08);
    EXPECT_TRUE(hit);
    EXPECT_EQ(Count("Shot"), 0);
}

TEST_F(UnitViews, AWaykeeperTurnsToHerEnemyStrikesOnceAndFalls) {
    Open();
    Animator& motions = *Waykeeper().figure->mainAnimator;
    EXPECT_EQ(motions.State(), "Idle_L");
    // The enemy is put on her right, so the ending of the state changes from L to R, and it stays
    // R when she rests and when she falls.
    Waykeeper().Attack(&Put(Stray(), Pair().Position() + Vec2{2, 0}), [] {});
    Wait(0.1);
    EXPECT_EQ(motions.State(), "Attack_R");
    Wait(1);
    EXPECT_EQ(motions.State(), "Idle_R");
    Waykeeper().Die();
    Wait(0.1);
    EXPECT_EQ(motions.State(), "Die_R");
}

TEST_F(UnitViews, ABlowFlushesAWaykeeperUnlessItIsGuarded) {
    Open();
    const Color& color = Waykeeper().figure->charaSprite->color;
    Waykeeper().Damage(0, NORMAL, true, false, true);
    EXPECT_EQ(color, Color());
    EXPECT_EQ(Count("Guard"), 1);

    Waykeeper().Damage(7, GOOD, true, false, true);
    EXPECT_EQ(color, Color(1, 0.5f, 0, 1));
    EXPECT_EQ(Count("GoodHit"), 1);
    Wait(0.15);
    EXPECT_EQ(color, Color());

    Waykeeper().StartPinchBlink();
    Wait(1.1);
    EXPECT_EQ(color, Color(1, 0.2f, 0.2f, 1));
    // Started a second time while it already runs, and stopped once. A blink left over from the
    // first start would still change the colour within the two seconds that follow.
    Waykeeper().StartPinchBlink();
    Waykeeper().StopPinchBlink();
    EXPECT_FALSE(Until([&] { return color != Color(); }, 2));
}

TEST_F(UnitViews, AnEnemyThatLooksLikeAWaykeeperStrikesWithHerEffectAndFliesAway) {
    Open();
    auto record = Stray();
    record.character_type = 5;
    Enemy& rival = Put(record, {-5, 0});
    const Ref<Node> figure = rival.EnemySpriteRenderRoot;
    rival.view->Attack();
    EXPECT_EQ(Count("Slash"), 1);

    rival.view->Death();
    rival.Destroy();
    Wait(2);
    EXPECT_EQ(Count("Petal"), 0);
    EXPECT_GT(figure->WorldPosition().y, 5);
    // Once its enemy is destroyed the figure lives on alone for about ten seconds, flying upwards,
    // before it is removed.
    Wait(8.1);
    EXPECT_FALSE(figure);
}

TEST_F(UnitViews, ARivalsBlowTakesTimeOnlyWithAnEffect) {
    Open();
    auto& rival =
        *Instantiate(LoadTemplate("Prefabs/Battle/BattleMain/EnemyPlayerCharaView"), FindNode("/Units"))
             .Get<EnemyPlayerCharaView>();
    int hits = 0;
    // This type has no effect, so the hit is told inside the call to Attack(). Type 5 has one, and
    // its hit comes only between 0.15 and 0.25 later.
    rival.SetAttackAnimation(18);
    rival.Attack(*rival.node, [&] { ++hits; });
    EXPECT_EQ(hits, 1);

    rival.SetAttackAnimation(5);
    rival.Attack(*rival.node, [&] { ++hits; });
    Wait(0.15);
    EXPECT_EQ(hits, 1);
    EXPECT_TRUE(rival.flip);
    Wait(0.1);
    EXPECT_EQ(hits, 2);
}

TEST_F(UnitViews, ACounterShowsTheKindOfItsBlow) {
    Open();
    // A value of 0 outweighs the rest: even a critical blow shows no digits, only guard for the
    // player's side and miss for the enemy's. Next comes critical, which hides the word for a weak
    // point. That word is shown only for blows on enemies, and a poor match has none.
    const struct {
        int value;
        AttackCompatibitityType compati;
        bool isCritical, isDamagePlayer;
        std::string digits, label;
        Color DamageCounter::*color;
    } cases[] = {
        {1234, GOOD, false, false, "1234", "battle/words/weak", &DamageCounter::weakColor},
        {12345678, BAD, false, false, "12345678", "", &DamageCounter::hitColor},
        {9, GOOD, true, false, "9", "battle/words/critical", &DamageCounter::criticalHitColor},
        {9, GOOD, false, true, "9", "", &DamageCounter::damageColor},
        {9, NORMAL, true, true, "9", "battle/words/bitter", &DamageCounter::criticalDamageColor},
        {0, GOOD, true, true, "", "battle/words/guard", &DamageCounter::guardColor},
        {0, GOOD, true, false, "", "battle/words/miss", &DamageCounter::missColor},
    };
    for (const auto& each : cases) {
        DamageCounter& counter = DamageCounter::Get();
        counter.Damaged(each.value, each.compati, each.isCritical, each.isDamagePlayer);
        EXPECT_EQ(Read(counter), std::pair(each.digits, each.label));
        EXPECT_EQ(counter.texts[0]->color, counter.*each.color);
        Wait(1.1);  // the next case gets this one again
    }
}

TEST_F(UnitViews, ABlowThatMissesInTheDarkSaysSoOnce) {
    Deck(0).base_info.footing_point = 1e9f;
    Open();
    auto record = Stray();
    record.hp = 100000;
    record.footing_point = 1e9f;
    Enemy& stray = Put(record, {-5, 0});
    for (StatusManager* status : {&*stray.StatusMgr, &*Pair().StatusMgr})
        status->AddBuffPart(Ailment(AilmentType::DARK).Made());

    std::map<std::string, int> misses;
    for (int blow = 0; blow < 15; ++blow) {
        stray.WasAttacked(&*Pair().charaFront);
        Pair().charaFront->WasCountered(&stray);
        std::map<std::string, int> words;
        for (const auto& counter : FindAll<DamageCounter>())
            if (counter->textImage->node->IsActiveInTree() && counter->textImage->sprite)
                ++words[counter->textImage->sprite->name];
        for (const std::string word : {"battle/words/miss", "battle/words/guard"}) {
            EXPECT_LE(words[word], 1) << word;
            // Adding even a zero makes an entry for the word, so the last loop fails for one that
            // was never shown instead of passing over it.
            misses[word] += words[word];
        }
        Wait(1.1);
    }
    for (const auto& [word, count] : misses)
        EXPECT_GT(count, 0) << word;
}

TEST_F(UnitViews, ThePoolOfCountersGrowsOnlyWhenAllAreBusy) {
    Open();
    // Eleven numbers at once need eleven counters. By the second round these are free again, so
    // another eleven must not make more.
    for (int round = 0; round < 2; ++round) {
        for (int pop = 0; pop < 11; ++pop)
            DamageCounter::Get().Healed(pop);
        EXPECT_EQ(FindAll<DamageCounter>().size(), 11u);
        Wait(1.1);
    }
}

TEST_F(UnitViews, NumbersThatPopTogetherCanAllBeRead) {
    Open();
    for (const auto& [compati, height] :
         {std::pair(NORMAL, 0.6f), {GOOD, 1.0f}}) {  // weak points have a word
        std::vector<Vec2> places;
        for (int pop = 0; pop < 3; ++pop) {
            DamageCounter& counter = DamageCounter::At({-5, 0});
            counter.Damaged(374, compati, false, false);
            // Two numbers can be read if they are more than 1.3 apart sideways or more than the
            // given height apart upwards. The height is 1 instead of 0.6 for weak points, whose
            // word takes up room as well.
            const Vec2 place = counter.node->WorldPosition().XY();
            for (const Vec2 other : places)
                EXPECT_TRUE(std::abs(place.x - other.x) > 1.3f || std::abs(place.y - other.y) > height)
                    << pop;
            places.push_back(place);
        }
        Wait(1.1);
    }
    // Once the others have gone, a new number appears at the asked height again and is not pushed
    // aside.
    EXPECT_NEAR(DamageCounter::At({-5, 0}).node->WorldPosition().y, 0, 0.001f);
}

TEST_F(UnitViews, AKillBringsTheBossNearerOnlyWhileOneIsCountedDown) {
    Open();
    Enemy& stray = Put(Stray(), {-5, 0});
    for (const int count : {0, 3}) {
        Controller().battleUI->UpdateBossNoticeCount(count, false);
        // With a count of 0 no bonus appears, and with 3 exactly one does.
        stray.view->ShowCriticalBonus();
        EXPECT_EQ(FindAll<CriticalBonusController>().size(), count > 0);
    }
}

}  // namespace

TEST_F(UnitViews, AStunnedStraysLimbsStandStillUntilItComesTo) {
    Open();
    Enemy& stray = Put(Stray(), {-5, 0.5f});
    const Animator& gait = *stray.EnemySpriteRenderRoot->Child("Rig/Gait")->Get<Animator>();
    const auto stun = MakeShared<SkillPartInfo>();
    stun->buffType = BuffType::AilmentBuff;
    stun->buffAilmentType = AilmentType::STAN;
    stun->ailment = StatusAilment{AilmentType::STAN};
    stun->effectTime = 1;
    stray.StatusMgr->AddBuffPart(stun);
    Wait(0.1);
    EXPECT_EQ(gait.speed, 0);
    // The stun lasts 1 by the battle clock, which has stood still so far. Only now does its time
    // run out, and the limbs get their speed back.
    still.Release();
    EXPECT_TRUE(Until([&] { return gait.speed == 1; }, 2));
}
