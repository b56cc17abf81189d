#pragma once

#include <string>

#include "app/text/TextData.h"
#include "data/master/MasterEnumerations.h"
#include "engine/draw/Text.h"
#include "ui/lists/ToggleTab.h"

namespace N7::View::Thumb {

// A toggle with a word on it. While it is on its picture is gone and what lies behind it shows.
class MenuToggle : public Utils::BaseButton<MenuToggle> {
public:
    engine::Ref<engine::Text> typeText;
    engine::Ref<engine::Toggle> toggle;  // none: the node's own
    engine::Color offColor, onColor;     // of the word
    MEMBERS(MenuToggle, BaseButton, typeText, toggle, offColor, onColor)

    engine::Toggle& ToggleComponent();
    void SetTextDataId(Utils::TextData::IDs id) { SetText(Utils::TextData::Get(id).text); }
    // The value's own name.
    template <class T>
    void SetType(const T& type) {
        SetText(engine::WriteText(type));
    }

    void OnCreate() override;

protected:
    void SetText(const std::string& text) { typeText->text = text; }
};

// A button of a list's menu.
class MenuButton : public Utils::BaseButton<MenuButton> {
public:
    engine::Ref<engine::Text> typeText;
    engine::Ref<engine::Button> button;  // none: the node's own
    MEMBERS(MenuButton, BaseButton, typeText, button)

    engine::Button& Own();
    void SetTextDataId(Utils::TextData::IDs id) { typeText->text = Utils::TextData::Get(id).text; }
    template <class T>
    void SetType(const T& type) {
        typeText->text = engine::WriteText(type);
    }
    // In place of whatever a press did before.
    void SetClick(const engine::Object* owner, std::function<void()> click);
};

// A toggle for one element, in its colour. On no screen yet.
class FilterButton : public MenuToggle {
public:
    engine::Ref<engine::Image> elementIcon;
    MEMBERS(FilterButton, MenuToggle, elementIcon)

    void SetElement(N7::Data::Element e);
};

// Tells whether filters narrow a list: dim while they don't.
class NarrowIconView : public engine::Component {
public:
    engine::Ref<engine::Text> narrowText;
    engine::Ref<engine::Image> narrowImage;
    engine::Sprite narrowOn, narrowOff;
    MEMBERS(NarrowIconView, Component, narrowText, narrowImage, narrowOn, narrowOff)

    void SetActive(bool active);  // true: the whole list shows
};

}  // namespace N7::View::Thumb
