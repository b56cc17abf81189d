#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/controls/LayoutGroups.h"
#include "engine/controls/ScrollView.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"
#include "ui/overlays/UILoading.h"

// Text form: x, y, width and height.
template <>
struct engine::TextForm<engine::Rect> {
    static std::string Write(const Rect& value);
    static bool Read(Rect& value, std::string_view text);
};

namespace N7::UI {

// Shows a list of any length as a grid of equal cells, with only as many items as its buffer has places:
// those of the layout, or more where they don't fill the view. What scrolls out of sight on one side comes
// back on the other with the next record.
class RecycleScrollView : public engine::Component {
public:
    enum class Direction { Vertical, Horizontal };

    // An item's place in the buffer, and the record that it shows: -1 for none yet.
    class IBaseItem : public engine::Component {
    public:
        MEMBERS(IBaseItem, Component)

        virtual int ItemIndex() const { return itemIndex; }
        virtual int DataIndex() const { return dataIndex; }
        void SetDataIndex(int index) { dataIndex = index; }
        // Has the item get its record again when the list next moves.
        virtual void Reset() { dataIndex = -1; }
        virtual void SetIndex(int index);

    private:
        int itemIndex = 0, dataIndex = -1;
    };
    template <class T>
    struct IView {
        virtual ~IView() = default;
        virtual void SetData(const T& data) = 0;
    };
    template <class T>
    class BaseItem : public IBaseItem, public IView<T> {
    public:
        MEMBERS(BaseItem, IBaseItem)
    };
    template <class T>
    using Items = std::vector<engine::Ref<BaseItem<T>>>;

    Direction direction = Direction::Vertical;
    engine::Ref<engine::ScrollView> scrollRect;
    int offset = 2;  // rows (in a horizontal list columns) that are kept ready before the first in sight
    int col = 2, row = 3;   // the buffer; across the list also the grid
    engine::Rect cellRect;  // the cell's size, and where in it the item's own point lies
    engine::Vec2 spacing;
    engine::Padding padding;
    engine::Ref<Utils::UILoading> loadingItem;
    MEMBERS(RecycleScrollView, Component, direction, scrollRect, offset, col, row, cellRect, spacing, padding,
            loadingItem)

    int itemBufferCount = 0;

    void SetLayout(int columns, int rows, int rowsBefore, engine::Rect cell, engine::Vec2 gap,
                   engine::Padding margin);

    // Fills the list. When the number of records changes, call RemoveAllItems first and then this again;
    // other changes of the list show as soon as the items in question get their record anew.
    template <class T>
    Items<T> Setup(const engine::Shared<std::vector<T>>& data, BaseItem<T>& original);
    template <class T>
    Items<T> Setup(std::vector<T> data, BaseItem<T>& original) {
        return Setup(engine::MakeShared<std::vector<T>>(std::move(data)), original);
    }
    // Also ends all that listens to the scroll view.
    void RemoveAllItems();
    // The view has become longer than the items reach: whoever filled the list does so anew. It keeps its
    // place.
    engine::Stream<> Outgrown() const { return outgrown; }

    // Canvas units from the start of the list, or from where it stands.
    void JumpToY(float y, bool relative);
    void JumpToX(float x, bool relative);
    void SetLoading(bool show);

    template <class T>
    static T& Create(T& original) {
        return *engine::Instantiate(engine::Ref<T>(&original));
    }

    void OnCreate() override;

private:
    struct Records {
        std::function<size_t()> count;
        std::function<void(IBaseItem& item, size_t index)> show;
    };
    using Buffer = std::vector<engine::Ref<IBaseItem>>;

    Buffer Fill(Records records, IBaseItem& original);
    int BufferForView() const;
    void OnScroll(const Records& records, const Buffer& items);
    engine::Vec2 ContentSizeFor(size_t count) const;
    // In the order of the records: down the columns of a horizontal list, else along the rows.
    engine::Vec2 PlaceOf(int index) const;
    // How many records lie side by side across the list.
    int Across() const { return std::max(1, direction == Direction::Vertical ? col : row); }

    bool isFull = false;  // there are more records than items
    engine::Subject<> outgrown;
};

ENUM_NAMES(RecycleScrollView::Direction, Vertical, Horizontal)

template <class T>
RecycleScrollView::Items<T> RecycleScrollView::Setup(const engine::Shared<std::vector<T>>& data,
                                                     BaseItem<T>& original) {
    Items<T> items;
    const auto show = [data](IBaseItem& item, size_t index) {
        static_cast<BaseItem<T>&>(item).SetData((*data)[index]);
    };
    for (const auto& item : Fill({[data] { return data->size(); }, show}, original))
        items.emplace_back(static_cast<BaseItem<T>*>(item.get()));
    return items;
}

}  // namespace N7::UI

namespace N7::View {

// A panel with one such list, its title, and how many of how many there are.
class RecycleScrollContainer : public engine::Component {
public:
    engine::Ref<engine::Text> maxCountTxt, minCountTxt, titleTxt;
    engine::Ref<UI::RecycleScrollView> recScroll;
    MEMBERS(RecycleScrollContainer, Component, maxCountTxt, minCountTxt, titleTxt, recScroll)

    virtual void SetCounter(int min, int max);
};

}  // namespace N7::View
