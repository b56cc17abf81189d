/*
 * Compares the numbers in the description of each special attack with what the attack does in a
 * battle. CountsIn cuts the text into pairs of word and number, while Trial plays the attack and
 * files each change it sees under the same words. These words are the only link between the two
 * halves, so a spelling changed in one must be changed in the other. A Trial serves for one attack
 * and one Run, since its records pile up.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <map>

#include "battle/kernel/GameTime.h"
#include "battle/kernel/MessageDispatcher.h"
#include "tests/battle/skills/SkillArena.h"

// Every special attack is used once, in a battle in which nothing else happens. What its text counts must
// come about, by the number that stands there.

namespace Battle {
namespace {

// "攻撃力を20%下げ" is {"攻撃力%", -20}, "2マス押し返す" is {"マス押", 2}.
struct Count {
    // The word, followed by % if the number is a percentage. A percentage that the text lowers is
    // negative.
    std::string what;
    double number = 0;
};

bool IsBefore(std::string_view text, std::initializer_list<const char*> words,
              std::initializer_list<const char*> others) {
    const auto first = [&](auto& list) {
        // A word that is not found counts as standing at the end. If neither list occurs, both
        // positions are equal and the answer is false.
        size_t at = text.size();
        for (const char* word : list)
            at = std::min(at, text.find(word));
        return at;
    };
    return first(words) < first(others);
}

// Shapes and lengths of time are not among them.
std::vector<Count> CountsIn(std::string_view text) {
    // Cuts the first word of the list that the text begins with, or returns an empty string and
    // leaves the text alone. A longer word must stand before its own beginning, as 攻撃力の before
    // 攻撃力, マス押 before マス and 回復 before 回.
    const auto take = [&](std::initializer_list<const char*> words) -> std::string {
        for (const char* word : words)
            if (text.starts_with(word)) {
                text.remove_prefix(std::strlen(word));
                return word;
            }
        return "";
    };
    std::vector<Count> counts;
    std::string what;  // the last word before the number
    while (!text.empty()) {
        const std::string word =
            take({"威力", "固定ダメージ", "攻撃力の", "攻撃力", "攻撃速度", "移動速度", "クリティカル率",
                  "ふんばり", "経験値", "通常攻撃のダメージ", "ダメージの", "ゲージ", "再使用", "レベル",
                  "今のHP", "HP", "ごとに", "×"});
        if (!word.empty())
            what = word == "ごとに" ? "HP" : word;
        // If a word was just cut, the text has already moved on and the next word may follow
        // directly. Otherwise one byte is dropped, so that the loop always gets ahead.
        if (text.empty() || !std::isdigit(text[0])) {
            text.remove_prefix(word.empty() ? 1 : 0);
            continue;
        }
        char* end = nullptr;
        // strtod reads up to a character that cannot belong to a number, so the view must end
        // where a terminated string ends, as the one passed by the test does.
        const double number = std::strtod(text.data(), &end);
        text.remove_prefix(end - text.data());
        // The nearest verb after the number decides: in 20%下げ nothing that raises comes before 下げ,
        // so the count is -20.
        const bool lowers = IsBefore(text, {"下げ", "減ら", "けず", "うば", "払"},
                                     {"攻撃し", "攻撃する", "吸収", "上げ", "回復"});
        const std::string unit =
            take({"%", "個", "マス押", "マス", "体", "秒", "回復", "回", "発", "～", "×"});
        // Numbers with other units are dropped, such as マス for shapes or 秒 for lengths of time.
        // Seconds count only after 再使用, and 回 only after ×. Without a unit, the number goes to the
        // last word.
        if (unit == "%")
            counts.push_back({what + unit, lowers ? -number : number});
        else if (unit == "マス押" || unit == "体")
            counts.push_back({unit, number});
        else if (unit.empty() || unit == "個" || unit == "回復" || (unit == "秒" && what == "再使用") ||
                 (unit == "回" && what == "×"))
            counts.push_back({what, number});
    }
    return counts;
}

// One battle for one attack. Look compares every pair and enemy with its last State and files the
// differences in changes.
struct Trial : SkillArena {
    static constexpr double CellWidth = 2.4;

    // Of a pair or an enemy.
    struct State {
        std::map<std::string, double> figures;
        double hp = 0, maxHp = 0;
        int level = 0, blows = 0;
        double x = 0, startX = 0;
    };

    explicit Trial(int id) : id(id), info(ActiveSkillInfo::Create(id, SKILL_MAX_LEVEL)) {
        AddCard(100020).base_info.attack_type = AttackType::LONG;
        Deck(1).order = 4;  // behind the leader
        AddEntry(999, 1);
        for (const auto& card : quest.deck.cards) {
            card->base_info.footing_point = 1e9f;
            // Compare divides by the former figure, so the critical rate must not start at zero.
            card->base_info.critical_point = 100;
        }
        if (!IsForEnemies())
            Deck(0).active_skill = {.id = id, .level = SKILL_MAX_LEVEL};
    }
    bool IsForEnemies() const { return id > 100; }

    // Of an element that the attack is neither strong nor weak against.
    Enemy& Place(int column, int line) {
        auto record = Stray();
        record.hp = DummyHp;
        record.critical_point = 100;
        auto scaling = Scaling();
        // Yellow unless some part of the attack is yellow or purple, in which case the enemy is
        // red.
        scaling.element = AttributeType::YELLOW;
        for (const auto& part : info->parts)
            if (part->attributeType == AttributeType::YELLOW || part->attributeType == AttributeType::PURPLE)
                scaling.element = AttributeType::RED;
        return Post(column, line, record, scaling);
    }

    // What became of whom, in the words of texts.
    std::multimap<std::string, double> Run() {
        Begin();
        if (IsForEnemies()) {
            BattleGridManager::Instance()->ReSerche(0, 6, 1);  // with room behind it
            WaitForArrival(Pair());
        }
        enemy = &Place(IsForEnemies() ? 5 : 7, 1);
        Place(6, 0);
        Place(4, 2);
        Wait(0.2);
        // Hp well below the maximum leaves room for healing, which full hp would hide, and still
        // for damage.
        for (const auto& pair : PlayerManager::Instance()->AllPairs())
            pair->SetCurrentHp(300);
        for (const auto& other : Enemies())
            other->currentHp = DummyHp / 2;
        Arena::State().LostBossData = quest.multiple_bosses[0];
        Controller().SetSkillPoint(BattleMainSceneController::MAX_SKILL_POINT);
        // The first look only fills the records to compare with. What it files is thrown away, so
        // that the setup does not pass for an effect of the attack.
        Look();
        changes.clear();

        Use();
        // The condition is always false, so this runs for the full 3.5 seconds and looks again at
        // each check.
        Until([&] { return Look(), false; }, 3.5);
        changes.emplace("体", Controller().EnemyLimit());
        changes.emplace("体", std::ssize(Enemies()) - 3);
        changes.emplace("再使用", -Pair().StatusMgr->GetAilmentStatus(AilmentType::COOL_TIME_UP));
        // Turned round to match the sign in CountsIn: a reduction of 0.2 is filed as -20.
        changes.emplace("経験値%", -100 * Pair().StatusMgr->GetAilmentStatus(AilmentType::LEVEL_UP_EXP_DOWN));
        for (const auto& [unit, state] : last)
            changes.emplace("×", state.blows);

        const int before = Pair().CurrentHp();
        Chara().WasCountered(enemy.get());
        // The loss beyond the enemy's attack is the change in percent, as everybody has 100
        // attack: 120 lost is filed as 20.
        changes.emplace("通常攻撃のダメージ%", before - Pair().CurrentHp() - enemy->CalAttack());
        Look();
        // Some effects show only when the character strikes an ordinary blow, so one is struck and
        // looked at separately.
        enemy->WasAttacked(&Chara());
        Look();
        return changes;
    }

    void Use() {
        if (IsForEnemies()) {
            Teach(*enemy, info->parts);
            return ActiveSkill(info).Activate(enemy.get());
        }
        MessageDispatcher::SendMessage(nullptr, &Chara(), TelegramType::PlayerCharaUseActiveSkill);
        // Keeps looking while it waits, so that changes before the cool time begins are not
        // missed.
        Until([&] { return Look(), Chara().ActiveSkillCoolEndTime > 0; });
        changes.emplace("再使用", std::round(Chara().ActiveSkillCoolEndTime - GameTime::BattleTime()));
    }

    // Notes what has changed since the last look.
    void Look() {
        const double gauge = Controller().SkillPoint();
        // Filed in two ways, as texts may name either: a fall from 100 to 70 is -30 percent and
        // also 3 spent parts of ten.
        changes.emplace("ゲージ%", gauge - lastGauge);
        changes.emplace("ゲージ", (lastGauge - gauge) / 10);
        lastGauge = gauge;
        for (const auto& pair : PlayerManager::Instance()->AllPairs())
            Compare(pair.get(), {.figures = FiguresOf(*pair->charaFront),
                                 .hp = 1.0 * pair->CurrentHp(),
                                 .maxHp = 1.0 * pair->MaxHp(),
                                 .level = pair->BattleLevel,
                                 .x = pair->Position().x});
        for (const auto& other : Enemies())
            Compare(other.get(), {.figures = FiguresOf(*other),
                                  .hp = 1.0 * other->currentHp,
                                  .maxHp = 1.0 * other->CalHpMax(),
                                  .x = other->Position().x});
    }
    static std::map<std::string, double> FiguresOf(const auto& fighter) {
        return {{"攻撃力", fighter.CalAttack()},
                {"攻撃速度", 1 / fighter.CalAttackPace()},
                {"移動速度", fighter.CalMoovSpeed()},
                {"ふんばり", fighter.CalFooting()},
                {"クリティカル率", fighter.CalCritical()}};
    }
    void Compare(const void* unit, State now) {
        State& state = last[unit];
        // Overwrites the whole record, so startX and blows, which the new state does not bring
        // along, are carried over below. A unit never seen before shows a maximum of 0.
        const State before = std::exchange(state, now);
        const bool isNew = before.maxHp == 0;
        state.startX = isNew ? now.x : before.startX;
        if (isNew) {
            changes.emplace("HP%", 100 * now.hp / now.maxHp);
            return;
        }
        for (const auto& [what, value] : now.figures)
            changes.emplace(what + "%", 100 * (value / before.figures.at(what) - 1));
        // Filed only when the unit has stopped between two looks, and measured from where it was
        // first seen: 4.8 to the side makes 2 cells.
        if (std::abs(now.x - before.x) < 0.001)
            changes.emplace("マス押", std::round(std::abs(now.x - state.startX) / CellWidth));
        changes.emplace("レベル", now.level - before.level);

        // Growth of the maximum is taken out, so a level that adds 100 to both is no healing.
        const double gain = now.hp - before.hp - (now.maxHp - before.maxHp);
        // Adds one for a loss of hp, however many hits fell between two looks.
        state.blows = before.blows + (gain < 0);
        changes.emplace("HP", gain);
        changes.emplace("HP%", 100 * gain / now.maxHp);
        changes.emplace("今のHP%", 100 * gain / before.hp);
        // Everybody has 100 attack.
        for (const char* what : {"攻撃力の%", "ダメージの%"})
            changes.emplace(what, gain);
        for (const char* what : {"威力%", "固定ダメージ"})
            changes.emplace(what, -gain);
    }

    int id;
    engine::Shared<ActiveSkillInfo> info;
    engine::Ref<Enemy> enemy;
    double lastGauge = 0;
    // Keyed by address, which is compared but never followed, so the record of a unit that is gone
    // does no harm.
    std::map<const void*, State> last;
    std::multimap<std::string, double> changes;
};

TEST(Promises, EverySpecialAttackDoesWhatItsTextCounts) {
    for (const auto& row : Arena::GameTables().activeSkills.All()) {
        const std::string text = row->ReplaceInfo(row->detail, SKILL_MAX_LEVEL);
        SCOPED_TRACE(std::to_string(row->id) + " " + text);
        const auto changes = Trial(static_cast<int>(row->id)).Run();
        for (const Count& count : CountsIn(text)) {
            const auto [first, last] = changes.equal_range(count.what);
            EXPECT_TRUE(std::any_of(first, last,
                                    [&](const auto& change) {
                                        // Within 2 percent, sign included: 20 accepts 19.6 to
                                        // 20.4, and 0 only 0. One fitting change is enough;
                                        // further changes that the text does not mention go
                                        // unnoticed.
                                        return std::abs(change.second - count.number) <=
                                               0.02 * std::abs(count.number);
                                    }))
                << count.what << ' ' << count.number;
        }
    }
}

}  // namespace
}  // namespace Battle
