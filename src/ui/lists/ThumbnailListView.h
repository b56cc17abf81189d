#pragma once

#include <string>
#include <vector>

#include "ui/dialogs/ModalObject.h"
#include "ui/lists/MenuButton.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::View::Thumb {

// One card, accessory or item of a grid.
template <class T>
class BaseThumb : public UI::RecycleScrollView::BaseItem<T> {
public:
    MEMBERS(BaseThumb, UI::RecycleScrollView::BaseItem<T>)

    virtual void HideTextItem() { ShowTexts(false); }
    virtual void ShowTextItem() { ShowTexts(true); }

private:
    void ShowTexts(bool show) {
        for (auto* text : this->node->template GetAllInChildren<engine::Text>(true))
            text->node->SetActive(show);
    }
};

// A grid with a menu: which way it is sorted, the panel that sorts and filters it, and what its thumbnails
// tell.
class ThumbnailListView : public UI::RecycleScrollView {
public:
    enum class OrderType { Ascending, Descending };
    using IDs = Utils::TextData::IDs;
    template <class T>
    using Thumbs = std::vector<engine::Ref<BaseThumb<T>>>;

    engine::Ref<engine::Text> countTxt;  // for the screen to fill
    engine::Ref<MenuButton> chgOrderButton, openSettingViewButton, changeParameterButton;
    engine::Template settingViewTemplate;  // what `settingView` is made of
    engine::Template scrollbarTemplate;    // in place of the list's own bar
    MEMBERS(ThumbnailListView, RecycleScrollView, countTxt, chgOrderButton, openSettingViewButton,
            changeParameterButton, settingViewTemplate, scrollbarTemplate)
    ACTIONS(OpenSetting)

    Modal settingView;
    OrderType orderType = OrderType::Ascending;

    engine::Stream<OrderType> AsChangeOrderObservable() const { return onChangeOrder; }
    void SetMenu(OrderType type);
    void SetMenuButton();
    void SetOpenChgOrderButtonText(OrderType type);
    void SetOpenListDetailViewButtonText(IDs id) { openSettingViewButton->SetTextDataId(id); }
    template <class T>
    void SetOpenListDetailViewButtonText(const T& type) {
        openSettingViewButton->SetType(type);
    }
    void SetChangeParameterButtonText(IDs id) {
        if (changeParameterButton)
            changeParameterButton->SetTextDataId(id);
    }
    template <class T>
    void SetChangeParameterButtonText(const T& type) {
        if (changeParameterButton)
            changeParameterButton->SetType(type);
    }
    void SetChangeParameter(std::function<void()> changeFunc);  // nothing: there is nothing to change
    void TapchgOrderButton();
    void OpenSetting();
    void SetTutorial();  // nothing but the thumbnails can be touched
    void CloseDetail() {}

    // Below 0: a comes first, in the present order.
    template <class T>
    int GetSortResult(const T& a, const T& b) const {
        const int ascending = a < b ? -1 : b < a ? 1 : 0;
        return orderType == OrderType::Ascending ? ascending : -ascending;
    }

    // Fills the list anew and keeps its place, unless it was at its very end.
    template <class T>
    Thumbs<T> SetThumbnail(const engine::Shared<std::vector<T>>& models, BaseThumb<T>& original) {
        const float place = PlaceToKeep();
        RemoveAllItems();
        Thumbs<T> thumbs;
        for (const auto& item : Setup(models, static_cast<BaseItem<T>&>(original)))
            thumbs.emplace_back(static_cast<BaseThumb<T>*>(item.get()));
        scrollRect->SetVertical(place);
        scrollRect->Tell();
        return thumbs;
    }

    void OnCreate() override;

private:
    float PlaceToKeep() const;

    engine::Subject<OrderType> onChangeOrder;
};

ENUM_NAMES(ThumbnailListView::OrderType, Ascending, Descending)

}  // namespace N7::View::Thumb
