#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "data/player/ItemData.h"
#include "engine/controls/Button.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/ScrollView.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"

namespace N7::UI {

enum class LayoutGroupType { Vertical, Horizontal };

// How the cells of a short list stand.
class LayoutGroupData {
public:
    LayoutGroupData(LayoutGroupType type, int spacing) : type(type), spacing(spacing) {}

    void Setpadding(int topBottom, int leftRight) { Setpadding(topBottom, topBottom, leftRight, leftRight); }
    void Setpadding(int top, int bottom, int left, int right) {
        padding = {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right),
                   static_cast<float>(bottom)};
    }
    LayoutGroupType Type() const { return type; }
    int Spacing() const { return spacing; }
    const engine::Padding& Paddings() const { return padding; }

private:
    LayoutGroupType type;
    int spacing;
    engine::Padding padding;
};

// A cell and what it shows.
class BaseCell : public engine::Component {
public:
    MEMBERS(BaseCell, Component)

    const std::any& Data() const { return data; }
    virtual void SetData(const std::any& d) { data = d; }

private:
    std::any data;
};

// An item in three lines, for developers.
class ItemCell : public BaseCell {
public:
    engine::Ref<engine::Text> info1, info2, info3;
    MEMBERS(ItemCell, BaseCell, info1, info2, info3)

    void SetData(const std::any& d) override;  // a Shared record of any kind of item
    virtual void SetData(const N7::Data::EnhancementItemData& item);
};

// A short list: a cell for each record, in a row or a column.
class BaseScrollRect : public engine::Component {
public:
    engine::Ref<engine::Node> container;
    engine::Ref<engine::Node> verticalScrollbar, horizontalScrollbar;
    engine::Vec2 verticalPivot{0.5f, 1}, horizontalPivot{0, 0.5f};
    MEMBERS(BaseScrollRect, Component, container, verticalScrollbar, horizontalScrollbar, verticalPivot,
            horizontalPivot)

    std::vector<engine::Ref<BaseCell>> cells;
    std::vector<std::function<void(const std::any& data)>> onTapCell;

    void Setup(const LayoutGroupData& d) { SetLayoutGroupData(d); }
    template <class T>
    void Setup(const std::vector<T>& models, BaseCell& original, const LayoutGroupData& d) {
        SetLayoutGroupData(d);
        SetCell(models, original);
    }
    void SetLayoutGroupData(const LayoutGroupData& d);
    // In place of the cells before.
    template <class T>
    void SetCell(const std::vector<T>& models, BaseCell& original) {
        DestroyCell();
        for (const T& model : models)
            AddCell(model, original);
    }
    engine::Stream<engine::Ref<BaseCell>> OnTapCellObservable() const { return onTapSubject; }
    void TapCell(const std::any& d, BaseCell& cell);
    void DestroyCell();
    void ResetAll();  // also forgets who listens to taps
    void SetPivot(engine::Vec2 pivot);
    void SetVertical(bool boo);

private:
    void AddCell(const std::any& model, BaseCell& original);

    engine::Subject<engine::Ref<BaseCell>> onTapSubject;
};

// A row with a title, a number, and marks for what is new.
class BasicItemView : public engine::Component {
public:
    engine::Ref<engine::Text> titleTxt, numberTxt;
    engine::Ref<engine::Image> newImg, badgeImg, picture;
    engine::Ref<engine::Button> button;
    MEMBERS(BasicItemView, Component, titleTxt, numberTxt, newImg, badgeImg, picture, button)

    void SetParam(const std::string& title, const std::string& number, bool isNew);
    void SetBadge(bool enable);
    bool IsBadge() const;
};

}  // namespace N7::UI
