/*
 * Supplies the tutorial's screens with data read from JSON files. The constructor reads the
 * replies, cards and party, and replaces some card records with its own; the two item lists are
 * filled when they are first asked for. DataStore is given the getters at program start, and those
 * for cards and money choose by the step that TutorialRootController reports. They compare steps
 * with <=, so the values of TutorialState must follow the order of play.
 */
#include "ui/tutorial/TutorialData.h"

#include "data/api/Decks.h"
#include "data/api/Items.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Tutorial {

using Data::DataStore;
using Data::MasterDataStore;
using engine::MakeShared;

namespace {

constexpr int64_t EvolvedCardId = 100011;
// The level in the enhancement result, which the card keeps in the evolution and deck lists.
constexpr int FedLevel = 15;

template <class Entity>
Entity Read(const char* fileName) {
    return engine::FromJson<Entity>(TutorialData::LoadJson(fileName));
}

template <class T>
DataStore::List<T> EmptyList() {
    return MakeShared<DataStore::Records<T>>();
}

// Runs before main and hands over the functions, not their results. TutorialData is thus built at
// the first real request, when the master tables can be loaded. The variable exists only to run
// the initializer.
[[maybe_unused]] const bool standsIn = [] {
    DataStore::tutorial = {.cards = TutorialData::CardData,
                           .decks = TutorialData::DeckData,
                           .enhancementItems = TutorialData::EnhancementItem,
                           .evolutionItems = TutorialData::EvolutionItem};
    return true;
}();

}  // namespace

TutorialData::TutorialData() {
    // Creates the item lists, which their getters use without a null check.
    Restock();
    InitializeCard();
    battle = Read<Entities::QuestTransactionUpdateEntity>(StubPath::Battle);
    header = Read<Entities::HeaderEntity>(StubPath::Header);
    enhancementResult = Read<Card::EnhancementResultTransactionUpdateEntity>(StubPath::CardEnhancementUpdate);
    auto& fed = enhancementResult.card_enhancement.card;
    // Saved first, because the next line replaces the record from the file.
    const int32_t exp = fed->exp;  // the result shows what the meal has brought
    fed = MakeShared<Data::CardData>(1, TutorialConst::CardId, FedLevel);
    fed->exp = exp;
    evolutionResult = Read<Card::EvolutionCardResultEntitiy>(StubPath::CardEvolutionUpdate);
    evolutionResult.card = MakeShared<Data::CardData>(1, EvolvedCardId, FedLevel);
    gacha = Read<Gacha::GachaEntity>(StubPath::Gacha);
    gachaResult = Read<Gacha::GachaTransactionUpdateEntity>(StubPath::GachaTransactionUpdate);
    dialogUpdate = Read<TutorialDialogEntity>(StubPath::DialogUpdate).dialogs;
}

std::string TutorialData::LoadJson(const std::string& fileName) {
    return engine::Content::Read(std::string("resources/") + StubPath::Holder + fileName + ".json");
}

const Card::EnhancementResultTransactionUpdateEntity& TutorialData::EnhancementResult() {
    return Instance().enhancementResult;
}

std::vector<PageData> TutorialData::PagesOf(TutorialState step) {
    // The keys in the file are the numbers of the steps, so renumbering TutorialState would part
    // the pages from their steps.
    const auto found = DialogUpdate().find(static_cast<int32_t>(step));
    return found == DialogUpdate().end() ? std::vector<PageData>() : found->second.pages;
}

// --- Cards

TutorialData::List<Data::CardData> TutorialData::CreateCard(std::initializer_list<CreateCardData> cards) {
    const auto list = EmptyList<Data::CardData>();
    // The id serves both as key and in the record; if an id came twice, the later card would
    // replace the earlier.
    for (const auto& [id, master_id, level] : cards)
        (*list)[id] = MakeShared<Data::CardData>(id, master_id, level);
    return list;
}

// Builds the collection at three stages: card 1 at level 1, then at level 15, then evolved and
// joined by the supporter as card 2. Each stage has its own records, so a change in one doesn't
// show in the others. The lists are new ones, so a list fetched before this call is no longer the
// current one.
void TutorialData::InitializeCard() {
    constexpr CreateCardData left{4, 100040, 1}, right{5, 100050, 1};
    cardEnhancement = CreateCard({{1, TutorialConst::CardId, 1}, left, right});
    cardEvolution = CreateCard({{1, TutorialConst::CardId, FedLevel}, left, right});
    cardDeck = CreateCard({{1, EvolvedCardId, FedLevel}, {2, TutorialConst::SupportCardId, 1}, left, right});
}

TutorialData::List<Data::CardData> TutorialData::CardData() {
    const TutorialState state = TutorialRootController::CurrentState();
    // The limits are tested in rising order, so each list serves the steps after the previous
    // limit up to and including its own.
    if (state <= TutorialState::Enhancement)
        return Instance().cardEnhancement;
    if (state <= TutorialState::EvolutionResult)
        return Instance().cardEvolution;
    if (state <= TutorialState::Deck)
        return Instance().cardDeck;
    return nullptr;
}

// --- Items and the party

void TutorialData::Restock() {
    // The item lists are only emptied here and read again by their getters. The party is copied
    // from the file at once, into new records.
    evolutionItem = EmptyList<Data::EvolutionItemData>();
    enhancementItem = EmptyList<Data::EnhancementItemData>();
    deckData = EmptyList<Data::DeckData>();
    for (const Data::DeckData& deck : Read<Deck::DeckEntity>(StubPath::Deck).decks)
        (*deckData)[deck.id] = MakeShared<Data::DeckData>(deck);
}

TutorialData::List<Data::EvolutionItemData> TutorialData::EvolutionItem() {
    const auto& items = Instance().evolutionItem;
    // An empty list is the sign to read the file, both on first use and after the last item has
    // been used up. The content is put into the existing list, so those who already hold it see
    // the items too.
    if (items->empty())
        *items = Read<Entities::EvolutionItemsEntity>(StubPath::EvolutionItem).evolution_items;
    return items;
}

TutorialData::List<Data::EnhancementItemData> TutorialData::EnhancementItem() {
    const auto& items = Instance().enhancementItem;
    // Filled on the same sign, but the file's records are entered one by one under their own ids.
    if (items->empty())
        for (const auto& item :
             Read<Entities::EnhancementItemsEntity>(StubPath::EnhancementItem).enhancement_items)
            (*items)[item->id] = item;
    return items;
}

// --- The purse

// Who logs in right after the enhancement or the evolution plays it again, and needs its price again.
int TutorialData::GameCoinPoint() {
    const TutorialState start = TutorialRootController::StartState();
    const TutorialState state = TutorialRootController::CurrentState();
    // If the enhancement costs 1000, a player who starts at the beginning has 5000 up to
    // Enhancement, 4000 up to Evolution and 0 afterwards.
    if (start == TutorialState::EnhancementResult || state <= TutorialState::Enhancement)
        return EnhancementGameCoinPoint() + TutorialConst::EvolutionGameCoinPoint;
    if (state <= TutorialState::Evolution || start == TutorialState::EvolutionResult)
        return TutorialConst::EvolutionGameCoinPoint;
    return 0;
}

int TutorialData::FriendPoint() {
    return TutorialRootController::CurrentState() <= TutorialState::Gacha ? TutorialConst::FriendPoint : 0;
}

int TutorialData::EnhancementGameCoinPoint() {
    auto& cost = Instance().enhancementGameCoinPoint;
    // Worked out at the first call and kept. The optional tells "not yet known" from a price of 0,
    // and the late lookup lets the master tables load first.
    if (!cost) {
        const auto item = MasterDataStore::GetEnhancementItemData(TutorialConst::NormalEnhancementItemId);
        cost = Utils::LogicUtil::CalcRequiredEnhacementMoney(TutorialConst::NeedUdonNum, 1,
                                                             item->cost_coefficient);
    }
    return *cost;
}

int TutorialData::EvolutionGameCoinPoint() {
    auto& cost = Instance().evolutionGameCoinPoint;
    if (!cost) {
        const auto card = MasterDataStore::GetCardData(TutorialConst::CardId);
        // The price comes from the recipe that the card names, so it follows the master tables.
        // Like the enhancement's price it is looked up once.
        cost = MasterDataStore::GetEvolutionRecipe(card->evolution_recipe_id)->cost;
    }
    return *cost;
}

}  // namespace N7::Tutorial
