/*
 * Holds what the player owns in one shared store, filled from server replies and read by id.
 * Update methods turn a reply into a keyed list, and the setters swap it in and, for the lists
 * that listeners follow, announce the change. A null list means that nothing is loaded, an empty
 * one that the player has nothing. During the tutorial some getters hand out the tutorial's lists
 * instead. Event rates are kept apart from the cards, so that a new card list can be marked again.
 * Battle results wait in a stack until UpdateWithBattleResult applies them, and Purge drops them
 * unapplied.
 */
#include "data/player/DataStore.h"

#include <numeric>

#include "data/api/Cards.h"
#include "data/api/ClubWorking.h"
#include "data/api/Decks.h"
#include "data/api/Items.h"
#include "data/api/ScreenServices.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/player/DeckData.h"
#include "data/player/FamiliarData.h"
#include "data/player/QuestTransactionBattleInfo.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserManager.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"

namespace N7::Data {
namespace {

// Limits the displayed number only; the check for a full box uses the real sum.
constexpr int MostShownItems = 999;

template <class T>
DataStore::List<T> ListOf(const DataStore::Records<T>& records) {
    // The map is new but the records in it are shared with the reply. Null records are left out,
    // so code that walks a list made here can dereference its entries. An empty argument gives an
    // empty list, not a null one.
    auto list = engine::MakeShared<DataStore::Records<T>>();
    for (const auto& [id, record] : records)
        if (record)
            (*list)[id] = record;
    return list;
}

// Of two records with one id the first counts.
template <class T, class Base>
DataStore::List<T> ListBy(int64_t Base::*key, const std::vector<engine::Shared<T>>& records) {
    auto list = engine::MakeShared<DataStore::Records<T>>();
    for (const auto& record : records) {
        if (!record)
            continue;
        // The key is a member pointer of Base, which lets T inherit its id from a base struct.
        const int64_t id = (*record).*key;
        if (list->contains(id))
            engine::LogWarning("two records share the id " + std::to_string(id));
        else
            (*list)[id] = record;
    }
    return list;
}

// Screens hold on to records of items: those that are still there go on, with what the server says of them
// now, and of the others nothing is left.
template <class T>
DataStore::List<T> Renewed(const DataStore::List<T>& known, DataStore::List<T> fresh) {
    // With no earlier list there is nothing to carry over, and a list set against itself is
    // already up to date.
    if (!known || known == fresh)
        return fresh;
    for (const auto& [id, record] : *known)
        if (const auto now = fresh->find(id); now == fresh->end()) {
            // The record drops out of the store here, so a screen that holds it sees 0 from now
            // on. If the item comes back in a later reply, it gets a new record.
            record->quantity = 0;
        } else {
            *record = *now->second;
            // Puts the old object, now with the new values, into the new list. If a screen holds
            // item 7 with quantity 3 and the reply says 5, the screen's own record reads 5 and is
            // still the one in the store.
            now->second = record;
        }
    return fresh;
}

// Null stands for a missing list, a missing id and an unknown id alike, so callers can't tell
// these apart.
template <class T>
engine::Shared<T> Find(const DataStore::List<T>& list, std::optional<int64_t> id) {
    if (!list || !id)
        return {};
    const auto entry = list->find(*id);
    return entry == list->end() ? nullptr : entry->second;
}

// The tutorial's list is used only if a source for it is set and the player is in the tutorial
// now. Setters write to the player's own list, so what they store stays out of sight until then.
template <class T>
DataStore::List<T> OrTutorial(const std::function<DataStore::List<T>()>& tutorial,
                              const DataStore::List<T>& own) {
    return tutorial && Utils::ScreenServices::Current().IsTutee() ? tutorial() : own;
}

// Gives the cards of an evolution chain what they earn more in an event.
void MarkCards(const DataStore::List<CardData>& cards, const std::map<int64_t, float>& rateOfBaseCard) {
    if (!cards || rateOfBaseCard.empty())
        return;
    for (const auto& [id, card] : *cards) {
        if (card->id == 0)
            continue;
        // Rates go by the base card, so one entry reaches each evolution stage the player owns.
        // Cards without an entry keep the rate they have.
        if (const auto rate = rateOfBaseCard.find(card->MasterData()->base_card_id);
            rate != rateOfBaseCard.end())
            card->effect_rate = rate->second;
    }
}

template <class T>
void AddFirst(DataStore::Records<T>& list, int64_t key, const engine::Shared<T>& entry) {
    if (!list.contains(key))
        list[key] = entry;
}

// Serves main cards and their supports alike, as both carry user_card_id, exp and level. A card
// that the store doesn't know is passed over.
template <class Fought>
void Grow(const Fought& fought) {
    const auto card = DataStore::GetCardData(fought.user_card_id);
    if (!card)
        return;
    card->exp = fought.exp;
    card->level = fought.level;
    // The stats follow from the level, so they must be worked out after it is set.
    card->UpdateParams();
}

// Being no template, this overload is preferred for a pair of characters, which has no
// user_card_id.
void Grow(const BattleResultFamiliar& pair) {
    if (!pair.mainCharaId())
        return;
    auto known = DataStore::GetFamiliarData(pair.mainCharaId(), pair.subCharaId());
    if (!known)
        known = engine::MakeShared<FamiliarData>();
    // The assist level isn't part of the result and keeps its value in a known record. The change
    // is made in the shared record, so holders of it see it at once.
    known->familiarity = pair.familiarity;
    known->rank = pair.rank;
    DataStore::SetFamiliarData(pair.mainCharaId(), pair.subCharaId(), known);
}

// Deck, friendships and user are applied independently, and a result without a deck or a user
// still brings the rest.
void Apply(const QuestTransactionBattleInfo& result) {
    if (result.deck)
        for (const BattleResultCard& card : result.deck->cards) {
            Grow(card);
            if (card.support)
                Grow(*card.support);
        }
    for (const BattleResultFamiliar& pair : result.familiarities)
        Grow(pair);
    if (result.user) {
        UserManager::UserData& user = UserManager::IData();
        // The result carries new totals, not gains, so they are assigned and not added.
        user.GameCoinPoint = result.user->money;
        user.CurrentExp = result.user->exp;
        user.FriendPoint = result.user->friend_point;
    }
}

}  // namespace

// Made at once because StoryData dereferences it without a check.
DataStore::DataStore() : storyData(engine::MakeShared<Data::StoryData>()) {}

void DataStore::TellChange(PlayerList list) {
    Instance().changes.Send(list);
}

DataStore::List<CardData> DataStore::CardData() {
    return OrTutorial(tutorial.cards, Instance().cards);
}

// Inside the class the bare name CardData is the getter, hence Data::CardData for the type.
void DataStore::SetCardData(List<Data::CardData> cards) {
    Instance().cards = std::move(cards);
    TellChange(PlayerList::Cards);
}

engine::Shared<CardData> DataStore::GetCardData(std::optional<int64_t> id) {
    return Find(CardData(), id);
}

// The server's card carries no event marks, so those of the record it replaces are copied over
// first. The list must be loaded already. Nobody is told of the change here, and holders of the
// old record keep the old values.
void DataStore::KeepCard(const engine::Shared<Data::CardData>& card) {
    auto& known = (*CardData())[card->id];
    if (known) {
        card->exchange_point_rate = known->exchange_point_rate;
        card->effect_rate = known->effect_rate;
    }
    known = card;
}

void DataStore::UpdateCardData(const Entities::CardsEntity& entity) {
    SetCardData(ListOf(entity.cards));
}

// For a reply that brings cards and events together; the rates are rebuilt from the events given.
void DataStore::UpdateCardData(const Entities::CardsEntity& entity,
                               const EventBonusCardsEntity* eventBonusCards,
                               const EventBonusCharacterCardsEntity* eventBonusCharacter) {
    UpdateCardData(entity);
    Instance().eventRates.clear();  // the new cards bear no mark yet
    UpdateEventBonuses(eventBonusCards, eventBonusCharacter);
}

// For a reply with cards alone: the rates known from the last event update are put on the new
// records, which would otherwise show none.
void DataStore::UpdateMarkedCardData(const Entities::CardsEntity& entity) {
    UpdateCardData(entity);
    MarkCards(Instance().cards, Instance().eventRates);
}

void DataStore::UpdateEventBonuses(const EventBonusCardsEntity* eventBonusCards,
                                   const EventBonusCharacterCardsEntity* eventBonusCharacter) {
    DataStore& store = Instance();
    // The events that have ended since take their marks with them.
    for (auto& [baseCard, rate] : store.eventRates)
        rate = 0;
    // Runs while the old keys are still there, since MarkCards touches only cards whose base card
    // is in the map. Clearing first would leave the old rates on the cards.
    MarkCards(store.cards, store.eventRates);
    store.eventRates.clear();
    // Empty lists rather than null ones, as the loops below dereference them.
    SetEventBonusCardData(ListOf<Data::EventBonusCardData>({}));
    SetEventBonusCharacterCardData(ListOf<Data::EventBonusCharacterCardData>({}));
    if (eventBonusCards)
        for (const auto& entry : eventBonusCards->event_bonus_cards)
            if (entry) {
                AddFirst(*store.eventBonusCards, entry->master_id, entry);
                store.eventRates[entry->master_id] = entry->effect_rate;
            }
    if (eventBonusCharacter)
        for (const auto& entry : eventBonusCharacter->event_bonus_cards)
            if (entry)
                for (const int64_t baseCard : entry->card) {
                    AddFirst(*store.eventBonusCharacters, baseCard, entry);
                    // Runs after the single cards, so a base card named in both replies ends up
                    // with this rate: 0.1 there and 0.2 here gives 0.2.
                    store.eventRates[baseCard] = entry->effect_rate;
                }
    MarkCards(store.cards, store.eventRates);
    TellChange(PlayerList::EventBonuses);
}

DataStore::List<EventBonusCardData> DataStore::EventBonusCardData() {
    return Instance().eventBonusCards;
}

void DataStore::SetEventBonusCardData(List<Data::EventBonusCardData> bonuses) {
    Instance().eventBonusCards = std::move(bonuses);
}

DataStore::List<EventBonusCharacterCardData> DataStore::EventBonusCharacterCardData() {
    return Instance().eventBonusCharacters;
}

void DataStore::SetEventBonusCharacterCardData(List<Data::EventBonusCharacterCardData> bonuses) {
    Instance().eventBonusCharacters = std::move(bonuses);
}

// Lists that aren't loaded count as having no bonus.
bool DataStore::IsExistsEventBonusCard() {
    const auto cards = EventBonusCardData();
    const auto characters = EventBonusCharacterCardData();
    return (cards && !cards->empty()) || (characters && !characters->empty());
}

DataStore::List<AccessoryData> DataStore::AccessoryData() {
    return Instance().accessories;
}

void DataStore::SetAccessoryData(List<Data::AccessoryData> accessories) {
    Instance().accessories = std::move(accessories);
    TellChange(PlayerList::Accessories);
}

void DataStore::UpdateAccessoryData(const Entities::AccessoryListEntity& entity) {
    SetAccessoryData(ListOf(entity.accessories));
}

// Stricter than GetCardData: asking before the accessories are loaded throws
// std::invalid_argument, while an unknown id in a loaded list gives null.
engine::Shared<AccessoryData> DataStore::GetAccessoryData(std::optional<int64_t> id) {
    const auto accessories = AccessoryData();
    if (!accessories) {
        const std::string message = "[DataStore] AccessoryDataがヌルになってます";
        engine::LogError(message);
        throw std::invalid_argument(message + " id= " + (id ? std::to_string(*id) : ""));
    }
    return Find(accessories, id);
}

DataStore::List<EnhancementItemData> DataStore::EnhancementItemData() {
    return OrTutorial(tutorial.enhancementItems, Instance().enhancementItems);
}

void DataStore::SetEnhancementItemData(List<Data::EnhancementItemData> items) {
    Instance().enhancementItems = std::move(items);
    TellChange(PlayerList::EnhancementItems);
}

// Compares with the player's own list and not with the getter's, which may be the tutorial's.
void DataStore::UpdateEnhancementItems(const Entities::EnhancementItemsEntity& e) {
    SetEnhancementItemData(
        Renewed(Instance().enhancementItems, ListBy(&Data::EnhancementItemData::id, e.enhancement_items)));
}

int DataStore::SumEnhancementItem() {
    const auto items = EnhancementItemData();
    // Added up in 64 bits, so that many large stacks can't overflow before the conversion. A list
    // that isn't loaded gives 0.
    int64_t sum = 0;
    if (items)
        for (const auto& [id, item] : *items)
            sum += item->quantity;
    return ToInt(static_cast<double>(sum));
}

// A sum of 1200 shows as 999, while IsFullEnhancementItem still compares 1200.
int DataStore::DisplaySumEnhancementItem() {
    return std::min(MostShownItems, SumEnhancementItem());
}

bool DataStore::IsFullEnhancementItem() {
    return SumEnhancementItem() >= *UserManager::IData().BoxCapacity;
}

DataStore::List<EvolutionItemData> DataStore::EvolutionItemData() {
    return OrTutorial(tutorial.evolutionItems, Instance().evolutionItems);
}

// Puts the list in as it is; only UpdateEvolutionItems keeps the records that screens hold.
void DataStore::SetEvolutionItemData(List<Data::EvolutionItemData> items) {
    Instance().evolutionItems = std::move(items);
    TellChange(PlayerList::EvolutionItems);
}

void DataStore::UpdateEvolutionItems(const Entities::EvolutionItemsEntity& e) {
    SetEvolutionItemData(Renewed(Instance().evolutionItems, ListOf(e.evolution_items)));
}

DataStore::List<StaminaItemData> DataStore::StaminaItemData() {
    return Instance().staminaItems;
}

void DataStore::SetStaminaItemData(List<Data::StaminaItemData> items) {
    Instance().staminaItems = std::move(items);
    TellChange(PlayerList::StaminaItems);
}

void DataStore::UpdateStaminaItemData(const Entities::StaminaItemsEntity& e) {
    SetStaminaItemData(Renewed(Instance().staminaItems, ListOf(e.stamina_items)));
}

DataStore::List<AutoClearTicketData> DataStore::AutoClearTicketData() {
    return Instance().autoClearTickets;
}

void DataStore::SetAutoClearTicketData(List<Data::AutoClearTicketData> tickets) {
    Instance().autoClearTickets = std::move(tickets);
    TellChange(PlayerList::AutoClearTickets);
}

// Keyed by master id, not by the ticket's own id, because GetAutoClearTicketData looks up the
// number of the kind. These records are replaced and not renewed, so a held ticket goes stale.
void DataStore::UpdateAutoClearTicketData(const Entities::AutoClearTicketEntity& entity) {
    SetAutoClearTicketData(ListBy(&Data::AutoClearTicketData::master_id, entity.tickets));
}

engine::Shared<AutoClearTicketData> DataStore::GetAutoClearTicketData(AutoClearTicketKind kind) {
    return Find(AutoClearTicketData(), static_cast<int64_t>(kind));
}

DataStore::List<ClubWorkingOrderData> DataStore::ClubWorkingOrderData() {
    return Instance().clubWorkingOrders;
}

void DataStore::SetClubWorkingOrderData(List<Data::ClubWorkingOrderData> orders) {
    Instance().clubWorkingOrders = std::move(orders);
    TellChange(PlayerList::ClubWorkingOrders);
}

void DataStore::UpdateClubWorkingOrderData(const ClubWorking::ClubWorkingOrderEntity& entity) {
    SetClubWorkingOrderData(ListBy(&Data::ClubWorkingOrderData::id, entity.club_orders));
}

DataStore::List<DeckData> DataStore::DeckData() {
    return OrTutorial(tutorial.decks, Instance().decks);
}

void DataStore::SetDeckData(List<Data::DeckData> decks) {
    Instance().decks = std::move(decks);
    TellChange(PlayerList::Decks);
}

void DataStore::UpdateDeckData(const Deck::DeckEntity& entity) {
    const auto known = ListOf<Data::DeckData>({});
    // The reply holds decks by value, so each is copied into a record of its own. Of two decks
    // with one id the last stays.
    for (const Data::DeckData& deck : entity.decks)
        (*known)[deck.id] = engine::MakeShared<Data::DeckData>(deck);
    SetDeckData(known);
}

// Replaces the record, so holders of the old one don't see the change. Before the decks are loaded
// nothing is kept, since a list with one deck would pass for the whole.
void DataStore::KeepDeck(const Data::DeckData& deck) {
    if (const auto known = DeckData()) {
        (*known)[deck.id] = engine::MakeShared<Data::DeckData>(deck);
        TellChange(PlayerList::Decks);
    }
}

engine::Shared<DataStore::Familiarities> DataStore::Familiarity() {
    return Instance().familiarities;
}

void DataStore::SetFamiliarity(engine::Shared<Familiarities> all) {
    Instance().familiarities = std::move(all);
    TellChange(PlayerList::Familiarities);
}

void DataStore::UpdateFamiliarData(const Deck::CharacterFamiliarityEntity& entity) {
    auto all = engine::MakeShared<Familiarities>();
    for (const auto& [key, familiar] : entity.character_familiarities) {
        // A first character of 0 marks a text that names no pair; that record is skipped and the
        // others still count.
        const auto [first, second] = CharacterPair(familiar.character_group);
        if (!first) {
            engine::LogWarning("no pair of characters: \"" + familiar.character_group + "\"");
            continue;
        }
        const auto record = engine::MakeShared<FamiliarData>(
            FamiliarData{familiar.familiarity, familiar.rank, familiar.assist_level});
        // Both orders lead to the same record, so a pair (3, 8) is found as (8, 3) too. A second
        // record for the pair, in either order, fails at try_emplace and the first one stays.
        if (all->try_emplace({first, second}, record).second)
            all->insert_or_assign({second, first}, record);
        else
            engine::LogWarning("two records for the pair " + familiar.character_group);
    }
    SetFamiliarity(all);
}

// Null means either that the list isn't loaded or that the two have no record.
engine::Shared<FamiliarData> DataStore::GetFamiliarData(int64_t firstId, int64_t secondId) {
    const auto all = Familiarity();
    if (!all)
        return {};
    const auto found = all->find({firstId, secondId});
    return found == all->end() ? nullptr : found->second;
}

// Stores under both orders, as UpdateFamiliarData does. Without a loaded list the record is
// dropped, and listeners aren't told.
void DataStore::SetFamiliarData(int64_t firstId, int64_t secondId, const engine::Shared<FamiliarData>& d) {
    if (const auto all = Familiarity())
        (*all)[{firstId, secondId}] = (*all)[{secondId, firstId}] = d;
}

int DataStore::WeekdayStaminaRecoveryPoint() {
    return Instance().weekdayStaminaRecoveryPoint;
}

void DataStore::SetWeekdayStaminaRecoveryPoint(int points) {
    Instance().weekdayStaminaRecoveryPoint = points;
}

StoryData& DataStore::StoryData() {
    return *Instance().storyData;
}

// Overwrites the contents and keeps the object, so references from StoryData stay valid.
void DataStore::FlushStoryData() {
    *Instance().storyData = {};
}

const BattleData& DataStore::TheBattleData() {
    return SortieRecord::Get().battle;
}

engine::Shared<const StoryResultData> DataStore::StoryResultData() {
    return SortieRecord::Get().result;
}

void DataStore::AddStack(engine::Shared<QuestTransactionBattleInfo> res) {
    Instance().resultStack.push_back(std::move(res));
}

void DataStore::ResetResultStack() {
    Instance().resultStack.clear();
}

void DataStore::UpdateWithBattleResult() {
    // In the order of the battles: the last one tells what the player has now.
    const auto results = std::exchange(Instance().resultStack, {});
    for (const auto& result : results)
        Apply(*result);
    // One message for all the results, sent when the last has been applied.
    if (!results.empty())
        TellChange(PlayerList::Cards);
}

// Lists go back to null, meaning not loaded, and no listener is told. Evolution and stamina items,
// tickets and orders stay, so the next update of the two item lists can still renew records that
// screens hold.
void DataStore::Purge() {
    DataStore& store = Instance();
    FlushStoryData();
    store.cards.reset();
    store.eventBonusCards.reset();
    store.eventBonusCharacters.reset();
    store.eventRates.clear();
    store.accessories.reset();
    store.enhancementItems.reset();
    store.decks.reset();
    store.familiarities.reset();
    SortieRecord::TellMapIsBuilt();  // the next one is built from what is read anew
    // The next login reads what they brought; applied after that, they would undo later growth and spending.
    ResetResultStack();
}

// Also drops what Purge keeps, together with the sortie record. Item records held elsewhere are
// cut off here: the next reply brings new ones.
void DataStore::PurgeAll() {
    Purge();
    DataStore& store = Instance();
    store.evolutionItems.reset();
    store.staminaItems.reset();
    store.autoClearTickets.reset();
    store.clubWorkingOrders.reset();
    SortieRecord::Forget();
}

}  // namespace N7::Data
