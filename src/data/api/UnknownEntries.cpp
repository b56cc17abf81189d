/*
 * Takes out of a reply the entries whose record names something the master tables lack.
 * WithoutUnknown first walks the reply as it was read, through HoldsUnknown, which only answers
 * yes or no. When that finds something, the JSON text is parsed and KnownPart builds a reduced
 * copy, going down the read value and the JSON in step. Both walks use the same rules, found by
 * the class of a record, and the same helpers Inside and IsRead, so a change to how one goes down
 * must be made in the other too.
 */
#include "data/api/UnknownEntries.h"

#include <unordered_map>

#include "app/text/Format.h"
#include "data/api/Album.h"
#include "data/api/BraveSystem.h"
#include "data/api/ClubWorking.h"
#include "data/api/Exchange.h"
#include "data/api/Friends.h"
#include "data/api/Gacha.h"
#include "data/api/Home.h"
#include "data/api/Presents.h"
#include "data/api/Quests.h"
#include "data/api/Shop.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DeckData.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace N7::Entities {
namespace {

using namespace Data;
using engine::Json;
using engine::Kind;
using engine::Type;

// The test casts its pointer without a check, so it must be given a record of exactly the class
// that the rule is filed under.
struct Rule {
    bool (*isUnknown)(const void* record);
    // When set, an unknown entry is replaced by a nearly empty one instead of being dropped, so
    // that the entries after it keep their positions.
    bool staysEmpty = false;  // a place that others count by
};
using Rules = std::unordered_map<const engine::Class*, Rule>;

// An empty place names 0.
bool Lacks(ItemCategory kind, int64_t id) {
    return id != 0 && MasterDataStore::Lacks(kind, id);
}

// Files a test under the class of its record. As `test` is a template argument, the lambda
// captures nothing and can become the plain function pointer that Rule holds.
template <class Record, auto test>
Rules::value_type When() {
    return {&engine::ClassOf<Record>(),
            {[](const void* record) { return test(*static_cast<const Record*>(record)); }}};
}
// For records whose master_id always points into the same table; the others need When with a test
// of their own.
template <class Record, ItemCategory kind>
Rules::value_type Named() {
    return When<Record, [](const Record& record) { return Lacks(kind, record.master_id); }>();
}

// No card at all counts as known, so a player who lends none stays in the list.
bool IsEmptyOrKnown(const engine::Shared<CardDataWithSupport>& card) {
    return !card || !Lacks(ItemCategory::Card, card->master_id);
}

const Rules& AllRules() {
    using enum ItemCategory;
    static const Rules rules = [] {
        Rules made{
            // The player's
            Named<CardData, Card>(),
            Named<AccessoryData, Accessory>(),
            Named<EnhancementItemData, EnhancementItem>(),
            Named<EvolutionItemData, EvolutionItem>(),
            Named<StaminaItemData, StaminaItem>(),
            Named<EventItemData, EventItem>(),
            Named<AutoClearTicketData, AutoClearTicket>(),
            Named<ClubWorkingOrderData, ClubWoirkingOrder>(),
            Named<RecordTitleData, RecordTitle>(),
            Named<BraveSystemComponentData, BraveSystem>(),
            Named<BookData, AdventureBook>(),
            Named<BuffEntity::BuffData, BuffItem>(),
            When<ClubWorkingSlotData,
                 [](const ClubWorkingSlotData& slot) {
                     // A slot without an order is kept; the optional is tested before it is read.
                     return slot.club_order_master_id && Lacks(ClubWoirkingOrder, *slot.club_order_master_id);
                 }>(),
            When<Present::PresentData,
                 [](const Present::PresentData& present) {
                     return Lacks(present.item_category_id, present.item_id);
                 }>(),
            // On offer
            When<ShopEntity::ShopItem,
                 [](const ShopEntity::ShopItem& product) {
                     return Lacks(product.item_category_id, product.item_master_id);
                 }>(),
            When<BillingPointShopEntity::BillingPointShopItem,
                 [](const BillingPointShopEntity::BillingPointShopItem& package) {
                     return Lacks(PackageItem, package.item_master_id);
                 }>(),
            When<ExchangeBooth::ExchangeProductData,
                 [](const ExchangeBooth::ExchangeProductData& product) {
                     return Lacks(product.item_category, product.master_id);
                 }>(),
            Named<ExchangeBooth::BonusCardData, Card>(),
            When<Gacha::GachaProductData,
                 [](const Gacha::GachaProductData& draw) {
                     // A draw names no table row. It is unknown when the enumeration has no name
                     // for the number of its kind.
                     return NamesOf(draw.kind).Name(int64_t(draw.kind)).empty();
                 }>(),
            When<Gacha::SelectGachaCardsEntity::card,
                 [](const Gacha::SelectGachaCardsEntity::card& card) {
                     return Lacks(Card, card.content_id);
                 }>(),
            When<Gacha::SelectGachaCardsEntity::selected_card,
                 [](const Gacha::SelectGachaCardsEntity::selected_card& card) {
                     return Lacks(Card, card.content_id);
                 }>(),
            Named<Gacha::GachaTicketData, GachaTicket>(),
            // Won and drawn
            When<Gacha::AnimationItemData,
                 [](const Gacha::AnimationItemData& drawn) {
                     return Lacks(static_cast<ItemCategory>(drawn.item_category_id), drawn.master_id);
                 }>(),
            Named<BattleResultCard, Card>(),
            Named<BattleResultSupport, Card>(),
            // Other players, who lend a card
            When<FriendPropertyData,
                 [](const FriendPropertyData& other) { return !IsEmptyOrKnown(other.leader_card); }>(),
            When<BattleResultSuppoter,
                 [](const BattleResultSuppoter& other) { return !IsEmptyOrKnown(other.leader_card); }>(),
        };
        // Added apart from the list above because this is the one rule that needs staysEmpty,
        // which When leaves false.
        auto place = Named<CardDataWithSupport, Card>();
        place.second.staysEmpty = true;
        made.insert(place);
        return made;
    }();
    return rules;
}

// Gives the rule that the record breaks, or null when the value is no record, has no rule or
// passes its test.
const Rule* RuleAgainst(const Type& type, const void* value) {
    if (type.kind != Kind::Record)
        return nullptr;
    const auto rule = AllRules().find(&type.record());
    return rule != AllRules().end() && rule->second.isUnknown(value) ? &rule->second : nullptr;
}

// Members with one of these flags are passed over by both walks, and their JSON stays as it came.
bool IsRead(const engine::Member& member) {
    using engine::Member;
    return !(member.flags & (Member::Hidden | Member::Alias | Member::Computed));
}

// The record that the entry of a list holds, directly or as an own object.
std::pair<const Type*, const void*> Inside(const Type& type, const void* entry) {
    if (type.kind != Kind::Optional)
        return {&type, entry};
    // Takes off one layer, so that the rules meet the record itself. The pointer may be null for
    // an empty optional, which both callers test for.
    return {&type.element(), type.get(entry)};
}

// Declared ahead because this and HoldsUnknownEntry call each other on the way down.
bool HoldsUnknown(const Type& type, const void* value);

bool HoldsUnknownEntry(const Type& element, const void* entry) {
    const auto [type, value] = Inside(element, entry);
    return value && (RuleAgainst(*type, value) || HoldsUnknown(*type, value));
}

// Rules are asked only for what a list, a map or an optional holds. A record that is directly a
// member of another is searched further but not tested itself, since it has no entry that could be
// left out.
bool HoldsUnknown(const Type& type, const void* value) {
    bool found = false;
    switch (type.kind) {
        case Kind::Optional:
            // The optional is handed on as its own entry; Inside then unwraps it.
            return HoldsUnknownEntry(type, value);
        case Kind::Record:
            return std::ranges::any_of(type.record().members, [&](const engine::Member& member) {
                return IsRead(member) && HoldsUnknown(member.type(), member.In(value));
            });
        case Kind::List:
            for (size_t i = 0; i < type.count(value) && !found; ++i)
                found = HoldsUnknownEntry(type.element(), type.at(const_cast<void*>(value), i));
            return found;
        case Kind::Map:
            // The walk over a map cannot be broken off, so once something is found the remaining
            // entries are merely skipped.
            type.each(value, [&](const std::string&, const void* entry) {
                found = found || HoldsUnknownEntry(type.element(), entry);
            });
            return found;
        default:
            return false;
    }
}

Json KnownPart(const Type& type, const void* value, const Json& json);

// Nothing for an entry that is to be left out.
std::optional<Json> KnownEntry(const Type& element, const void* entry, const Json& json) {
    const auto [type, value] = Inside(element, entry);
    // An empty entry breaks no rule and keeps its JSON, so it still takes up its place in a list.
    if (!value)
        return json;
    // The record's own rule comes before its members. A FriendPropertyData with an unknown
    // leader_card is therefore dropped whole, and the blank place made for cards is not used
    // there.
    const Rule* rule = RuleAgainst(*type, value);
    if (!rule)
        return KnownPart(*type, value, json);
    engine::LogWarning(Format("A {0} is left out: the tables lack what it names", type->record().name));
    // Only the id and the leader flag survive. Without master_id the place no longer names a card.
    if (rule->staysEmpty)
        return Json::Object({{"id", json["id"]}, {"is_leader", json["is_leader"].Bool()}});
    return {};
}

// The read value decides what stays, while the JSON supplies the content; the two must describe
// the same reply.
Json KnownPart(const Type& type, const void* value, const Json& json) {
    Json known;
    switch (type.kind) {
        case Kind::Optional:
            // An unknown record in an optional member gives way to a default Json while its key
            // remains. Only lists and maps lose the entry altogether.
            return KnownEntry(type, value, json).value_or(Json());
        case Kind::Record:
            // Starts from a full copy, so fields that no member reads pass through unchanged. The
            // test with Has keeps members that the reply did not send from being added.
            known = json;
            for (const engine::Member& member : type.record().members)
                if (IsRead(member) && json.Has(member.name))
                    known[member.name] = KnownPart(member.type(), member.In(value), json[member.name]);
            return known;
        case Kind::List:
            known = Json::List();
            // The index counts in the read list and in the JSON list alike, so both must have the
            // same entries in the same order. From [A, X, B] with X unknown, json[0] and json[2]
            // are appended and the result is [A, B].
            for (size_t i = 0; i < type.count(value); ++i)
                if (auto entry = KnownEntry(type.element(), type.at(const_cast<void*>(value), i), json[i]))
                    known.Append(std::move(*entry));
            return known;
        case Kind::Map:
            known = Json::Map();
            type.each(value, [&](const std::string& key, const void* entry) {
                if (auto part = KnownEntry(type.element(), entry, json[key]))
                    known[key] = std::move(*part);
            });
            return known;
        default:
            return json;
    }
}

}  // namespace

std::optional<std::string> WithoutUnknown(const Type& type, const void* reply, std::string_view json) {
    // A reply with nothing unknown ends here, without its text being parsed a second time.
    if (!HoldsUnknown(type, reply))
        return {};
    return engine::ToJson(KnownPart(type, reply, engine::FromJson<Json>(json)));
}

}  // namespace N7::Entities
