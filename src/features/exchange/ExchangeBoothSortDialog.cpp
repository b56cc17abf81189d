/*
 * Builds the toggles of the filter panel, keeps the set of chosen filters and applies it to
 * product lists. Init records the chapters of the event booths, since an event filter's number
 * carries the place of its event and the currency within it. Presses go through SaveState, which
 * updates the set and then brings the toggles in line with it. GetSortingList reads the same set,
 * and OnSuccessButton runs the action given to Show, so that the caller can draw its list again.
 */
#include "features/exchange/ExchangeBoothSortDialog.h"

#include "app/text/TextIds.h"
#include "engine/scene/World.h"

namespace N7::ExchangeBooth {

COMPONENT(ExchangeBoothSortDialog)

using Data::ItemCategory;
using Utils::TextData;
using IDs = TextData::IDs;

namespace {

// Must match the groups of three event values at the head of FilterType; Init and Keeps both count
// with it.
constexpr int ItemsOfAnEvent = 3;

FilterType KindOf(const ExchangeProductData& product) {
    if (product.item_category == ItemCategory::Card || product.item_category == ItemCategory::Accessory)
        return FilterType::Card;
    return product.IsStory() ? FilterType::Story : FilterType::Item;
}

}  // namespace

void ExchangeBoothSortDialog::Init(const std::vector<ExchangeBooth>& exchangeBooths) {
    for (const ExchangeBooth& booth : exchangeBooths) {
        if (!booth.IsEvent())
            continue;
        for (const ExchangeItem& currency : booth.havePoint) {
            // events.size() is still the place of this event, because its chapter is pushed only
            // after the loop. For the second event, a currency one above EVENT_ITEM_A_ID gives 1 *
            // 3 + 1 = 4, which is EventItem2B.
            const auto type = static_cast<FilterType>(static_cast<int>(events.size()) * ItemsOfAnEvent +
                                                      currency.from_content_id - EVENT_ITEM_A_ID);
            currencyName->text = currency.Name();
            const auto icon = AddButton(type, "季節のいろどり").CharacterIcon;
            icon->sprite = currency.Icon();
            icon->node->SetActive(true);
        }
        events.push_back(booth.exchange.special_chapter_id);
    }
    AddButton(FilterType::Card, TextData::Get(IDs::Hero).text + " / " + TextData::Get(IDs::Accessory).text);
    AddButton(FilterType::Story, TextData::Get(IDs::Story).text);
    AddButton(FilterType::Item, TextData::Get(IDs::Item_Category).text);
    AddButton(FilterType::All, TextData::Get(IDs::All).text);
}

View::Thumb::SortButton& ExchangeBoothSortDialog::AddButton(FilterType type, const std::string& label) {
    const auto& original = type < FilterType::Card ? currencyButtonTemplate : sortButtonTemplate;
    engine::Node& copy = engine::Instantiate(*original->node, container.get());
    copy.name = engine::WriteText(type);
    copy.SetActive(true);
    auto& button = *copy.Get<View::Thumb::SortButton>();
    button.typeText->text = label;
    engine::Toggle& toggle = button.ToggleComponent();
    // Set before the subscription below, so that the starting state is not taken for a press.
    toggle.SetOn(filterType.contains(type));
    toggles.emplace_back(type, &toggle);
    toggle.Changed().Subscribe(this, [this, type](bool on) { SaveState(on, type); });
    return button;
}

void ExchangeBoothSortDialog::SaveState(bool isAdd, FilterType type) {
    // The SetOn calls below may announce a change and lead back here; without this check they
    // would alter the set while it is being shown.
    if (isFollowing)
        return;
    if (isAdd && type == FilterType::All)
        filterType.clear();
    // Adding a filter drops All, and removing the last one brings All back, so the set does not
    // stay empty. From {All}, adding Card gives {Card}; taking Card away gives {All} again.
    filterType.erase(isAdd ? FilterType::All : type);
    if (isAdd || filterType.empty())
        filterType.insert(isAdd ? type : FilterType::All);
    isFollowing = true;
    // Covers the pressed toggle too: if a lone All is switched off, the set still holds All and
    // this turns it back on.
    for (const auto& [own, toggle] : toggles)
        toggle->SetOn(filterType.contains(own));
    isFollowing = false;
    sortResetButton->interactable = !filterType.contains(FilterType::All);
}

void ExchangeBoothSortDialog::Show(std::function<void()> onConfirm) {
    closeAction = std::move(onConfirm);
    node->SetActive(true);
}

// Show has to come first, as it supplies the action that is called here.
void ExchangeBoothSortDialog::OnSuccessButton() {
    const bool isWhole = filterType.contains(FilterType::All);
    narrowText->color.a = isWhole ? 0.5f : 1;
    narrowImage->sprite = isWhole ? narrowOff : narrowOn;
    closeAction();
    node->SetActive(false);
}

bool ExchangeBoothSortDialog::Keeps(FilterType type, const ExchangeProductData& product) const {
    if (type >= FilterType::Card)
        return type == FilterType::All || type == KindOf(product);
    // Undoes the numbering of Init: 4 gives event 4 / 3 = 1 and content EVENT_ITEM_A_ID + 4 % 3,
    // one above the first. An event that Init did not record makes at() throw.
    const int place = static_cast<int>(type);
    return product.special_chapter_id == events.at(static_cast<size_t>(place / ItemsOfAnEvent)) &&
           product.from_content_id == EVENT_ITEM_A_ID + place % ItemsOfAnEvent;
}

std::vector<ExchangeProductData> ExchangeBoothSortDialog::GetSortingList(
    const std::vector<ExchangeProductData>& list) const {
    std::vector<ExchangeProductData> kept;
    // A card paid for with event currency can pass both that currency's filter and Card;
    // remembering its id lists it once, under the filter that comes first in the enum.
    std::set<int64_t> taken;
    for (const FilterType type : filterType)
        for (const ExchangeProductData& product : list)
            if (Keeps(type, product) && taken.insert(product.id).second)
                kept.push_back(product);
    return kept;
}

}  // namespace N7::ExchangeBooth
