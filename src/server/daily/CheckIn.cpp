#include "server/daily/CheckIn.h"

#include "app/text/Format.h"
#include "data/player/LoginBonusData.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Hooks.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/tutorial/Tutees.h"

// Stamp cards, the days in a row and the fortune: once on each game day.

using N7::Data::BonusCategory;
using N7::Data::LoginBonusData;

namespace server {
namespace {

struct StampCard {
    int64_t id = 0;
    BonusCategory category = BonusCategory::Daily;
    std::string name;
    bool repeats = false;
    int64_t after = 0;     // begins when that card is full
    int32_t weekday = -1;  // is stamped on that day only
    std::vector<Item> days;
    RECORD(StampCard, id, category, name, repeats, after, weekday, days)

    void Check() const {
        if (days.empty())
            throw engine::DataError("a card needs days");
    }
};

struct Streak {
    int32_t id = 0;  // days in a row
    Item reward;
    RECORD(Streak, id, reward)
};

struct Fortune {
    int32_t id = 0, weight = 0;
    Item reward;
    RECORD(Fortune, id, weight, reward)
};

struct Greeting {
    int32_t id = 0;  // of the waykeeper
    std::string first, second;
    RECORD(Greeting, id, first, second)
};

const Table<StampCard> cards{"daily/stamp_cards"};
const Table<Streak> streaks{"daily/streaks"};
const Table<Fortune> fortunes{"daily/fortunes"};
const Table<Greeting> greetings{"daily/greetings"};

// Game days on which he came, one after the other.
struct Row {
    int32_t lastDay = 0, streak = 0;
    RECORD(Row, lastDay, streak)

    int32_t FirstDay() const { return lastDay - streak + 1; }
    bool Holds(int32_t day) const { return day == lastDay || (day >= FirstDay() && day < lastDay); }
    bool Touches(const Row& other) const {
        return FirstDay() <= other.lastDay + 1 && other.FirstDay() <= lastDay + 1;
    }
    void Join(const Row& other) {
        const int32_t first = std::min(FirstDay(), other.FirstDay());
        lastDay = std::max(lastDay, other.lastDay);
        streak = lastDay - first + 1;
    }
};

// The row of the latest visit, and a few others: no visit can tell whether the clock is right. Each day
// between two rows makes them one, so whoever comes each day keeps his, whatever other clocks have said
// meanwhile.
struct CheckIns : Row {
    static constexpr auto key = "checkIns";
    std::map<int64_t, int32_t> stamps;            // by card, of all its rounds
    std::vector<Row> otherRows;                   // the latest at the end
    std::vector<int32_t> paidDays;                // those of the latest bonuses
    Row unpaid;                                   // days since, one after the other, that brought nothing
    int32_t lastDayBefore = 0, streakBefore = 0;  // how players of earlier versions have the only other row
    MEMBERS(CheckIns, Row, stamps, otherRows, paidDays, unpaid, lastDayBefore, streakBefore)

    int32_t Today() const { return paidDays.back(); }

    // Tells how long the longest row was that the day has joined. Nothing when it has got its bonuses.
    std::optional<int32_t> Visit(int32_t today) {
        if (lastDayBefore > 0)
            otherRows.push_back({std::exchange(lastDayBefore, 0), streakBefore});
        if (paidDays.empty())
            paidDays.push_back(lastDay);
        const bool isKnown = Knows(today);
        if (!isKnown && IsBeforeTheFirst(today))
            return {};
        const int32_t before = Holds(today) ? streak : Add(today);
        if (isKnown && !ComesAnew(today) && !HasWaited(today))
            return {};
        unpaid = {};
        paidDays.push_back(today);
        if (paidDays.size() > Memory)
            paidDays.erase(paidDays.begin());
        return before;
    }

private:
    static constexpr int32_t Memory = 14;

    bool Knows(int32_t day) const {
        return Holds(day) || std::ranges::any_of(otherRows, [&](const Row& row) { return row.Holds(day); });
    }
    // As after a journey to another time zone, which can turn his first day back to the one before.
    bool IsBeforeTheFirst(int32_t day) const {
        return day == lastDay - streak && std::ranges::count(otherRows, day - 1, &Row::lastDay) == 0;
    }
    // A clock that ran ahead had this day weeks ago, and he has come to it from the days before.
    bool ComesAnew(int32_t day) const {
        return std::ranges::count(paidDays, day) == 0 && std::ranges::any_of(paidDays, [&](int32_t paid) {
                   return paid < day && paid >= day - Memory;
               });
    }
    // Nobody who comes each day goes without for long because a clock had these days before.
    bool HasWaited(int32_t day) {
        constexpr int32_t Patience = 3;
        if (day != Today() && day != unpaid.lastDay)
            unpaid = {day, day > unpaid.lastDay ? unpaid.streak + 1 : 1};
        if (unpaid.streak <= Patience)
            return false;
        std::erase_if(paidDays, [&](int32_t paid) { return paid >= day; });
        return true;
    }
    int32_t Add(int32_t day) {
        constexpr size_t MostRows = 8;
        otherRows.push_back(*this);
        Row row{day, 1};
        int32_t longest = 0;
        const auto neighbour = [&] {
            return std::ranges::find_if(otherRows, [&](const Row& other) { return row.Touches(other); });
        };
        for (auto next = neighbour(); next != otherRows.end(); next = neighbour()) {
            longest = std::max(longest, next->streak);
            row.Join(*next);
            otherRows.erase(next);
        }
        if (otherRows.size() > MostRows)
            otherRows.erase(otherRows.begin());
        static_cast<Row&>(*this) = row;
        return longest;
    }
};

struct Bonuses {
    std::vector<LoginBonusData> login_bonuses;
    RECORD(Bonuses, login_bonuses)
};

enum Status { NotYet, Today, Earlier };

// Paid points have no picture of their own.
LoginBonusData::BonusItem Shown(Item item, int32_t day, Status status) {
    if (item == Item::Resource(PaidPointResource, item.quantity))
        item = {ItemCategory::BillingPoint, 0, item.quantity};
    return {static_cast<int32_t>(item.category), static_cast<int32_t>(item.quantity), item.id, status, day};
}

bool IsFull(const StampCard& card, CheckIns& own) {
    return own.stamps[card.id] >= std::ssize(card.days);
}

bool IsDue(const StampCard& card, CheckIns& own) {
    if (!card.repeats && IsFull(card, own))
        return false;
    const bool hasBegun = own.stamps[card.id] % std::ssize(card.days) != 0;
    if (card.after && !hasBegun && !IsFull(cards.At(card.after), own))
        return false;  // one that has begun goes on, also when an update puts another before it
    return card.weekday < 0 || card.weekday == WeekdayOf(own.Today());
}

// Beyond the table, the reward of the thirtieth day comes every thirty days.
const Streak* RewardOf(int32_t days) {
    constexpr int32_t month = 30;
    const Streak* const own = streaks.Find(days);
    return own || days % month != 0 ? own : streaks.Find(month);
}

// One that the tables lack holds back none of the others.
bool Reward(Call& call, const Item& item) {
    return item.Name() && Give(call, item).lackedRoom;
}

LoginBonusData Stamp(Call& call, const StampCard& card, CheckIns& own) {
    const int32_t today = own.stamps[card.id]++ % std::ssize(card.days);
    const Greeting& host = greetings.All()[(own.Today() * 3 + card.id * 7) % greetings.size()];
    LoginBonusData bonus{.bonus_category_id = static_cast<int32_t>(card.category),
                         .master_id = card.id,
                         .name = card.name,
                         .character_id = host.id,
                         .first_message = host.first,
                         .first_message_voice_id = Format("login_bonus_{0:00}", host.id),
                         .second_message = host.second,
                         .second_message_voice_id = Format("login_bonus_second_{0:00}", host.id)};
    if (card.weekday >= 0) {  // her own line speaks of tomorrow
        bonus.second_message = "次もお楽しみに！";
        bonus.second_message_voice_id = Format("login_bonus_next_{0:00}", host.id);
    }
    for (int32_t day = 0; day < std::ssize(card.days); ++day)
        bonus.items.push_back(Shown(card.days[day], day + 1,
                                    day < today    ? Earlier
                                    : day == today ? Today
                                                   : NotYet));
    if (card.days[today].Plain() == Item::Resource(PaidPointResource, card.days[today].quantity))
        bonus.note = "有償のしずくです。\n「有償限定」の包みとガチャには、これしか使えません。";
    bonus.lacked_room = Reward(call, card.days[today]);
    return bonus;
}

int32_t DrawFortune(Call& call) {
    const Fortune& drawn = call.game.dice.Pick(fortunes.All(), &Fortune::weight);
    Reward(call, drawn.reward);
    return drawn.id;
}

Reply CheckIn(Call& call) {
    auto& own = call.player->Part<CheckIns>();
    const bool isInTutorial = call.game.settings.tutorial && IsTutee(call.game, *call.player);
    Bonuses reply;
    if (isInTutorial || !call.game.settings.loginBonuses)
        return reply;
    const auto streakBefore = own.Visit(GameDay(call.now));
    if (!streakBefore)
        return reply;

    // A card that gets full today opens the next one tomorrow.
    std::vector<const StampCard*> due;
    for (const StampCard& card : cards)
        if (IsDue(card, own))
            due.push_back(&card);
    for (const StampCard* card : due)
        reply.login_bonuses.push_back(Stamp(call, *card, own));
    for (int32_t days = *streakBefore + 1; days <= own.streak; ++days)
        if (const Streak* streak = RewardOf(days)) {
            Reward(call, streak->reward);
            reply.login_bonuses.push_back({.bonus_category_id = static_cast<int32_t>(BonusCategory::Continue),
                                           .items = {Shown(streak->reward, days, Today)}});
        }
    if (!reply.login_bonuses.empty())
        reply.login_bonuses.back().omikuji_result = DrawFortune(call);
    Did(call, Deed::CheckIn);
    return reply;
}

const Calls daily{{"POST /my/checkin", CheckIn}};

}  // namespace

void SkipTodaysBonus(Player& player, int64_t now) {
    player.Part<CheckIns>().lastDay = GameDay(now);
}

bool HasFilledCard(Player& player, int64_t card) {
    return IsFull(cards.At(card), player.Part<CheckIns>());
}

}  // namespace server
