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

struct CheckIns {
    static constexpr auto key = "checkIns";
    int32_t lastDay = 0, streak = 0;
    std::map<int64_t, int32_t> stamps;            // by card, of all its rounds
    int32_t lastDayBefore = 0, streakBefore = 0;  // the latest pause
    RECORD(CheckIns, lastDay, streak, stamps, lastDayBefore, streakBefore)

    // After a clock that ran ahead was put right, the row of days goes on where it was. A journey to another
    // time zone can only turn it back by a day, whose bonus he has got.
    void Settle(int32_t today) {
        if (lastDay > today + 1) {
            lastDay = lastDayBefore;
            streak = streakBefore;
        }
        lastDay = std::min(lastDay, today);
    }
    void Visit(int32_t today) {
        if (today != lastDay + 1) {
            lastDayBefore = lastDay;
            streakBefore = std::exchange(streak, 0);
        }
        ++streak;
        lastDay = today;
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
    if (card.after && !IsFull(cards.At(card.after), own))
        return false;
    return card.weekday < 0 || card.weekday == WeekdayOf(own.lastDay);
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
    const Greeting& host = greetings.All()[(own.lastDay * 3 + card.id * 7) % greetings.size()];
    LoginBonusData bonus{.bonus_category_id = static_cast<int32_t>(card.category),
                         .master_id = card.id,
                         .name = card.name,
                         .character_id = host.id,
                         .first_message = host.first,
                         .first_message_voice_id = Format("login_bonus_{0:00}", host.id),
                         .second_message = host.second,
                         .second_message_voice_id = Format("login_bonus_second_{0:00}", host.id)};
    if (card.weekday >= 0)
        bonus.second_message = "次もお楽しみに！";  // her own line speaks of tomorrow
    for (int32_t day = 0; day < std::ssize(card.days); ++day)
        bonus.items.push_back(Shown(card.days[day], day + 1,
                                    day < today    ? Earlier
                                    : day == today ? Today
                                                   : NotYet));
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
    const int32_t today = GameDay(call.now);
    own.Settle(today);
    const bool isInTutorial = call.game.settings.tutorial && IsTutee(call.game, *call.player);
    Bonuses reply;
    if (today <= own.lastDay || isInTutorial || !call.game.settings.loginBonuses)
        return reply;
    own.Visit(today);

    // A card that gets full today opens the next one tomorrow.
    std::vector<const StampCard*> due;
    for (const StampCard& card : cards)
        if (IsDue(card, own))
            due.push_back(&card);
    for (const StampCard* card : due)
        reply.login_bonuses.push_back(Stamp(call, *card, own));
    if (const Streak* streak = RewardOf(own.streak)) {
        Reward(call, streak->reward);
        reply.login_bonuses.push_back({.bonus_category_id = static_cast<int32_t>(BonusCategory::Continue),
                                       .items = {Shown(streak->reward, own.streak, Today)}});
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
