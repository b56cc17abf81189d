/*
 * Runs the abilities of the passive skill table through a battle and holds the outcome against
 * their Japanese texts. Story builds the battle, brings about the event that the row names and
 * notes figures of the fighters; PromisesIn() reads words and numbers from the text; IsKept()
 * looks for the promised difference between two runs. The figures are filed under the very words
 * that are searched for in the text, so a new word needs an entry both in Measure() and in
 * PromisesIn().
 */
#include <gtest/gtest.h>

#include <map>

#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/SkillBuffs.h"
#include "tests/battle/skills/SkillArena.h"

// Every ability is given to a pair or a stray, and its trigger brought about in the battle. The same battle
// without it tells what came of it: that must be what the text promises, by the number that stands there.

using N7::Data::MasterDataStore;
using N7::Data::MasterPassiveSkillData;

namespace Battle {
namespace {

using enum PassiveTrigerType;
constexpr auto Normal = AttackCompatibitityType::NORMAL;

// Ids 101 to 199 are those of strays and bosses; 100 and 200 already belong to the pairs.
bool IsForEnemies(int64_t skillId) {
    return skillId > 100 && skillId < 200;
}

// Three wounded pairs, who never fall to a critical hit, and two strays: one beside the first pair, one that
// the next blow fells.
struct Story : SkillArena {
    // By what texts call it, of each fighter in turn. With a % it is a share of the whole already.
    using Figures = std::map<std::string, std::vector<double>>;

    Story(MasterPassiveSkillData row, bool isGiven) : row(row), isGiven(isGiven) {
        // Here `row` is the parameter, which hides the member of the same name. The change goes
        // into the row that is added to the tables, while the member, copied before, keeps the row
        // as it came. The rest of Story reads just the id, text and trigger from the member.
        row.triger_par = 1;
        AddRow(&Tables::passiveSkills, row);
        AddCard(100020);
        AddCard(100040);
        AddSupporter(0, 100050, AttackType::SHORT);
        AddBoss();
        AddEntry(999, 1);
        for (const auto& card : quest.deck.cards) {
            card->base_info.footing_point = 1e9f;
            card->base_info.critical_point = 100;
        }
        // Parts() looks the skill up by its id, so the row must have been added by now. Admit()
        // edits the card of the second pair, which has to happen before Run() begins the battle.
        for (const auto& part : Parts())
            Admit(*part);
        // Abilities of strays are handed out in Place() instead, when the enemies are made.
        if (isGiven && !IsForEnemies(row.id))
            Deck(0).passive_skills = {{static_cast<int32_t>(row.id), SKILL_MAX_LEVEL}};
    }

    SkillParts Parts() const {
        return PassiveSkillInfo::Create(static_cast<int>(row.id), SKILL_MAX_LEVEL)->parts;
    }

    // Makes the second pair one that the part is meant for.
    void Admit(const SkillPartInfo& part) {
        // With several parts the later ones win: a second part that asks for another element
        // replaces what the first one set.
        auto& card = Deck(1).base_info;
        if (part.type == SkillPartType::BUFF && part.attributeType != AttributeType::NONE)
            card.element = part.attributeType;
        if (part.targetAttackType != AttackType::NONE)
            card.attack_type = part.targetAttackType;
        // Numbers 1 to 99 are tried against the part's own filter. The loop runs on after a match,
        // so the highest number that fits stays. A part without such a filter, marked by 0, leaves
        // the card as it is.
        for (int chara = 1; part.targetCharacterType != 0 && chara < 100; ++chara)
            if (part.IsForCharacter(PlayerCharaType{chara}))
                card.character_type = PlayerCharaType{chara};
    }

    Enemy& Place(int column, int line, int hp, AttributeType element) {
        auto record = Stray();
        record.hp = hp;
        // Both enemies of the story get the ability, the one that is struck and the one that is
        // felled, because the trigger may concern either.
        if (isGiven && IsForEnemies(row.id))
            record.passive_skills = {{static_cast<int32_t>(row.id), SKILL_MAX_LEVEL}};
        auto scaling = Scaling();
        scaling.battle_level = 9;
        scaling.element = element;
        return Post(column, line, record, scaling);
    }

    Figures Run() {
        Begin();
        BattleGridManager::Instance()->ReSerche(1, 5, 2);
        WaitForArrival(Pair(1));
        enemy = &Place(7, 1, DummyHp, AttributeType::RED);
        victim = &Place(6, 0, 10, AttributeType::GREEN);
        Wait(0.2);
        // Everybody is hurt before the trigger, since a heal would not show at full HP. It must
        // come before SetOff(): afterwards it would wipe out what the ability did to HP.
        for (const auto& pair : PlayerManager::Instance()->AllPairs())
            pair->SetCurrentHp(600);
        enemy->currentHp = DummyHp / 2;
        SetOff();
        // ごとに means "every so often": such an effect repeats by the clock and gets 6 seconds to
        // show itself. For the others 0.8 seconds are enough.
        Wait(row.detail->find("ごとに") == std::string::npos ? 0.8 : 6);
        return Measure();
    }

    // --- Triggers
    static void Strike(Enemy& target, AttackType range = AttackType::SHORT) {
        // The attack type is changed for this one blow and then put back, because the same
        // character strikes again in Measure().
        const AttackType own = std::exchange(Chara().attackType, range);
        target.WasAttacked(&Chara());
        Chara().attackType = own;
    }
    static void StrikeCritically(Enemy& target) {
        // A rate of 1e20 stays far above certainty whatever lowers it, so the blow does not depend
        // on chance.
        const float own = std::exchange(Chara().baseStatus.criticalRate, 1e20f);
        Strike(target);
        Chara().baseStatus.criticalRate = own;
    }
    void UseSpecialAttack() {
        // A fresh skill without parts and without cost, so that the attack itself changes nothing
        // and a difference comes from the ability that waits for it.
        auto info = engine::MakeShared<ActiveSkillInfo>();
        info->cost = 0;
        Chara().activeSkill = engine::MakeShared<ActiveSkill>(info);
        // An ability that counts uses gets as many as it asks for: a trigger value of 3 gives
        // three, and 0 still gives one. The pause lets one message take effect before the next is
        // sent.
        for (int use = 0; use < std::max(1.0f, row.triger_value); ++use) {
            MessageDispatcher::SendMessage(nullptr, &Chara(), TelegramType::PlayerCharaUseActiveSkill);
            Wait(0.05);
        }
    }
    void Wound() {
        for (const auto& pair : PlayerManager::Instance()->AllPairs()) {
            // A fifth of the maximum is left, 200 of 1000 HP. The check for HP triggers is then
            // called by hand for each pair.
            pair->SetCurrentHp(pair->MaxHp() / 5);
            pair->PairAbilityCheck(HP_PAR);
            Wait(0.1);
        }
        // Run() has left the enemy 5000 HP, so this asks for 4000 and would leave a tenth of its
        // maximum.
        enemy->SkillDirectDamage(enemy->currentHp * 4 / 5, 0, true, true);
    }
    void SetOff() {
        // The same event is seen from two sides: for an ability of strays the roles of striker and
        // struck are swapped where that matters. The helpers return nothing, so returning their
        // call simply ends the case.
        switch (PassiveTrigerType{row.triger_type}) {
            case ATTACK:
                return IsForEnemies(row.id) ? Chara().WasCountered(enemy.get()) : Strike(*enemy);
            case DEFFENS:
                if (!IsForEnemies(row.id))
                    return Chara().WasCountered(enemy.get());
                enemy->StatusMgr->AddBuffPart(Ailment(AilmentType::STAN).Made());
                return Strike(*enemy);
            case CRITICAL:
                return StrikeCritically(*enemy);
            case CRITICAL_DAMAGE:
                enemy->baseStatus.criticalRate = 1e20f;
                Chara().WasCountered(enemy.get());
                // The rate goes back to 0, or the blow that Measure() takes from this enemy would
                // be critical as well.
                enemy->baseStatus.criticalRate = 0;
                return Wait(2);
            case WAS_ATTTACK_TYPE_SHOT:
                return Strike(*enemy, AttackType::SHORT);
            case WAS_ATTTACK_TYPE_MIDDLE:
                return Strike(*enemy, AttackType::MIDLE);
            case WAS_ATTTACK_TYPE_LONG:
                return Strike(*enemy, AttackType::LONG);
            case WAS_ATTTACK_SKILL:
                // One hit in either direction, so the case serves abilities of pairs and of strays
                // alike.
                enemy->WasAttackedActiveSkill(&Chara(), 10, Normal, 1);
                return Chara().WasAttackedActiveSkill(enemy.get(), 10, Normal);
            case STATUS_CHANGE:
                return SkillBuffs::Buff(*enemy, Ailment(AilmentType::DARK).Made(), {&Pair()});
            case DESTROY:
                return Strike(*victim);
            case ENEMY_BOSS_DEAD:
                // The victim is turned into a boss first and then falls like the victim of the
                // cases below.
                victim->isBoss = true;
                [[fallthrough]];
            case OPPONENT_DEAD:
            case TARGET_DEAD:
            case LEVEL_DIFFERENCE:
                return victim->WasAttackedActiveSkill(&Chara(), 10, Normal, 1);
            case ME_DEAD:
            case FREIEND_DEAD:
                if (IsForEnemies(row.id))
                    return victim->WasAttackedActiveSkill(&Chara(), 10, Normal, 1);
                // Pair 0 bears the ability. It falls itself for ME_DEAD, and for FREIEND_DEAD the
                // second pair falls while the bearer looks on.
                return Pair(PassiveTrigerType{row.triger_type} == ME_DEAD ? 0 : 1).SetCurrentHp(0);
            case LEVELUP:
                return Pair().LevelUp(false, true);
            case REACH_TARGET_LEVEL:
            case ALL_LV_OVER:
                // Four steps for each pair, counted as the levels 2 to 5.
                for (const auto& pair : PlayerManager::Instance()->AllPairs())
                    for (int level = 2; level <= 5; ++level)
                        pair->LevelUp(false, true);
                return;
            case HP_PAR:
            case HP_PAR_ONECE:
            case ALL_HP_PAR_ONECE:
                return Wound();
            case ACTIVE_SKILL:
            case ACTIVE_SKILL_COUNT:
            case ALL_TOTAL_ACTIVE_SKILL_COUNT:
                return UseSpecialAttack();
            case BOSS_ENTRY:
                return Controller().PassiveSkillBossEntryAllCheck();
            case BATTLE_TIME:
            case ENTRY_TIME:
                // The time that the trigger asks for passes here; the wait in Run() comes on top,
                // for the effect.
                return Wait(row.triger_value);
            case TARGET_AREA_LINE:
                return enemy->AbilityCheck(TARGET_AREA_LINE, 0, row.triger_value);
            case ALWAYS:
                return StrikeCritically(*victim);
            default:
                return;  // the opening has set it off
        }
    }

    // --- What came of it
    int LossByBlow() {
        const int before = Pair().CurrentHp();
        Chara().WasCountered(enemy.get());
        return before - Pair().CurrentHp();
    }
    int LossOfEnemyByBlow() {
        const int before = enemy->currentHp;
        enemy->WasAttacked(&Chara());
        return before - enemy->currentHp;
    }
    Figures Measure() {
        Figures figures;
        const auto note = [&](const char* name, double value) { figures[name].push_back(value); };
        for (const auto& pair : PlayerManager::Instance()->AllPairs()) {
            for (const auto& chara : pair->Charas()) {
                note("攻撃力", chara->CalAttack());
                // The pace is the time between two blows. Its inverse is noted so that a promise
                // of more speed makes the figure rise.
                note("攻撃速度", 1 / chara->CalAttackPace());
                note("移動速度", chara->CalMoovSpeed());
                note("クリティカル率", chara->CalCritical());
                note("ふんばり", chara->CalFooting());
            }
            note("最大HP", pair->MaxHp());
            // The 1 stands for plain experience without a bonus. A promised 20% is then 0.2 of a
            // figure of 1, and a bonus of 0.2 gives the 1.2 that IsKept() looks for.
            note("経験値", 1 + pair->charaFront->GetExpBoostAbilityCheck() +
                               pair->StatusMgr->GetAilmentStatus(AilmentType::SPECIFC_DESTROY_EXP_GET));
            note("HPを", pair->CurrentHp());
            // HP are noted twice, as points and as a share of the maximum. A text with a % is held
            // against the share, where 10% means ten points of a hundred, not a tenth of what the
            // pair has left.
            note("HPを%", 100 * pair->HpRatio());
            note("レベルが", pair->BattleLevel);
            note("", static_cast<double>(pair->StatusMgr->GetOverLimitCheckList().size()));
        }
        for (const auto& other : Enemies()) {
            note("攻撃力", other->CalAttack());
            note("移動速度", other->CalMoovSpeed());
            note("ふんばり", other->CalFooting());
            note("HPを%", 100 * other->HpFraction());
            note("", other->currentGameX);
            note("", bool(other->InterceptSkill()));
            note("", static_cast<double>(other->StatusMgr->GetOverLimitCheckList().size()));
        }
        note("ゲージが%", 100 * Controller().SkillPoint() / BattleMainSceneController::MAX_SKILL_POINT);
        note("", static_cast<double>(Enemies().size()));
        note("", static_cast<int>(State().rebournStop));
        // The blows come last because they cost HP themselves and would spoil the figures above. A
        // fallen pair is not struck.
        if (!Pair().IsDead())
            note("通常攻撃のダメージ", LossByBlow());
        note("通常攻撃のダメージ", LossOfEnemyByBlow());
        return figures;
    }

    MasterPassiveSkillData row;
    bool isGiven;
    engine::Ref<Enemy> enemy, victim;
};

// "攻撃力20%アップ": what, by how much, and which way.
struct Promise {
    std::string what;
    double number = 0;
    bool isShare = false, lowers = false;
};

std::vector<Promise> PromisesIn(const std::string& text) {
    std::vector<Promise> promises;
    for (const std::string what : {"攻撃力", "最大HP", "攻撃速度", "移動速度", "クリティカル率", "ふんばり",
                                   "経験値", "ゲージが", "HPを", "レベルが", "通常攻撃のダメージ"}) {
        // Only the first place where a word stands is read, and the number must follow it
        // directly.
        const size_t at = text.find(what);
        if (at == std::string::npos)
            continue;
        const char* const digits = text.c_str() + at + what.size();
        char* end = nullptr;
        const double number = std::strtod(digits, &end);
        const std::string_view rest(end);
        // No number follows, or the number is no change: 秒 makes it a time, 以上 a threshold, and にな
        // a state that is reached.
        if (end == digits || rest.starts_with("秒") || rest.starts_with("以上") || rest.starts_with("にな"))
            continue;
        // A word that is missing gives npos, the largest value there is. In 20%ダウン the fall stands
        // at 1 and アップ at npos, so the promise lowers. With neither word npos is not less than
        // npos, and the promise counts as a rise.
        const size_t fall = std::min(rest.find("ダウン"), rest.find("カット"));
        promises.push_back({what, number, rest.starts_with("%"), fall < rest.find("アップ")});
    }
    return promises;
}

// Whether somebody has what was promised, once or a few times over.
bool IsKept(const Promise& promise, const Story::Figures& without, const Story::Figures& with) {
    const std::string share = promise.what + "%";
    const bool isOfWhole = promise.isShare && without.contains(share);
    const std::string& name = isOfWhole ? share : promise.what;
    if (!without.contains(name))
        return false;  // the gauge has no other measure
    const auto &before = without.at(name), &after = with.at(name);
    // Entries with the same index are taken for the same fighter. Where a fighter is missing in
    // one of the runs, the shorter list sets the end.
    for (size_t i = 0; i < std::min(before.size(), after.size()); ++i) {
        double promised = promise.lowers ? -promise.number : promise.number;
        // A share without a measure of its own is taken of the value before: 20% of an attack of
        // 100 is 20, so 120 keeps the promise once and 140 twice.
        if (promise.isShare && !isOfWhole)
            promised *= before[i] / 100;
        // A figure that was 0 makes a promised share 0 too. The division then gives infinity or no
        // number at all, and neither passes the test of 1 to 3 below.
        const double times = (after[i] - before[i]) / promised;
        const bool isWhole = before[i] == std::trunc(before[i]) && after[i] == std::trunc(after[i]);
        // Whole figures may have been rounded, so they may be off by one. For a promise of 20 the
        // tolerance is 0.03 + 1/20 = 0.08: a rise of 19 gives 0.95 and passes, a rise of 18 gives
        // 0.9 and does not.
        const double tolerance = 0.03 + (isWhole ? 1 / std::abs(promised) : 0);
        if (std::round(times) >= 1 && std::round(times) <= 3 &&
            std::abs(times - std::round(times)) <= tolerance)
            return true;
    }
    return false;
}

TEST(Promises, EveryAbilityDoesWhatItsTextSays) {
    for (const auto& row : Arena::GameTables().passiveSkills.All()) {
        // The text is filled in for the same level at which Story hands out the ability; otherwise
        // its numbers would be those of another level.
        const std::string text = row->ReplaceInfo(row->detail, SKILL_MAX_LEVEL);
        SCOPED_TRACE(std::to_string(row->id) + " " + text);
        // Each Story is a temporary that ends with its own initializer, so the first battle is
        // gone before the second is set up. They must not overlap, as both work through the same
        // managers.
        const auto without = Story(*row, false).Run(), with = Story(*row, true).Run();
        EXPECT_TRUE(without != with) << "nothing comes of it";
        for (const Promise& promise : PromisesIn(text))
            EXPECT_TRUE(IsKept(promise, without, with)) << promise.what << promise.number;
    }
}

}  // namespace
}  // namespace Battle
