/*
 * Sorts, filters and labels a grid of charms for the shared list template. SetData sets filters,
 * order and layout and then hands the charms to Fill; Passes and KeyOf answer for a single charm
 * whether it shows and where it stands. Adopt ties the text under a thumbnail to the chosen
 * parameter.
 */
#include "features/cards/AccessoryThumbnailListController.h"

#include "app/text/TextIds.h"
#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"

using namespace N7::Data;
using IDs = N7::Utils::TextData::IDs;
using SortType = AccessorySortType;

template class SortedListController<AccessoryData>;

COMPONENT(AccessoryThumbnailListController)
COMPONENT(DeckAccessoryThumbnailListController)

namespace {

constexpr engine::Rect cellRect{{-85, 102}, {190, 204}};
constexpr float leftPadding = 20;

const N7::View::Thumb::SettingView::Labels<SortType> sortLabels = {
    {SortType::Level, IDs::Level},         {SortType::Cost, IDs::Cost},
    {SortType::Rarity, IDs::Rarity},       {SortType::Quantity, IDs::AcssQuantity},
    {SortType::HP, IDs::Deck_Label_HP},    {SortType::Atk, IDs::Deck_Label_ATK},
    {SortType::GetTime, IDs::AcssGetTime}, {SortType::Element, IDs::Element}};
// In the order of AccessoryThumbnail::ParameterType.
constexpr IDs parameterLabels[] = {IDs::Level, IDs::Deck_Label_Cost, IDs::Deck_Label_HP, IDs::Deck_Label_ATK};

int64_t ValueOf(const AccessoryData& accessory, SortType type) {
    switch (type) {
        case SortType::Level:
            return accessory.level;
        case SortType::Cost:
            return accessory.cost;
        case SortType::Rarity:
            return static_cast<int64_t>(accessory.MasterData()->rarity);
        case SortType::Quantity:
            return accessory.quantity;
        case SortType::HP:
            return accessory.hit_point;
        case SortType::Atk:
            return accessory.attack;
        case SortType::GetTime:
            // The id stands in for the time, which holds only while later charms get higher ids.
            return accessory.id;
        case SortType::Element:
            break;  // the first of what decides ties
    }
    return 0;
}

}  // namespace

AccessoryThumbnailListController::AccessoryThumbnailListController()
    : sortType(sortLabels),
      elementFilter(IDs::Element, ConstsSettings::displayNames),
      rarityFilter(IDs::Rarity) {}

void AccessoryThumbnailListController::SetData(Accessories accessories, Element defaultElementFilter) {
    // Earlier choices are dropped with each call. Filters and order are set before Fill, as Passes
    // and KeyOf read them.
    elementFilter.Choose({defaultElementFilter});
    rarityFilter.Reset();
    sortType.chosen = SortType::Element;
    engine::Padding padding = view->padding;
    // Unless ignoreHardcoding is set, the left padding and the cell's rectangle come from the
    // constants above; the rest stays as the view has it.
    if (!ignoreHardcoding)
        padding.left = leftPadding;
    view->SetLayout(view->col, view->row, view->offset, ignoreHardcoding ? view->cellRect : cellRect,
                    view->spacing, padding);
    Fill(std::move(accessories), OrderType::Ascending);
}

std::span<const IDs> AccessoryThumbnailListController::ParameterLabels() const {
    return parameterLabels;
}

// By copies, those that still lack some come last whichever way the list runs.
auto AccessoryThumbnailListController::KeyOf(const AccessoryData& accessory) const -> SortKey {
    const auto master = accessory.MasterData();
    // This first part isn't passed through Directed, so it sorts the same in both directions:
    // quantity 2 with next_quantity 3 gives true, which comes after false. Later parts decide only
    // between charms that are equal in the earlier ones.
    return {sortType.chosen == SortType::Quantity && accessory.quantity < accessory.next_quantity,
            Directed(ValueOf(accessory, sortType.chosen)),
            Directed(static_cast<int64_t>(master->element)),
            Directed(static_cast<int64_t>(master->rarity)),
            Directed(accessory.level),
            Directed(accessory.cost),
            Directed(accessory.master_id)};
}

bool AccessoryThumbnailListController::Passes(const AccessoryData& accessory) const {
    const auto master = accessory.MasterData();
    return elementFilter.Passes(master->element) && rarityFilter.Passes(master->rarity);
}

// Looks the charm up by id, since an enhancement puts a new object into the store and the one in
// the list is then out of date.
auto AccessoryThumbnailListController::Current(const AccessoryData& accessory) const -> Accessory {
    return DataStore::GetAccessoryData(accessory.id);
}

void AccessoryThumbnailListController::Adopt(Thumb& thumb, const Accessory& shown) {
    auto& cell = static_cast<AccessoryThumbnail&>(thumb);
    const auto dress = [this, &cell] { cell.UpdateBottomText(static_cast<ParameterType>(parameter)); };
    // The subscription covers later fills of the cell, and the call below one that already shows a
    // charm. The parameter is read at each call, so a changed choice appears at the next fill.
    cell.OnSetData().Subscribe(this, dress);
    if (shown)
        dress();
}
