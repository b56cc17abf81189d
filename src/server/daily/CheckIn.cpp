#include "server/daily/CheckIn.h"

#include <ranges>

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

// As earlier versions kept the days on which he came.
struct Row {
    int32_t lastDay = 0, streak = 0;
    RECORD(Row, lastDay, streak)
};

// No visit can tell whether the clock is right. So each day pays that hasn't just done so, and the days that
// have paid make rows, whatever order they came in.
struct CheckIns : Row {
    static constexpr auto key = "checkIns";
    std::map<int64_t, int32_t> stamps;  // by card, of all its rounds
    std::vector<int32_t> paidDays;      // the latest payment at the end
    std::vector<Row> otherRows;
    int32_t lastDayBefore = 0, streakBefore = 0;
    std::vector<int32_t> repeatedDays;  // on which the login has counted twice
    MEMBERS(CheckIns, Row, stamps, paidDays, otherRows, lastDayBefore, streakBefore, repeatedDays)

    int32_t Today() const { return paidDays.back(); }
    bool HasJustPaid(int32_t day) const {
        return std::ranges::count(paidDays | std::views::reverse | std::views::take(3), day) > 0;
    }
    void Pay(int32_t day) {
        std::erase(paidDays, day);
        paidDays.push_back(day);
    }
    // The length of the row that holds the day, or else of the longer one beside it.
    int32_t RowAt(int32_t day) const {
        const auto holds = [&](int32_t other) { return std::ranges::count(paidDays, other) > 0; };
        int32_t first = day, last = day;
        while (holds(first - 1))
            --first;
        while (holds(last + 1))
            ++last;
        return holds(day) ? last - first + 1 : std::max(day - first, last - day);
    }
    void TakeOverRows() {
        if (lastDayBefore > 0)
            otherRows.push_back({std::exchange(lastDayBefore, 0), streakBefore});
        otherRows.insert(otherRows.begin(), std::exchange<Row>(*this, {}));
        for (const Row& row : std::exchange(otherRows, {}))
            for (int32_t ago = 0; ago < row.streak; ++ago)
                paidDays.insert(paidDays.begin(), row.lastDay - ago);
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
    const int32_t today = GameDay(call.now);
    own.TakeOverRows();
    if (own.HasJustPaid(today)) {
        const bool isBack = own.Today() != today;
        own.Pay(today);
        if (isBack && std::ranges::count(own.repeatedDays, today) == 0) {
            own.repeatedDays.push_back(today);
            Did(call, Deed::CheckIn);
        }
        return reply;
    }
    const int32_t rowBefore = own.RowAt(today);
    own.Pay(today);
    const int32_t row = own.RowAt(today);

    // A card that gets full today opens the next one tomorrow.
    std::vector<const StampCard*> due;
    for (const StampCard& card : cards)
        if (IsDue(card, own))
            due.push_back(&card);
    for (const StampCard* card : due)
        reply.login_bonuses.push_back(Stamp(call, *card, own));
    for (int32_t days = rowBefore + 1; days <= row; ++days)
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
    player.Part<CheckIns>().Pay(GameDay(now));
}

bool HasFilledCard(Player& player, int64_t card) {
    return IsFull(cards.At(card), player.Part<CheckIns>());
}

}  // namespace server
