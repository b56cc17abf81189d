/*
 * Builds short lists by copying a template cell for each record into a container laid out as a
 * column or row, and reports taps. Setup sets the layout, then SetCell clears the container and
 * adds the cells through AddCell, which gives each its data and a click handler. A click goes to
 * TapCell, which tells the stream first and then the listeners in onTapCell. SetCell keeps those
 * listeners, while ResetAll drops them.
 */
#include "ui/lists/BaseScrollRect.h"

#include "app/text/Format.h"
#include "data/master/ItemTables.h"

using N7::Data::EnhancementItemData;
using N7::Data::EvolutionItemData;
using N7::Data::OrEmpty;
using N7::Data::RoomItemData;

namespace N7::UI {

COMPONENT(ItemCell)
COMPONENT(BaseScrollRect)
COMPONENT(BasicItemView)

namespace {

template <class Item>
std::string NameOf(const Item& item, int count) {
    const auto master = item.MasterData();
    return Format("名前:{0} 所持数:{1}", master ? OrEmpty(master->name) : "", count);
}

// Null for another kind of record, and for none.
template <class Item>
const Item* As(const std::any& data) {
    // The cast matches the exact type in the any, so a model must be a Shared record and not the
    // plain record.
    const auto* record = std::any_cast<engine::Shared<Item>>(&data);
    return record ? record->get() : nullptr;
}

}  // namespace

void BaseScrollRect::SetLayoutGroupData(const LayoutGroupData& d) {
    const bool vertical = d.Type() == LayoutGroupType::Vertical;
    // A container used in the other direction before still has its old layout; that goes, so that
    // one layout is left in charge.
    for (auto* other : container->GetAll<engine::Line>())
        if ((dynamic_cast<engine::Column*>(other) != nullptr) != vertical)
            engine::Destroy(other);
    engine::Line& line = vertical ? static_cast<engine::Line&>(container->GetOrAdd<engine::Column>())
                                  : container->GetOrAdd<engine::Row>();
    line.spacing = static_cast<float>(d.Spacing());
    line.padding = d.Paddings();
    SetPivot(vertical ? verticalPivot : horizontalPivot);
    SetVertical(vertical);
}

void BaseScrollRect::AddCell(const std::any& model, BaseCell& original) {
    auto& cell = *engine::Instantiate(engine::Ref<BaseCell>(&original), container.get());
    // The template may be inactive, and its copy would be too.
    cell.node->SetActive(true);
    cell.SetData(model);
    // The handler holds its own copy of the model, so the list of models need not outlive SetCell.
    cell.node->GetOrAdd<engine::Button>().Clicked().Subscribe(
        &cell, engine::WhenAlive(this, [this, model, &cell](engine::Unit) { TapCell(model, cell); }));
    cells.emplace_back(&cell);
}

void BaseScrollRect::TapCell(const std::any& d, BaseCell& cell) {
    onTapSubject.Send(&cell);
    // A copy is walked, since a listener may add to onTapCell or clear it through ResetAll.
    for (const auto& listener : std::vector(onTapCell))
        listener(d);
}

void BaseScrollRect::DestroyCell() {
    // Destroying may change the child list, so a copy is walked. Whatever stands in the container
    // goes, not only cells.
    for (engine::Node* child : std::vector(container->Children().begin(), container->Children().end()))
        engine::Destroy(child);
    std::erase_if(cells, [](const auto& cell) { return !cell; });
}

void BaseScrollRect::ResetAll() {
    DestroyCell();
    onTapCell.clear();
}

void BaseScrollRect::SetPivot(engine::Vec2 pivot) {
    engine::Anchoring anchoring = container->GetAnchoring();
    anchoring.pivot = pivot;
    container->SetAnchoring(anchoring);
}

void BaseScrollRect::SetVertical(bool boo) {
    auto* scroll = node->Get<engine::ScrollView>();
    scroll->vertical = boo;
    scroll->horizontal = !boo;
    if (verticalScrollbar)
        verticalScrollbar->SetActive(boo);
    if (horizontalScrollbar)
        horizontalScrollbar->SetActive(!boo);
}

void ItemCell::SetData(const std::any& d) {
    BaseCell::SetData(d);
    const auto show = [this](const auto& item, int count, const std::string& more) {
        info1->text = std::to_string(item.id);
        info2->text = NameOf(item, count);
        info3->text = more;
    };
    // This kind takes the virtual overload, so a derived cell can show it its own way. A record of
    // no known kind leaves the texts as they were.
    if (const auto* food = As<EnhancementItemData>(d)) {
        SetData(*food);
    } else if (const auto* evolution = As<EvolutionItemData>(d)) {
        show(*evolution, evolution->GetDisplayQuantity(), "");
    } else if (const auto* furniture = As<RoomItemData>(d)) {
        const auto master = furniture->MasterData();
        show(*furniture, furniture->quantity, master ? OrEmpty(master->description) : "");
    }
}

void ItemCell::SetData(const EnhancementItemData& item) {
    info1->text = std::to_string(item.id);
    info2->text = NameOf(item, item.GetDisplayQuantity());
}

void BasicItemView::SetParam(const std::string& title, const std::string& number, bool isNew) {
    titleTxt->text = title;
    numberTxt->text = number;
    newImg->node->SetActive(isNew);
}

void BasicItemView::SetBadge(bool enable) {
    badgeImg->node->SetActive(enable);
}

bool BasicItemView::IsBadge() const {
    return badgeImg->node->IsActive();
}

}  // namespace N7::UI
