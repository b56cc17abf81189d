/*
 * Shows long lists with a small ring of reused items. Setup wraps the typed data in Records and
 * calls Fill, which creates the items, sizes the content for all records and subscribes OnScroll.
 * On each move OnScroll finds the first line needed and gives records to the items whose turn it
 * is. SetLayout has to come before Setup, as buffer, content size and places are derived from its
 * values. Before a list is filled anew, RemoveAllItems clears the old items and their callbacks.
 */
#include "ui/lists/RecycleScrollView.h"

#include "engine/draw/Image.h"

std::string engine::TextForm<engine::Rect>::Write(const Rect& value) {
    return WriteText(std::vector<float>{value.min.x, value.min.y, value.size.x, value.size.y});
}

bool engine::TextForm<engine::Rect>::Read(Rect& value, std::string_view text) {
    std::vector<float> numbers;
    // `value` stays untouched unless there are exactly four numbers.
    if (!ReadText(numbers, text) || numbers.size() != 4)
        return false;
    value = {{numbers[0], numbers[1]}, {numbers[2], numbers[3]}};
    return true;
}

namespace N7::UI {

COMPONENT(RecycleScrollView)

void RecycleScrollView::IBaseItem::SetIndex(int index) {
    itemIndex = index;
    node->name += ":#" + std::to_string(index);
}

void RecycleScrollView::OnCreate() {
    if (!scrollRect)
        scrollRect = node->Get<engine::ScrollView>();
    scrollRect->horizontal = direction == Direction::Horizontal;
    scrollRect->vertical = direction == Direction::Vertical;
    scrollRect->Resized().Subscribe(this, [this] {
        if (!isFull || itemBufferCount >= BufferForView())
            return;
        // The refill may send the content back to its start, as RemoveAllItems does for y, so the
        // place is kept here and set again afterwards.
        const engine::Vec2 place = scrollRect->content->At();
        outgrown.Send();
        scrollRect->content->SetAt(place);
        scrollRect->Tell();
    });
}

void RecycleScrollView::SetLayout(int columns, int rows, int rowsBefore, engine::Rect cell, engine::Vec2 gap,
                                  engine::Padding margin) {
    col = columns;
    row = rows;
    offset = rowsBefore;
    cellRect = cell;
    spacing = gap;
    padding = margin;
    // Gaps between the items can be dragged too.
    scrollRect->content->GetOrAdd<engine::Image>().color = {1, 1, 1, 0};
}

engine::Vec2 RecycleScrollView::ContentSizeFor(size_t count) const {
    // Rounds up: 7 records in 2 columns need 4 lines.
    const int lines = static_cast<int>((count + Across() - 1) / Across());
    const engine::Vec2 cells = direction == Direction::Vertical
                                   ? engine::Vec2(static_cast<float>(col), static_cast<float>(lines))
                                   : engine::Vec2(static_cast<float>(lines), static_cast<float>(row));
    const engine::Vec2 margin{padding.left + padding.right, padding.top + padding.bottom};
    // There is one gap fewer than cells. An empty list has no lines and would count minus one gap,
    // hence the clamp to 0 below.
    const engine::Vec2 size = cellRect.size * cells + spacing * (cells - engine::Vec2(1, 1)) + margin;
    return {std::max(0.0f, size.x), std::max(0.0f, size.y)};
}

engine::Vec2 RecycleScrollView::PlaceOf(int index) const {
    const int line = index / Across(), place = index % Across();
    const engine::Vec2 cell = direction == Direction::Vertical
                                  ? engine::Vec2(static_cast<float>(place), static_cast<float>(line))
                                  : engine::Vec2(static_cast<float>(line), static_cast<float>(place));
    const engine::Vec2 corner = cell * (cellRect.size + spacing) + engine::Vec2(padding.left, padding.top);
    // Lines run downwards, so y is negative. Subtracting the cell's min moves from the cell's
    // corner to the item's own point.
    return {corner.x - cellRect.min.x, -corner.y - cellRect.min.y};
}

int RecycleScrollView::BufferForView() const {
    const bool isVertical = direction == Direction::Vertical;
    const engine::Vec2 pitch = cellRect.size + spacing, view = scrollRect->Viewport()->Size();
    const float inSight = isVertical ? view.y / pitch.y : view.x / pitch.x;
    // One more, as the first and the last may be cut.
    const int needed = std::isfinite(inSight) ? static_cast<int>(std::ceil(inSight)) + 1 + offset : 0;
    return Across() * std::max({1, isVertical ? row : col, needed});
}

RecycleScrollView::Buffer RecycleScrollView::Fill(Records records, IBaseItem& original) {
    engine::Node& content = *scrollRect->content;
    // Rows and columns of the layout are for lists without a buffer.
    for (auto* arranger : content.GetAll<engine::Arranger>())
        arranger->SetEnabled(false);

    const size_t count = records.count();
    itemBufferCount = BufferForView();
    isFull = static_cast<int>(count) > itemBufferCount;
    Buffer items;
    for (int i = 0; i < std::min(itemBufferCount, static_cast<int>(count)); ++i) {
        items.emplace_back(engine::Instantiate(engine::Ref<IBaseItem>(&original), &content));
        items.back()->node->SetActive(true);
        items.back()->SetIndex(i);
    }
    // The content has the size of the whole list although few items exist, so the scroll range
    // fits all records.
    content.SetAnchoring({{0, 1}, {0, 1}, {0, 1}, {}, ContentSizeFor(count)});
    // The callback holds its own copies of the records and item references. It lasts until
    // RemoveAllItems forgets the listeners; without that, a second filling would leave both
    // callbacks at work.
    scrollRect->Moved().Subscribe(this, [this, records, items] { OnScroll(records, items); });
    OnScroll(records, items);
    return items;
}

void RecycleScrollView::OnScroll(const Records& records, const Buffer& items) {
    const engine::Vec2 at = scrollRect->content->At(), pitch = cellRect.size + spacing;
    const float passed = direction == Direction::Vertical ? (at.y + cellRect.min.y + padding.top) / pitch.y
                                                          : (cellRect.min.x - at.x + padding.left) / pitch.x;
    const int count = static_cast<int>(records.count());
    // A pull beyond the start gives a negative number, which becomes 0; the upper bound keeps the
    // cast to int in range.
    const int lines =
        std::isfinite(passed) ? static_cast<int>(std::floor(std::clamp(passed, 0.0f, 1e6f))) : 0;
    const int first = Across() * std::max(0, lines - offset);
    for (int i = first; i < std::min(count, first + itemBufferCount); ++i) {
        // A record always falls to the same item: with 16 items, record 17 goes to item 1 once
        // record 1 has left the window. Items still in the window thus keep their record.
        const size_t place = i % itemBufferCount;
        if (place >= items.size() || !items[place])
            continue;
        IBaseItem& item = *items[place];
        // Only a changed record is shown again. Reset() sets the index to -1, which forces this
        // for an item whose data has changed.
        if (item.DataIndex() != i) {
            records.show(item, i);
            item.SetDataIndex(i);
        }
        if (const engine::Vec3 there(PlaceOf(i), 0); item.node->Position() != there)
            item.node->SetPosition(there);
    }
}

void RecycleScrollView::RemoveAllItems() {
    isFull = false;
    // Comes before the items are destroyed and the content is moved, so the old callback can't run
    // for items on their way out.
    scrollRect->ForgetListeners();
    scrollRect->Stop();
    engine::Node& content = *scrollRect->content;
    // Walks a copy, so that destroying a child can't disturb the loop.
    for (engine::Node* child : std::vector(content.Children().begin(), content.Children().end()))
        engine::Destroy(child);
    content.SetAt({content.At().x, 0});
    content.SetSize({content.Size().x, 0});
}

void RecycleScrollView::JumpToY(float y, bool relative) {
    engine::Node& content = *scrollRect->content;
    // Nothing is clamped here: a y beyond the content's ends is passed on as it is.
    content.SetAt({content.At().x, relative ? content.At().y + y : y});
}

void RecycleScrollView::JumpToX(float x, bool relative) {
    engine::Node& content = *scrollRect->content;
    content.SetAt({relative ? content.At().x + x : x, content.At().y});
}

void RecycleScrollView::SetLoading(bool show) {
    if (loadingItem)
        loadingItem->SetLoading(show);
}

}  // namespace N7::UI

namespace N7::View {

COMPONENT(RecycleScrollContainer)

void RecycleScrollContainer::SetCounter(int min, int max) {
    minCountTxt->text = std::to_string(min);
    maxCountTxt->text = std::to_string(max);
}

}  // namespace N7::View
