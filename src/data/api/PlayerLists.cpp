/*
 * Brings the player's lists from the server into DataStore, through a table whose entries tell
 * whether a list is known, how to read it and which entity it comes from. Have reads the lists
 * that are not known yet, and Renew reads those asked for in any case. TryToRenew, RenewKnown and
 * RenewReadSince take the reading that stores nothing when no reply comes. The table is indexed by
 * PlayerList, so a new list needs its entry at the same position as in that enum.
 */
#include "data/api/PlayerLists.h"

#include <algorithm>
#include <array>

#include "data/api/Ask.h"
#include "data/api/CallOrder.h"
#include "data/api/Cards.h"
#include "data/api/ClubWorking.h"
#include "data/api/Decks.h"
#include "data/api/Items.h"
#include "data/api/ScreenServices.h"

namespace N7::Data {

using namespace Entities;

namespace {

// How one list comes from the server into the cache.
struct Source {
    bool (*isKnown)();
    engine::Routine (*read)();
    engine::Routine (*tryToRead)();
    const Entities::detail::EntityClass& (*entity)();
};

// keep is a template argument and not a parameter, so that each instance is a plain function whose
// address fits into a Source.
template <class Entity, auto keep>
engine::Routine Read() {
    keep(co_await Ask<Entity>().Quietly());
}
template <class Entity, auto keep>
engine::Routine TryToRead() {
    // Without a reply keep is not called, and the cached list stays as it was.
    if (const auto reply = co_await Ask<Entity>().Quietly().Try())
        keep(*reply);
}
// Known means that the getter gives a pointer that is not null; whether the list has entries is
// not looked at.
template <class Entity, auto keep, auto known>
constexpr Source From{[] { return known() != nullptr; }, &Read<Entity, keep>, &TryToRead<Entity, keep>,
                      &Entity::Class};

// Two tables, of which neither tells enough alone.
constexpr Source eventBonuses{
    [] { return DataStore::EventBonusCardData() != nullptr; },
    []() -> engine::Routine {
        // Stored in one update after both replies are there, so the cache never gets one table
        // without the other.
        const auto byCard = co_await Ask<EventBonusCardsEntity>().Quietly();
        const auto byCharacter = co_await Ask<EventBonusCharacterCardsEntity>().Quietly();
        DataStore::UpdateEventBonuses(&byCard, &byCharacter);
    },
    []() -> engine::Routine {
        const auto byCard = co_await Ask<EventBonusCardsEntity>().Quietly().Try();
        const auto byCharacter = co_await Ask<EventBonusCharacterCardsEntity>().Quietly().Try();
        // If just one of the two came, it is dropped and the old tables stay.
        if (byCard && byCharacter)
            DataStore::UpdateEventBonuses(&*byCard, &*byCharacter);
    },
    &EventBonusCardsEntity::Class};

using Store = DataStore;
// In the order of PlayerList.
constexpr std::array sources{
    From<CardsEntity, Store::UpdateMarkedCardData, Store::CardData>,
    eventBonuses,
    From<AccessoryListEntity, Store::UpdateAccessoryData, Store::AccessoryData>,
    From<EnhancementItemsEntity, Store::UpdateEnhancementItems, Store::EnhancementItemData>,
    From<EvolutionItemsEntity, Store::UpdateEvolutionItems, Store::EvolutionItemData>,
    From<StaminaItemsEntity, Store::UpdateStaminaItemData, Store::StaminaItemData>,
    From<AutoClearTicketEntity, Store::UpdateAutoClearTicketData, Store::AutoClearTicketData>,
    From<ClubWorking::ClubWorkingOrderEntity, Store::UpdateClubWorkingOrderData, Store::ClubWorkingOrderData>,
    From<Deck::DeckEntity, Store::UpdateDeckData, Store::DeckData>,
    From<Deck::CharacterFamiliarityEntity, Store::UpdateFamiliarData, Store::Familiarity>,
};

// The index is not checked: it must be one of the table's ten positions, 0 to 9.
const Source& SourceOf(PlayerList list) {
    return sources[static_cast<size_t>(list)];
}

// The tables follow the cards that need them. A tutee's cards need none.
std::vector<PlayerList> WithMarks(std::vector<PlayerList> lists) {
    using enum PlayerList;
    // Cards alone becomes Cards, EventBonuses. Nothing is added when the bonuses are asked for
    // already or known, so renewing the cards does not read known bonuses again. The insertion
    // invalidates the iterator, which is not used after it.
    const auto cards = std::ranges::find(lists, Cards);
    if (cards != lists.end() && !std::ranges::count(lists, EventBonuses) && !IsKnown(EventBonuses) &&
        !Utils::ScreenServices::Current().IsTutee())
        lists.insert(cards + 1, EventBonuses);
    return lists;
}

}  // namespace

bool IsKnown(PlayerList list) {
    return SourceOf(list).isKnown();
}

engine::Routine detail::Have(std::vector<PlayerList> lists) {
    // Each list is tested at its turn and not up front, as it may have become known while an
    // earlier one was awaited.
    for (const PlayerList list : WithMarks(std::move(lists)))
        if (!IsKnown(list))
            co_await SourceOf(list).read();
}

engine::Routine detail::Renew(std::vector<PlayerList> lists) {
    // One after the other, so the bonuses are read after the cards.
    for (const PlayerList list : WithMarks(std::move(lists)))
        co_await SourceOf(list).read();
}

engine::Routine detail::TryToRenew(std::vector<PlayerList> lists) {
    // A list that gets no reply does not keep the later ones from being read.
    for (const PlayerList list : WithMarks(std::move(lists)))
        co_await SourceOf(list).tryToRead();
}

void RenewReadSince(int64_t place) {
    // Nobody awaits these reads, hence tryToRead. The bonuses are judged by the path of
    // EventBonusCardsEntity alone, though both tables are then read.
    for (const Source& source : sources)
        // In this order: before the first login there are no tables yet to ask a tutee's cards from.
        if (CallOrder::WasReadSince(place, std::string(Entities::detail::PathOf(source.entity()))) &&
            source.isKnown())
            RunOn(source.tryToRead());
}

void detail::RenewKnown(std::span<const PlayerList> lists) {
    // Without WithMarks, so Cards brings no EventBonuses along here. Lists not known yet are left
    // for Have to read.
    for (const PlayerList list : lists)
        if (IsKnown(list))
            RunOn(SourceOf(list).tryToRead());
}

}  // namespace N7::Data
