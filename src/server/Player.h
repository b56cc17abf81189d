#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/master/BraveSystemTables.h"
#include "data/player/CardData.h"
#include "server/Parts.h"

namespace server {

using N7::Data::ItemCategory;

// Refills by itself, one point at a time. What is above the limit stays until it is spent.
struct Stamina {
    int32_t points = 0;  // at the moment `since`, from which the next point counts
    int64_t since = 0;
    RECORD(Stamina, points, since)

    int32_t Points(int32_t limit, int32_t secondsPerPoint, int64_t now) const;
    int64_t FullAt(int32_t limit, int32_t secondsPerPoint) const;
    void Add(int32_t change, int32_t limit, int32_t secondsPerPoint, int64_t now);
};

// A password that moves an account to another device.
struct Pass {
    std::string password;  // its digest
    int64_t expires = 0;
    std::string taker;  // digest of the identity that used it
    RECORD(Pass, password, expires, taker)

    bool IsUnused(int64_t now) const { return !password.empty() && taker.empty() && now < expires; }
    // Whoever used it may do so again for some minutes: the reply may have got lost.
    bool Opens(std::string_view password, std::string_view uuid, int64_t now) const;
    void Take(std::string_view uuid, int64_t now);
};

// An account, and the possessions that all features share. What only one feature knows is a part:
//
//     struct Missions {
//         static constexpr auto key = "missions";  // its name in the store: for ever
//         std::map<int64_t, int32_t> counts;
//         RECORD(Missions, counts)
//     };
//     ++player.Part<Missions>().counts[id];
struct Player {
    static constexpr int32_t secondsPerStamina = 180;
    static constexpr int32_t secondsPerWeekdayStamina = 1800;
    static constexpr int32_t weekdayStaminaLimit = 5;

    std::string code;      // by which other players find this one
    std::string identity;  // digest of the uuid that opens sessions
    // Those that linked devices were given. The first one that logs in is the identity from then on; until
    // then nothing has changed, since the reply that brings it may get lost.
    std::vector<std::string> promised;
    std::string nickname, comment;
    int64_t registeredAt = 0, accessedAt = 0;
    int32_t tutorial = 0;  // the last step that was reached
    int32_t terms = 0;     // the version that was agreed to
    std::string tables;    // the version that his game last compared its own with
    std::string pushToken;
    Pass transfer, link;
    std::vector<Pass> earlierTransfers;  // not used yet; they count until the newest has arrived
    std::string linkId;
    bool isRestored = false;  // comes from the last good copy, and has not logged in since
    bool isMoving = false;    // to a device that has not logged in yet: it may have missed the reply

    int64_t exp = 0;
    Stamina stamina, weekdayStamina;
    int32_t extraStamina = 0, extraCapacity = 0;  // learnt or bought, on top of what the level gives
    int32_t titleItem = 0;

    // These come and go by Give and Pay (server/Items.h).
    int64_t money = 0, billingPoint = 0, friendPoint = 0, braveCoin = 0, exchangePoint = 0;
    int64_t paidPoint = 0;                                     // so many of the billing points were bought
    std::map<ItemCategory, std::map<int64_t, int32_t>> items;  // how many, by master id
    engine::OrderedMap<int64_t, N7::Data::CardData> cards;     // by their own ids
    engine::OrderedMap<int64_t, N7::Data::AccessoryData> accessories;
    // Those that our tables lack: they wait here until a version that knows them is back.
    engine::OrderedMap<int64_t, N7::Data::CardData> unknownCards;
    engine::OrderedMap<int64_t, N7::Data::AccessoryData> unknownAccessories;

    RECORD(Player, code, identity, promised, nickname, comment, registeredAt, accessedAt, tutorial, terms,
           tables, pushToken, transfer, link, earlierTransfers, linkId, isRestored, isMoving, exp, stamina,
           weekdayStamina, extraStamina, extraCapacity, titleItem, money, billingPoint, friendPoint,
           braveCoin, exchangePoint, paidPoint, items, cards, accessories, unknownCards, unknownAccessories)

    // As it was left; the first time, a new one.
    template <class T>
    T& Part() {
        return parts.Get<T>();
    }
    template <class T>
    const T& Part() const {
        return parts.Get<T>();
    }

    bool IsOpenedBy(const std::string& digest) const {
        return identity == digest || std::ranges::count(promised, digest) > 0;
    }
    // From now on this identity alone opens the account.
    void MoveTo(const std::string& digest);
    // After a clock that ran ahead was put right, what lies in the future counts as now.
    void SettleClock(int64_t now);
    // Keeps apart what the tables lack, and takes back what they have again.
    void SortPossessions();

    // The row of the level that the experience has reached.
    N7::Data::MasterUserLevelData Level() const;
    int32_t MaxStamina() const { return Level().max_stamina + extraStamina; }
    int32_t StaminaAt(int64_t now) const { return stamina.Points(MaxStamina(), secondsPerStamina, now); }
    int64_t StaminaFullAt() const { return stamina.FullAt(MaxStamina(), secondsPerStamina); }
    // How many enhancement items fit, of all kinds together.
    int32_t Capacity() const { return Level().enhancement_item_capacity + extraCapacity; }

    mutable Parts parts;
};

}  // namespace server
