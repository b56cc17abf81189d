#pragma once

#include "app/Singleton.h"
#include "data/api/Gacha.h"
#include "data/api/Growth.h"
#include "data/api/Home.h"
#include "data/api/Quests.h"
#include "data/player/DataStore.h"
#include "ui/tutorial/TutorialDialogEntity.h"

namespace N7::Tutorial {

enum class TutorialState : int32_t;

// The files below content/resources that stand in for the server's replies.
struct StubPath {
    static constexpr const char* Holder = "Json/Tutorial/";
    static constexpr const char* Battle = "battle";
    static constexpr const char* Header = "header";
    static constexpr const char* CardEnhancementUpdate = "card_enhancement_update";
    static constexpr const char* CardEvolutionUpdate = "card_evolution_update";
    static constexpr const char* Gacha = "gacha";
    static constexpr const char* GachaTransactionUpdate = "gacha_transaction_update";
    static constexpr const char* Deck = "deck";
    static constexpr const char* DialogUpdate = "dialog_update";
    static constexpr const char* EvolutionItem = "evolution_item";
    static constexpr const char* EnhancementItem = "enhancement_item";
};

// What a tutee's screens get in place of the server's answers. The lists are the live ones: who changes a
// record changes it for all. The master tables must be loaded.
class TutorialData : public pemmit::Utils::Singleton<TutorialData> {
public:
    template <class T>
    using List = Data::DataStore::List<T>;

    TutorialData();

    static const Entities::QuestTransactionUpdateEntity& Battle() { return Instance().battle; }
    static const Entities::HeaderEntity& Header() { return Instance().header; }
    static const Gacha::GachaEntity& Gacha() { return Instance().gacha; }
    static const Gacha::GachaTransactionUpdateEntity& GachaResult() { return Instance().gachaResult; }
    static const Card::EnhancementResultTransactionUpdateEntity& EnhancementResult();
    static const Card::EvolutionCardResultEntitiy& EvolutionResult() { return Instance().evolutionResult; }
    static const engine::OrderedMap<int32_t, DialogData>& DialogUpdate() { return Instance().dialogUpdate; }
    static std::vector<PageData> PagesOf(TutorialState step);  // empty when nothing is explained there

    // As they are at the present step; null once the party is formed.
    static List<Data::CardData> CardData();
    static List<Data::DeckData> DeckData() { return Instance().deckData; }
    static List<Data::EvolutionItemData> EvolutionItem();
    static List<Data::EnhancementItemData> EnhancementItem();

    // The purse at the present step: just what the steps ahead will cost.
    static int GameCoinPoint();
    static int FriendPoint();
    static int EnhancementGameCoinPoint();
    static int EvolutionGameCoinPoint();

    // Forgets what screens have done to the cards.
    void InitializeCard();
    // Gives back the items that were used up, and the party as it was without its supporter: after a new
    // login a step may be played again.
    void Restock();

    static std::string LoadJson(const std::string& fileName);

private:
    struct CreateCardData {
        int64_t id, master_id;
        int level;
    };
    static List<Data::CardData> CreateCard(std::initializer_list<CreateCardData> cards);

    Entities::QuestTransactionUpdateEntity battle;
    Entities::HeaderEntity header;
    Card::EnhancementResultTransactionUpdateEntity enhancementResult;
    Card::EvolutionCardResultEntitiy evolutionResult;
    Gacha::GachaEntity gacha;
    Gacha::GachaTransactionUpdateEntity gachaResult;
    engine::OrderedMap<int32_t, DialogData> dialogUpdate;
    List<Data::CardData> cardEnhancement, cardEvolution, cardDeck;
    List<Data::DeckData> deckData;
    List<Data::EvolutionItemData> evolutionItem;
    List<Data::EnhancementItemData> enhancementItem;
    std::optional<int> enhancementGameCoinPoint, evolutionGameCoinPoint;
};

}  // namespace N7::Tutorial
