#pragma once

#include <functional>
#include <set>

#include "engine/controls/Button.h"
#include "features/exchange/ExchangeBooth.h"
#include "ui/lists/SortButton.h"

namespace N7::ExchangeBooth {

enum class FilterType : int32_t {
    EventItemA,
    EventItemB,
    EventItemC,
    EventItem2A,
    EventItem2B,
    EventItem2C,
    EventItem3A,
    EventItem3B,
    EventItem3C,
    Card,
    Story,
    Item,
    All
};
ENUM_NAMES(FilterType, EventItemA, EventItemB, EventItemC, EventItem2A, EventItem2B, EventItem2C, EventItem3A,
           EventItem3B, EventItem3C, Card, Story, Item, All)

// The panel that narrows the lists. Its choice holds for all tabs, and for one visit.
class ExchangeBoothSortDialog : public engine::Component {
public:
    engine::Ref<View::Thumb::SortButton> sortButtonTemplate, currencyButtonTemplate;
    engine::Ref<engine::Text> currencyName;  // in its template: the next copy takes it along
    engine::Ref<engine::Button> sortResetButton;
    engine::Ref<engine::Node> container;
    // The lamp that shines while the lists are narrowed.
    engine::Ref<engine::Text> narrowText;
    engine::Ref<engine::Image> narrowImage;
    engine::Sprite narrowOn, narrowOff;
    MEMBERS(ExchangeBoothSortDialog, Component,
            required(sortButtonTemplate, currencyButtonTemplate, currencyName, sortResetButton, container,
                     narrowText, narrowImage),
            narrowOn, narrowOff)
    ACTIONS(OnSuccessButton, OnCloseButton, Reset)

    void Init(const std::vector<ExchangeBooth>& exchangeBooths);
    void Show(std::function<void()> onConfirm);
    // What the choice lets through, kind by kind.
    std::vector<ExchangeProductData> GetSortingList(const std::vector<ExchangeProductData>& list) const;

    void OnSuccessButton();
    void OnCloseButton() { node->SetActive(false); }
    void Reset() { SaveState(true, FilterType::All); }

private:
    View::Thumb::SortButton& AddButton(FilterType type, const std::string& label);
    void SaveState(bool isAdd, FilterType type);
    bool Keeps(FilterType type, const ExchangeProductData& product) const;

    std::set<FilterType> filterType{FilterType::All};
    std::vector<int64_t> events;  // their chapters, by tab
    std::vector<std::pair<FilterType, engine::Ref<engine::Toggle>>> toggles;
    std::function<void()> closeAction;
    bool isFollowing = false;  // the toggles are being set, not pressed
};

}  // namespace N7::ExchangeBooth
