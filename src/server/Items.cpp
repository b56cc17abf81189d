/*
 * Moves possessions, stamina and experience in and out of the call's player. Give feeds its items
 * to one Giving, which opens packages and bundles, keeps what RoomFor allows and sends the rest to
 * the present box; a duplicate card may feed accessories back through Add. Pay runs Require first,
 * then books the price as a negative change. The public functions bring items to their plain form
 * themselves, since the helpers compare plain categories. Stamina is reckoned from the clock, so a
 * change to it first settles what has refilled.
 */
#include "server/Items.h"

#include <algorithm>

#include "app/time/TimeUtil.h"
#include "data/master/AdventureTables.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Table.h"
#include "server/cards/Charms.h"
#include "server/presents/Presents.h"

using namespace N7::Data;
using N7::Utils::TimeUtil;

namespace server {
namespace {

constexpr int64_t MostHeld = 999'999'999;  // of anything: the game reads 32 bits
// Caps what GiveStamina can reach; refilling by time stops earlier, at the player's own maximum.
constexpr int64_t MostStamina = 9999;

struct Package {
    int64_t id = 0;
    std::vector<Item> items;
    RECORD(Package, id, items)
};
const Table<Package> packages{"items/packages"};

bool IsPaidPoint(const Item& item) {
    return item.category == ItemCategory::ConsumptionResourceItem && item.id == PaidPointResource;
}

// Null for what is no coin or point.
int64_t Player::*PurseOf(const Item& item) {
    // Expects a plain item: coins that are still named as a resource would find no purse.
    switch (item.category) {
        case ItemCategory::GameCoinPoint:
            return &Player::money;
        case ItemCategory::BillingPoint:
            return &Player::billingPoint;
        case ItemCategory::FriendPoint:
            return &Player::friendPoint;
        case ItemCategory::BraveCoin:
            return &Player::braveCoin;
        case ItemCategory::ExchangePoint:
            return &Player::exchangePoint;
        default:
            return IsPaidPoint(item) ? &Player::paidPoint : nullptr;
    }
}

bool IsHeldOnce(ItemCategory category) {
    using enum ItemCategory;
    constexpr std::array once{RecordTitle,       AdventureBook,          BraveSystem,
                              CardBackground,    MainScenario,           MainScenarioQuest,
                              CharacterScenario, CharacterExtraScenario, SubScenario};
    return std::ranges::find(once, category) != once.end();
}

// The ids by which a player holds cards and accessories; 0 when he has none such.
int64_t CardOfLine(const Player& player, int64_t masterId) {
    // The last digit of a master id does not count: 100010 and 100011 both give 10001 and are one
    // line.
    for (const auto& [id, card] : player.cards)
        if (card.master_id / 10 == masterId / 10)
            return id;
    return 0;
}

int64_t AccessoryOfKind(const Player& player, int64_t masterId) {
    for (const auto& [id, accessory] : player.accessories)
        if (accessory.master_id == masterId)
            return id;
    return 0;
}

// Looks at the unknown ones, too. SortPossessions joins both maps by id, and one of two things
// with the same id would be lost there.
template <class Owned>
int64_t NextId(const Owned& known, const Owned& unknown) {
    int64_t highest = 0;
    for (const Owned* owned : {&known, &unknown})
        for (const auto& [id, thing] : *owned)
            highest = std::max(highest, id);
    return highest + 1;
}

int64_t SumOf(const Player& player, ItemCategory category) {
    int64_t sum = 0;
    if (const auto kinds = player.items.find(category); kinds != player.items.end())
        for (const auto& [id, quantity] : kinds->second)
            sum += quantity;
    return sum;
}

// Adds to a purse or a count, or takes from it.
void Book(Player& player, const Item& item, int64_t change) {
    const auto purse = PurseOf(item);
    if (!purse) {
        // Creates the count at 0 when the player has never had the item.
        player.items[item.category][item.id] += static_cast<int32_t>(change);
        return;
    }
    player.*purse += change;
    // Bought points are counted twice, in paidPoint and within billingPoint, which is the total.
    // Both must move together.
    if (IsPaidPoint(item))
        player.billingPoint += change;
    // Keeps the bought points within the total, which is how free ones go first. Of 100 points
    // with 30 bought, paying 50 leaves 50 and 30; paying 80 leaves 20, so the bought ones fall to
    // 20 as well.
    player.paidPoint = std::min(player.paidPoint, player.billingPoint);
}

// One Give, with all that follows from it.
class Giving {
public:
    explicit Giving(Call& call) : call(call), player(*call.player) {}

    // Packages, bundles and the rewards of duplicate cards come back here, so what they hold
    // passes the same checks as what was given directly.
    void Add(const Item& any) {
        const Item item = any.Plain();
        if (item.category == ItemCategory::None || item.quantity == 0)
            return;
        // A logic_error and no Refusal: the player did nothing wrong, the caller named something
        // that cannot be given.
        if (item.quantity < 0 || !item.Name())
            throw std::logic_error("nobody can be given " + engine::WriteText(item));
        if (item.category == ItemCategory::PackageItem)
            OpenPackage(item);
        else if (item.category == ItemCategory::BundleAdventureBook)
            OpenBundle(*MasterDataStore::GetBundleAdventureData(item.id));
        else
            KeepWhatFits(item);
    }

    Given given;

private:
    void OpenPackage(const Item& package) {
        // Two packages that hold 5 of an item give 10 of it in one step.
        for (const Item& item : packages.At(package.id).items)
            Add({item.category, item.id, item.quantity * package.quantity});
    }

    void OpenBundle(const MasterBundleAdventureData& bundle) {
        // Slots with 0 are empty. Books that the tables lack are passed over here, because Add
        // would throw for them and spoil the whole gift.
        for (const int64_t book :
             {bundle.adventure_book_1_id, bundle.adventure_book_2_id, bundle.adventure_book_3_id,
              bundle.adventure_book_4_id, bundle.adventure_book_5_id, bundle.adventure_book_6_id,
              bundle.adventure_book_7_id})
            if (book > 0 && !MasterDataStore::Lacks(ItemCategory::AdventureBook, book))
                Add({ItemCategory::AdventureBook, book});
    }

    void KeepWhatFits(const Item& item) {
        // The quantity is ignored here, and a repeated one vanishes: it is neither kept nor sent
        // as a present, and given does not mention it.
        if (IsHeldOnce(item.category)) {
            if (Held(player, item) == 0)
                Keep({item.category, item.id});
            return;
        }
        // With room for 30, a gift of 50 keeps 30 and sends 20 to the present box.
        const int64_t fitting = std::min(item.quantity, RoomFor(player, item));
        if (fitting > 0)
            Keep({item.category, item.id, fitting});
        if (fitting == item.quantity)
            return;
        const Item rest{item.category, item.id, item.quantity - fitting};
        constexpr auto why = Presents::LackedRoom;
        rest.category == ItemCategory::EnhancementItem ? SendPortions(rest, why) : Send(rest, why);
        given.lackedRoom = true;
    }

    // Noodles wait in portions that a nearly full box can take. The next ones fill up what has begun.
    void SendPortions(const Item& noodles, const std::string& title) {
        constexpr int32_t Portion = Presents::NoodlePortion;
        // Reported as one item, however many portions it is split into.
        given.presents.push_back(noodles);
        int64_t left = noodles.quantity;
        // Portions with another title stay as they are. If a portion were 100, with 70 waiting and
        // 150 arriving, 30 would fill up the waiting one, and the other 120 would make new
        // presents of 100 and 20.
        for (Present& waiting : player.Part<Presents>().waiting)
            if (waiting.item_category_id == noodles.category && waiting.item_id == noodles.id &&
                waiting.title == title && waiting.quantity < Portion) {
                const auto added = static_cast<int32_t>(std::min<int64_t>(left, Portion - waiting.quantity));
                waiting.quantity += added;
                left -= added;
            }
        for (; left > 0; left -= Portion)
            SendPresent(call, {noodles.category, noodles.id, std::min<int64_t>(left, Portion)}, title);
    }

    void Send(const Item& item, const std::string& title) {
        SendPresent(call, item, title);
        given.presents.push_back(item);
    }

    // The quantity must fit already; KeepWhatFits sees to that. Cards are taken one by one, since
    // the first may be new and the next ones then combine with it.
    void Keep(const Item& item) {
        given.kept.push_back(item);
        if (item.category == ItemCategory::Card)
            for (int64_t i = 0; i < item.quantity; ++i)
                KeepCard(item.id);
        else if (item.category == ItemCategory::Accessory)
            KeepAccessories(item.id, static_cast<int32_t>(item.quantity));
        else if (item.category == ItemCategory::InstantStaminaItem)
            GiveStamina(call, MasterDataStore::GetInstantStaminaItemData(item.id)->stamina * item.quantity);
        else
            Book(player, item, item.quantity);
        // Comes last, so that listeners find the item already among the player's possessions.
        OnGiven::Run(call, item);
    }

    void KeepCard(int64_t masterId) {
        if (const int64_t id = CardOfLine(player, masterId))
            return Combine(player.cards[id]);
        // The id is the player's own number for the card, not the master id.
        const CardData card(NextId(player.cards, player.unknownCards), masterId, -1);
        player.cards[card.id] = card;
        given.cards.push_back({card, card, true});
        Did(call, Deed::CollectCard, 1, masterId);
    }

    void Combine(CardData& card) {
        // A copy, as the card changes in place while the steps below and the arrival need its
        // earlier state.
        const CardData before = card;
        ++card.potential;
        card.UpdateParams();
        given.cards.push_back({before, card});

        // The duplicate earns what the evolutions so far have brought.
        const auto master = before.MasterData();
        // A card at evolution level 3 has evolved twice and earns the rewards of steps 0 and 1;
        // one at level 1 earns nothing.
        for (int step = 0; step < before.evolution_level - 1; ++step)
            if (const int64_t accessory = master->GetEvolutionRewardAccessoryId(step);
                accessory > 0 && !MasterDataStore::Lacks(ItemCategory::Accessory, accessory))
                Add({ItemCategory::Accessory, accessory});
        // A card background comes by itself: screens look at the potential.
        const bool givesCharm = master->potential_gift_id > 0 && master->extra_image_potential < 0;
        // Compared for equality, so that duplicates beyond the border don't send the gift again.
        // It goes to the present box even when there would be room, and lackedRoom stays as it is.
        if (givesCharm && before.potential + 1 == master->potential_gift_border) {
            const auto gift = MasterDataStore::GetGiftData(master->potential_gift_id);
            Send({ItemCategory::Accessory, gift->content_id, gift->quantity}, OrEmpty(gift->title));
        }
    }

    void KeepAccessories(int64_t masterId, int32_t copies) {
        if (const int64_t id = AccessoryOfKind(player, masterId)) {
            // The deed is reported for a new kind only, not for further copies.
            player.accessories[id].quantity += copies;
            return;
        }
        AccessoryData accessory(NextId(player.accessories, player.unknownAccessories), masterId);
        // The quantity counts spare copies, without the first. Three copies of a new kind give 2,
        // while three more of a known one add 3.
        accessory.quantity = copies - 1;
        FollowTables(accessory);
        player.accessories[accessory.id] = accessory;
        Did(call, Deed::CollectAccessory, 1, masterId);
    }

    Call& call;
    Player& player;
};

Refusal TooLittle(const std::string& name) {
    return {400, "A0120", name + "が足りません。"};
}

// Whoever plays while the server gets other tables sees the prices of the old ones.
void RequireOurTables(const Player& player, const Game& game) {
    // A player without a noted version passes.
    if (!player.tables.empty() && player.tables != game.tables)
        throw Refusal(409, "A1321", "データが更新されました。\nゲームを再起動します。");
}

// A point that only the device shows yet is spent as it comes.
void Spend(Stamina& stamina, int32_t points, int32_t limit, int32_t secondsPerPoint, int64_t now) {
    // Must be asked before Add changes the stamina. If a point took 180 seconds and the tolerance
    // were 30, then 9 points since 0 would still be 9 at 170. A price of 10 is then booked as at
    // 200: 10 points are there, none remain, and since becomes 180, slightly ahead of the clock.
    const bool isThere = stamina.Points(limit, secondsPerPoint, now) >= points;
    stamina.Add(-points, limit, secondsPerPoint, isThere ? now : now + TimeUtil::ClockTolerance);
}

}  // namespace

Given Give(Call& call, const Item& item) {
    return Give(call, std::vector{item});
}

Given Give(Call& call, const std::vector<Item>& items) {
    Giving giving(call);
    // One Giving takes all the items, so that the result tells of them together.
    for (const Item& item : items)
        giving.Add(item);
    // A member is not moved by a plain return; without std::move it would be copied.
    return std::move(giving.given);
}

void Require(const Call& call, const Item& price, PriceKind kind) {
    const Item item = price.Plain();
    // What costs nothing is never refused, even when the tables have changed.
    if (item.category == ItemCategory::None || item.quantity == 0)
        return;
    // Comes before the amount is compared, since a price from other tables would make that answer
    // misleading.
    if (kind == PriceKind::OfTables)
        RequireOurTables(*call.player, call.game);
    if (item.quantity < 0 || item.category == ItemCategory::Card)
        throw engine::DataError("no price");
    if (Held(*call.player, item) < item.quantity)
        throw TooLittle(item.Name().value_or("アイテム"));
}

void Pay(Call& call, const Item& price, PriceKind kind) {
    Require(call, price, kind);
    const Item item = price.Plain();
    Player& player = *call.player;
    if (item.category == ItemCategory::None || item.quantity == 0)
        return;
    // Require has found enough spare copies, so the accessory exists here. Without that, id 0
    // would create an entry.
    if (item.category == ItemCategory::Accessory)
        player.accessories[AccessoryOfKind(player, item.id)].quantity -= static_cast<int32_t>(item.quantity);
    else
        Book(player, item, -item.quantity);
}

void Pay(Call& call, const std::vector<Item>& prices) {
    // Prices are checked one after the other, against what the earlier ones left. With 500 coins,
    // two prices of 300 are refused at the second, when the first is already taken from the player
    // in memory.
    for (const Item& price : prices)
        Pay(call, price);
}

int64_t Held(const Player& player, const Item& any) {
    const Item item = any.Plain();
    if (const auto purse = PurseOf(item))
        return player.*purse;
    // 1 or 0, for any card of the same line.
    if (item.category == ItemCategory::Card)
        return CardOfLine(player, item.id) != 0;
    if (item.category == ItemCategory::Accessory) {
        const int64_t id = AccessoryOfKind(player, item.id);
        // Spare copies only: a player with a single copy holds 0.
        return id ? player.accessories.at(id).quantity : 0;
    }
    const auto kinds = player.items.find(item.category);
    return kinds != player.items.end() && kinds->second.contains(item.id) ? kinds->second.at(item.id) : 0;
}

int64_t RoomFor(const Player& player, const Item& any) {
    const Item item = any.Plain();
    // Bought points also raise the total, so the total decides how many more fit.
    int64_t room = MostHeld - (IsPaidPoint(item) ? player.billingPoint : Held(player, item));
    // All kinds of this category share one capacity, so their sum counts, not the one kind's
    // number.
    if (item.category == ItemCategory::EnhancementItem)
        room = player.Capacity() - SumOf(player, item.category);
    else if (item.category == ItemCategory::EvolutionItem)
        if (const int32_t limit = MasterDataStore::GetEvolutionItemData(item.id)->quantity_limit)
            room = limit - Held(player, item);
    // Whoever holds more than a limit has no room, rather than a negative one that would disturb
    // the split in KeepWhatFits.
    return std::max<int64_t>(room, 0);
}

int32_t StaminaInSight(const Call& call) {
    return call.player->StaminaAt(call.now + TimeUtil::ClockTolerance);
}

int32_t WeekdayStaminaInSight(const Call& call) {
    return call.player->weekdayStamina.Points(Player::weekdayStaminaLimit, Player::secondsPerWeekdayStamina,
                                              call.now + TimeUtil::ClockTolerance);
}

void PayStamina(Call& call, int32_t points) {
    Player& player = *call.player;
    RequireOurTables(player, call.game);
    // Reckons with the same tolerance as Spend, so that whatever passes here can also be booked
    // there.
    if (points < 0 || StaminaInSight(call) < points)
        throw TooLittle("スタミナ");
    Spend(player.stamina, points, player.MaxStamina(), Player::secondsPerStamina, call.now);
    Did(call, Deed::SpendStamina, points);
}

void PayWeekdayStamina(Call& call, int32_t points) {
    RequireOurTables(*call.player, call.game);
    if (points < 0 || WeekdayStaminaInSight(call) < points)
        throw TooLittle("曜日スタミナ");
    Spend(call.player->weekdayStamina, points, Player::weekdayStaminaLimit, Player::secondsPerWeekdayStamina,
          call.now);
}

void GiveStamina(Call& call, int64_t points) {
    Player& player = *call.player;
    // At 9990, a gift of 50 adds 9. Whoever is already at the cap, or a negative gift, gets 0, but
    // Add still settles the refill.
    const int64_t added = std::max<int64_t>(std::min(points, MostStamina - player.StaminaAt(call.now)), 0);
    player.stamina.Add(static_cast<int32_t>(added), player.MaxStamina(), Player::secondsPerStamina, call.now);
}

void GiveExperience(Call& call, int64_t exp) {
    Player& player = *call.player;
    // Must come before exp changes. A player who has been full for hours gets since set to now;
    // otherwise those hours would count as refill towards the higher maximum.
    GiveStamina(call, 0);  // what has refilled so far did so under the old maximum
    const int32_t before = player.Level().level;
    // Clamped before it is added as well, so that the sum cannot overflow and experience never
    // falls.
    player.exp = std::min(player.exp + std::clamp<int64_t>(exp, 0, MostHeld), MostHeld);
    const int32_t after = player.Level().level;
    // From level 10 to 12, the stamina of 11 and of 12 is added. Level() walks up row by row, so
    // the rows in between exist.
    for (int32_t level = before + 1; level <= after; ++level)
        GiveStamina(call, MasterDataStore::GetUserLevel(level)->max_stamina + player.extraStamina);
    // Did passes over a count of 0, so a gain without a new level reports nothing.
    Did(call, Deed::GainLevel, after - before);
}

}  // namespace server
