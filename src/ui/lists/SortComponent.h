#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/controls/LayoutGroups.h"
#include "engine/controls/Toggle.h"

namespace engine {
class Text;
}
namespace N7::View::Thumb {
class SortButton;
}

// One group of buttons in the sort and filter panel, with its headings.
class SortComponent : public engine::Component {
public:
    using SortButton = N7::View::Thumb::SortButton;

    engine::Ref<engine::ToggleGroup> toggleGroup;
    engine::Ref<engine::Node> buttonArea;
    engine::Ref<engine::Node> headLine, underLine;  // hidden until there is something to read
    engine::Ref<engine::Text> headLineTitle, underLineTitle;
    engine::Ref<engine::Grid> grid;
    MEMBERS(SortComponent, Component, toggleGroup, buttonArea, headLine, underLine, headLineTitle,
            underLineTitle, grid)

    const engine::EnumTable* sortType = nullptr;  // the enumeration that it filters by; none: it sorts

    // Without those that are hidden.
    std::vector<SortButton*> GetSortButtons() const;
    void SetSize(float buttonSize, int column);
    void Setup(const std::string& title,
               const std::function<void(engine::ToggleGroup&, engine::Node&)>& setup,
               const std::string& headLineTitleText);
    // "All" goes with no other choice.
    template <class T>
    void SetComponentSprite(const std::vector<T>& list) {
        SetComponentSpriteImpl(sortType && std::ranges::any_of(list, [](const T& value) {
                                   return engine::WriteText(value) == "All";
                               }));
    }
    void SetComponentSpriteImpl(bool isAll);
};
