#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "app/Singleton.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Ref.h"
#include "engine/scene/Streams.h"

namespace N7::ClubWorking {
struct ClubWorkingOrderEntity;
}
namespace N7::Deck {
struct CharacterFamiliarityEntity;
struct DeckEntity;
}  // namespace N7::Deck
namespace N7::Entities {
struct AccessoryListEntity;
struct AutoClearTicketEntity;
struct CardsEntity;
struct EnhancementItemsEntity;
struct EvolutionItemsEntity;
struct StaminaItemsEntity;
}  // namespace N7::Entities

namespace N7::Data {

struct AccessoryData;
struct AutoClearTicketData;
struct BattleData;
struct CardData;
struct ClubWorkingOrderData;
struct DeckData;
struct EnhancementItemData;
struct EventBonusCardData;
struct EventBonusCardsEntity;
struct EventBonusCharacterCardData;
struct EventBonusCharacterCardsEntity;
struct EvolutionItemData;
struct FamiliarData;
struct QuestTransactionBattleInfo;
struct StaminaItemData;
struct StoryData;
struct StoryResultData;
enum class AutoClearTicketKind : int32_t;

// The lists of the cache by name. data/api/PlayerLists.h fills them.
enum class PlayerList {
    Cards,
    EventBonuses,  // which cards earn more in events
    Accessories,
    EnhancementItems,
    EvolutionItems,
    StaminaItems,
    AutoClearTickets,
    ClubWorkingOrders,
    Decks,
    Familiarities,
};

// What the player owns, by id, as the server told it last. Screens share these records: who changes one
// changes it for all; make a copy for a preview. A list is empty (null) until the server has sent it.
class DataStore : public pemmit::Utils::Singleton<DataStore> {
public:
    template <class T>
    using Records = engine::OrderedMap<int64_t, engine::Shared<T>>;
    template <class T>
    using List = engine::Shared<Records<T>>;
    using Familiarities = std::map<std::pair<int64_t, int64_t>, engine::Shared<FamiliarData>>;

    DataStore();

    // Tells which list was read anew, or holds a record that has changed, inside that call. Screens that stay
    // below others look their records up again:
    //     DataStore::Changes(PlayerList::StaminaItems).AtEndOfFrame().Subscribe(this, [this] { Redraw(); });
    template <class... Lists>
    static engine::Stream<PlayerList> Changes(Lists... wanted) {
        return Instance().changes.Where([=](PlayerList list) { return ((list == wanted) || ...); });
    }
    // For those who change a record in its place.
    static void TellChange(PlayerList list);

    // Cards
    static List<Data::CardData> CardData();
    static void SetCardData(List<Data::CardData> cards);
    static engine::Shared<Data::CardData> GetCardData(std::optional<int64_t> id);
    // What an answer tells of one card. It bears no marks, so it takes over those of the record before.
    static void KeepCard(const engine::Shared<Data::CardData>& card);
    static void UpdateCardData(const Entities::CardsEntity& entity);
    // Also marks the cards that earn more in events. Either table may be missing.
    static void UpdateCardData(const Entities::CardsEntity& entity,
                               const EventBonusCardsEntity* eventBonusCards,
                               const EventBonusCharacterCardsEntity* eventBonusCharacter);
    // The cards alone, marked by the tables that are there.
    static void UpdateMarkedCardData(const Entities::CardsEntity& entity);
    // The two tables alone, for the cards that are there.
    static void UpdateEventBonuses(const EventBonusCardsEntity* eventBonusCards,
                                   const EventBonusCharacterCardsEntity* eventBonusCharacter);
    static List<Data::EventBonusCardData> EventBonusCardData();
    static void SetEventBonusCardData(List<Data::EventBonusCardData> bonuses);
    static List<Data::EventBonusCharacterCardData> EventBonusCharacterCardData();
    static void SetEventBonusCharacterCardData(List<Data::EventBonusCharacterCardData> bonuses);
    static bool IsExistsEventBonusCard();

    // Accessories
    static List<Data::AccessoryData> AccessoryData();
    static void SetAccessoryData(List<Data::AccessoryData> accessories);
    static void UpdateAccessoryData(const Entities::AccessoryListEntity& entity);
    // Throws std::invalid_argument before the list is there.
    static engine::Shared<Data::AccessoryData> GetAccessoryData(std::optional<int64_t> id);

    // Items
    static List<Data::EnhancementItemData> EnhancementItemData();
    static void SetEnhancementItemData(List<Data::EnhancementItemData> items);
    static void UpdateEnhancementItems(const Entities::EnhancementItemsEntity& e);
    static int SumEnhancementItem();
    static int DisplaySumEnhancementItem();
    static bool IsFullEnhancementItem();
    static List<Data::EvolutionItemData> EvolutionItemData();
    static void SetEvolutionItemData(List<Data::EvolutionItemData> items);
    static void UpdateEvolutionItems(const Entities::EvolutionItemsEntity& e);
    static List<Data::StaminaItemData> StaminaItemData();
    static void SetStaminaItemData(List<Data::StaminaItemData> items);
    static void UpdateStaminaItemData(const Entities::StaminaItemsEntity& e);
    static List<Data::AutoClearTicketData> AutoClearTicketData();  // by kind
    static void SetAutoClearTicketData(List<Data::AutoClearTicketData> tickets);
    static void UpdateAutoClearTicketData(const Entities::AutoClearTicketEntity& entity);
    static engine::Shared<Data::AutoClearTicketData> GetAutoClearTicketData(AutoClearTicketKind kind);
    static List<Data::ClubWorkingOrderData> ClubWorkingOrderData();
    static void SetClubWorkingOrderData(List<Data::ClubWorkingOrderData> orders);
    static void UpdateClubWorkingOrderData(const ClubWorking::ClubWorkingOrderEntity& entity);

    // Decks
    static List<Data::DeckData> DeckData();
    static void SetDeckData(List<Data::DeckData> decks);
    static void UpdateDeckData(const Deck::DeckEntity& entity);
    // One that the server has changed; nothing before the list is there.
    static void KeepDeck(const Data::DeckData& deck);

    // How well two characters know each other; their order doesn't matter.
    static engine::Shared<Familiarities> Familiarity();
    static void SetFamiliarity(engine::Shared<Familiarities> all);
    static void UpdateFamiliarData(const Deck::CharacterFamiliarityEntity& entity);
    static engine::Shared<FamiliarData> GetFamiliarData(int64_t firstId, int64_t secondId);
    // Does nothing before the list is there.
    static void SetFamiliarData(int64_t firstId, int64_t secondId, const engine::Shared<FamiliarData>& d);

    // Premium points for a full weekday stamina; negative until the shop has told.
    static int WeekdayStaminaRecoveryPoint();
    static void SetWeekdayStaminaRecoveryPoint(int points);

    // The story, and the quest on its way through the battle: parts of the SortieRecord, whose steps change
    // them
    static Data::StoryData& StoryData();
    static void FlushStoryData();
    static const BattleData& TheBattleData();
    static engine::Shared<const Data::StoryResultData> StoryResultData();
    // Battle results wait here until the screen after the battle applies them to cards and purse.
    static void AddStack(engine::Shared<QuestTransactionBattleInfo> res);
    static void ResetResultStack();
    static void UpdateWithBattleResult();

    // Forgets the player's possessions and the battle results that wait for them, when the title starts.
    // Evolution and stamina items, tickets, errands and the quest on its way stay.
    static void Purge();
    // Forgets those too: the device has become another player's.
    static void PurgeAll();

    // The tutorial registers the lists that stand in for the player's while it runs.
    struct TutorialLists {
        std::function<List<Data::CardData>()> cards;
        std::function<List<Data::DeckData>()> decks;
        std::function<List<Data::EnhancementItemData>()> enhancementItems;
        std::function<List<Data::EvolutionItemData>()> evolutionItems;
    };
    static inline TutorialLists tutorial;

private:
    engine::Subject<PlayerList> changes;
    List<Data::CardData> cards;
    std::map<int64_t, float> eventRates;  // by base card
    List<Data::EventBonusCardData> eventBonusCards;
    List<Data::EventBonusCharacterCardData> eventBonusCharacters;
    List<Data::AccessoryData> accessories;
    List<Data::EnhancementItemData> enhancementItems;
    List<Data::EvolutionItemData> evolutionItems;
    List<Data::StaminaItemData> staminaItems;
    List<Data::AutoClearTicketData> autoClearTickets;
    List<Data::ClubWorkingOrderData> clubWorkingOrders;
    List<Data::DeckData> decks;
    engine::Shared<Familiarities> familiarities;
    int weekdayStaminaRecoveryPoint = -1;
    engine::Shared<Data::StoryData> storyData;
    std::vector<engine::Shared<QuestTransactionBattleInfo>> resultStack;
};

}  // namespace N7::Data
