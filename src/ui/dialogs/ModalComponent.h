#pragma once

#include <string>

#include "app/text/TextData.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace engine {
class Text;
}

// A part of a dialog that the game addresses by name.
class ModalComponent : public engine::Component {
public:
    enum class ComponentTypeEnum {
        Invalid,
        Button,
        TextInput,
        ToggleGroup,
        Toggle,
        Slider,
        DropDown,
        Text,
        ModalBase,
        WebPage
    };
    // What pressing it does to the dialog.
    enum class ComponentDissmissEnum {
        None,
        Success,
        Cancel,  // the back key stands for any of these that shows
        Fail     // pressing it does nothing, but a tap beside the dialog takes it for an answer
    };

    std::string componentName;  // empty: the node's name
    ComponentTypeEnum componentType = ComponentTypeEnum::Invalid;
    ComponentDissmissEnum componentDismiss = ComponentDissmissEnum::None;
    engine::Ref<engine::Component> componentItem;  // what it stands for, if that is not on the same node
    MEMBERS(ModalComponent, Component, componentName, componentType, componentDismiss, componentItem)

    const std::string& Name() const { return componentName.empty() ? node->name : componentName; }

    // The button, text or dialog class behind it; using what is not there throws.
    template <class T>
    engine::Ref<T> FetchComponent() const {
        if (T* item = dynamic_cast<T*>(componentItem.get()))
            return item;
        return node->Get<T>();
    }
    // Its own text, or the first one below it: the words on a button.
    engine::Ref<engine::Text> Caption() const;
    void SetText(const std::string& text) const;
    void SetText(N7::Utils::TextData::IDs id) const;
};

ENUM_NAMES(ModalComponent::ComponentTypeEnum, Invalid, Button, TextInput, ToggleGroup, Toggle, Slider,
           DropDown, Text, ModalBase, WebPage)
ENUM_NAMES(ModalComponent::ComponentDissmissEnum, None, Success, Cancel, Fail)

// The parts of a shown dialog by name.
using ModalComponents = engine::OrderedMap<std::string, engine::Ref<ModalComponent>>;

// Implemented by the classes at the top of a dialog's template: the part "base".
struct ModalBase {
    virtual ~ModalBase() = default;
};

// Where a dialog's buttons stand. Those that would not fit beside each other become narrower.
class ModalButtonArea : public engine::Component {
public:
    MEMBERS(ModalButtonArea, Component)

    void OnEnable() override;
};
