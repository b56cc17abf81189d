/*
 * Fills several kinds of list from the player's records and logs or shows what is tapped.
 * RecordsOf takes a snapshot of a DataStore list, so the store must be filled before a list is set
 * up. ListController needs no records: it clones a button and numbers the copies.
 */
#include "debug/samples/ListSamples.h"

#include "data/api/Cards.h"
#include "data/master/MasterDataStore.h"
#include "debug/samples/PlayerRecords.h"
#include "engine/base/Log.h"

using N7::Data::DataStore;
using N7::UI::LayoutGroupType;

COMPONENT(ScrollRectExampleController)
COMPONENT(RecycleScrollSample)
COMPONENT(ThumbListExample)
COMPONENT(ListController)

void ScrollRectExampleController::OnStart() {
    Fill(*vertiacl, LayoutGroupType::Vertical);
    Fill(*horizontal, LayoutGroupType::Horizontal);
}

void ScrollRectExampleController::Fill(N7::UI::BaseScrollRect& list, LayoutGroupType type) {
    N7::UI::LayoutGroupData layout(type, 20);
    layout.Setpadding(20, 20);
    list.Setup(RecordsOf(DataStore::EnhancementItemData()), *itemCell, layout);
    list.OnTapCellObservable().Subscribe(this, [](const engine::Ref<N7::UI::BaseCell>& cell) {
        using Item = engine::Shared<N7::Data::EnhancementItemData>;
        // The type in the cast must be exactly the pointer type that RecordsOf returned; any_cast
        // throws on another.
        engine::LogInfo(std::to_string(std::any_cast<Item>(cell->Data())->id));
    });
}

void RecycleScrollSample::OnCreate() {
    sc->Setup(RecordsOf(DataStore::AccessoryData()), *cell);
}

void ThumbListExample::OnStart() {
    using namespace N7::Entities;
    N7::Data::MasterDataStore::Init(false);
    if (accessoryListCtr && accessoryListCtr->IsActive()) {
        // The store is updated before RecordsOf reads it. A list that is missing or inactive is
        // skipped, and its records stay as they were.
        DataStore::UpdateAccessoryData(AccessoryListEntity::FromJson("Json/Accessory/accessory_user"));
        accessoryListCtr->SetData(RecordsOf(DataStore::AccessoryData()), N7::Data::Element::All);
    }
    if (cardListCtr && cardListCtr->IsActive()) {
        DataStore::UpdateCardData(CardsEntity::FromJson("Json/Card/card_user"));
        cardListCtr->SetData(RecordsOf(DataStore::CardData()), nullptr);
    }
}

void ListController::AddElement() {
    engine::Button& added = *engine::Instantiate(item, parent.get());
    // Counted after the copy is in: with 3 children before, the new one is number 4.
    const int number = static_cast<int>(parent->Children().size());
    // The original is hidden, so its copy has to be switched on.
    added.node->SetActive(true);
    added.node->name = "item" + std::to_string(number);
    added.Clicked().Subscribe(this, [this, number] { DetailSetting(number); });
}

void ListController::AddElementx10() {
    for (int i = 0; i < 10; ++i)
        AddElement();
}

void ListController::DetailSetting(int number) {
    detailText->text = std::to_string(number) + "番目のアイテムがクリックされました。";
}
