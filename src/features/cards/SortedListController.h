#pragma once

#include <array>
#include <vector>

#include "engine/draw/Image.h"
#include "features/cards/ListChoices.h"
#include "features/common/ScrollBack.h"
#include "ui/lists/BaseThumbnailListController.h"
#include "ui/lists/EmptyScrollPlaceholder.h"

// A grid of cards or charms that the player sorts and filters in a panel; Cancel there takes everything back.
// A list may hold one empty record: a cell that always comes first. Derived classes say what there is to
// choose, and how records compare.
template <class Record>
class SortedListController : public N7::View::Thumb::BaseThumbnailListController<engine::Shared<Record>> {
public:
    using Base = N7::View::Thumb::BaseThumbnailListController<engine::Shared<Record>>;
    using Entry = engine::Shared<Record>;
    using Entries = std::vector<Entry>;
    using SettingView = N7::View::Thumb::SettingView;
    using typename Base::Models;
    using typename Base::Thumb;
    using typename Base::Thumbs;

    bool ignoreHardcoding = false;  // the view's own cells count
    engine::Ref<engine::Text> narrowText;
    engine::Ref<engine::Image> narrowImage;
    engine::Sprite narrowOn, narrowOff;  // whether filters narrow the list
    MEMBERS(SortedListController, Base, ignoreHardcoding, narrowText, narrowImage, narrowOn, narrowOff)

    const Models& Data() const { return this->data; }
    const Entries& SortedData() const { return sortedData; }  // without the empty record
    // Nothing is filtered out.
    bool CheckInit() { return std::ranges::all_of(Filters(), &ListFilter::IsAll); }
    // The player's records as they are now; those that he no longer has are dropped.
    void Refresh();
    // Other records in the same order, under the same filters, and as far down as before.
    void Exchange(Entries entries);
    // Order and filters, for a screen that the player comes back to. Nothing before the list was filled.
    std::any Place();
    // After the list was filled; nothing changes without a place.
    void ReturnTo(const std::any& place);
    // The next value below the cells.
    void ShowChangeParameter();
    // Each time the panel has been filled, for the screen to add its own.
    engine::Stream<engine::Ref<SettingView>> AsSetupSettingViewObserver() const { return onSetupSettingView; }

    Thumbs SetThumbnail(const Models& models, Thumb& original) override;

protected:
    using OrderType = N7::View::Thumb::ThumbnailListView::OrderType;
    using SortKey = std::array<int64_t, 7>;  // the smaller one comes first

    // Begins anew, with the first of the values below the cells.
    void Fill(Entries entries, OrderType order);
    // For a part of a key that turns with the order button.
    int64_t Directed(int64_t value) const {
        return this->view->orderType == OrderType::Ascending ? value : ~value;
    }

    virtual ListSort& Sort() = 0;
    virtual std::vector<ListFilter*> Filters() = 0;  // in the order of the panel
    virtual std::span<const SettingView::IDs> ParameterLabels() const = 0;
    virtual SortKey KeyOf(const Record& record) const = 0;
    virtual bool Passes(const Record& record) const = 0;
    // Among the sorted records, but not in the grid.
    virtual bool IsLeftOut(const Record&) const { return false; }
    virtual Entry Current(const Record& record) const = 0;
    virtual Thumb& Original() const = 0;
    // A new cell, and its record if it has one: it is to be dressed now and after each fill.
    virtual void Adopt(Thumb& cell, const Entry& shown) = 0;

    int parameter = 0;

private:
    struct Left {
        std::vector<std::any> choices;
        OrderType order;
        int parameter;
    };

    Entries Arranged(const Entries& entries);
    void Rebuild();
    std::vector<ListChoice*> Choices();
    Modal MakePanel();
    void Build(SettingView& panel);

    Entries sortedData;
    engine::Subscription growing;
    engine::Subject<engine::Ref<SettingView>> onSetupSettingView;
};

template <class Record>
void SortedListController<Record>::Fill(Entries entries, OrderType order) {
    this->data = engine::MakeShared<Entries>(std::move(entries));
    parameter = 0;
    this->view->SetMenu(order);
    this->view->SetChangeParameter([this] { ShowChangeParameter(); });
    this->view->settingView = MakePanel();
    if (!growing.IsActive())
        growing = this->view->Outgrown().Subscribe(this, [this] { Rebuild(); });
    Rebuild();
}

template <class Record>
void SortedListController<Record>::Refresh() {
    Entries now;
    for (const Entry& entry : *this->data)
        if (const Entry own = entry ? Current(*entry) : nullptr; own || !entry)
            now.push_back(own);
    Exchange(std::move(now));
}

template <class Record>
void SortedListController<Record>::Exchange(Entries entries) {
    const float scrolled = this->view->scrollRect->Scrolled().y;
    this->data = engine::MakeShared<Entries>(std::move(entries));
    Rebuild();
    N7::View::ScrollBackTo(*this->view, scrolled);
}

template <class Record>
std::any SortedListController<Record>::Place() {
    if (!this->data)
        return {};
    Left left{{}, this->view->orderType, parameter};
    for (const ListChoice* choice : Choices())
        left.choices.push_back(choice->Chosen());
    return left;
}

template <class Record>
void SortedListController<Record>::ReturnTo(const std::any& place) {
    const auto* left = std::any_cast<Left>(&place);
    if (!left)
        return;
    auto before = left->choices.begin();
    for (ListChoice* choice : Choices())
        choice->ChooseAgain(*before++);
    this->view->SetMenu(left->order);
    parameter = left->parameter;
    Rebuild();
}

template <class Record>
void SortedListController<Record>::ShowChangeParameter() {
    parameter = (parameter + 1) % static_cast<int>(ParameterLabels().size());
    Rebuild();
}

template <class Record>
void SortedListController<Record>::Rebuild() {
    SetThumbnail(this->data, Original());
    this->view->SetOpenListDetailViewButtonText(Sort().Label());
    this->view->SetChangeParameterButtonText(ParameterLabels()[parameter]);
    if (!narrowText || !narrowImage)
        return;
    narrowText->color.a = CheckInit() ? 0.5f : 1;
    narrowImage->sprite = CheckInit() ? narrowOff : narrowOn;
}

// Each record's key is worked out once: it takes a look into the tables.
template <class Record>
auto SortedListController<Record>::Arranged(const Entries& entries) -> Entries {
    const bool isFiltered = !CheckInit();
    std::vector<SortKey> keys(entries.size());
    std::vector<size_t> order;
    for (size_t i = 0; i < entries.size(); ++i)
        if (entries[i] && (!isFiltered || Passes(*entries[i]))) {
            keys[i] = KeyOf(*entries[i]);
            order.push_back(i);
        }
    std::ranges::stable_sort(order, [&](size_t one, size_t other) { return keys[one] < keys[other]; });
    Entries arranged;
    arranged.reserve(order.size());
    for (const size_t index : order)
        arranged.push_back(entries[index]);
    return arranged;
}

template <class Record>
auto SortedListController<Record>::SetThumbnail(const Models& models, Thumb& original) -> Thumbs {
    sortedData = Arranged(*models);
    const auto shown = engine::MakeShared<Entries>();
    if (std::ranges::any_of(*models, [](const Entry& entry) { return !entry; }))
        shown->push_back(nullptr);
    N7::Utils::EmptyScrollPlaceholderExtension::SetupPlaceHolder(*this->view->scrollRect, {},
                                                                 static_cast<int>(shown->size()));
    for (const Entry& entry : sortedData)
        if (!IsLeftOut(*entry))
            shown->push_back(entry);
    const auto countOf = [](const Entries& entries) {
        return std::to_string(std::ssize(entries) - std::ranges::count(entries, Entry()));
    };
    if (this->view->countTxt)
        this->view->countTxt->text = countOf(*shown) + "/" + countOf(*this->data);

    const Thumbs cells = Base::SetThumbnail(shown, original);
    for (const auto& cell : cells) {
        const auto index = static_cast<size_t>(cell->DataIndex());
        Adopt(*cell, index < shown->size() ? (*shown)[index] : nullptr);
    }
    return cells;
}

template <class Record>
std::vector<ListChoice*> SortedListController<Record>::Choices() {
    std::vector<ListChoice*> choices{&Sort()};
    std::ranges::copy(Filters(), std::back_inserter(choices));
    return choices;
}

template <class Record>
Modal SortedListController<Record>::MakePanel() {
    const auto open = [this](ModalComponents& parts, const auto&, const auto&) {
        std::ranges::for_each(Choices(), &ListChoice::Remember);
        Build(*parts["base"]->FetchComponent<SettingView>());
    };
    return ModalObject::CreateModal(this->view->settingViewTemplate.path)
        ->OnInit(engine::WhenAlive(this, open))
        ->OnSuccess(engine::WhenAlive(this, [this](ModalComponents&) { Rebuild(); }))
        ->OnCancel(engine::WhenAlive(this, [this] {
            std::ranges::for_each(Choices(), &ListChoice::Restore);
            Exchange(*this->data);  // records that came meanwhile were put by what was half chosen
        }));
}

template <class Record>
void SortedListController<Record>::Build(SettingView& panel) {
    const auto offerReset = [this, &panel] { panel.SetState(!CheckInit()); };
    panel.Clear();
    Sort().Insert(panel, "表示順", {});
    std::string headLine = "絞り込み";
    for (ListFilter* filter : Filters())
        filter->Insert(panel, std::exchange(headLine, ""), offerReset);
    panel.SetReset(engine::WhenAlive(this, [this, &panel] {
        std::ranges::for_each(Filters(), &ListFilter::Reset);
        Build(panel);
    }));
    offerReset();
    onSetupSettingView.Send(&panel);
}
