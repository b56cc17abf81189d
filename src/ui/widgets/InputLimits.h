#pragma once

#include "engine/controls/InputField.h"

// Keeps an input field to its first lines.
class TextLineLimit : public engine::Component {
public:
    int lineLimit = 1;
    engine::Ref<engine::InputField> input;  // none: the node's own
    MEMBERS(TextLineLimit, Component, lineLimit, input)

    void OnCreate() override;
};

// Cuts what was typed to a number of characters once the player has finished; 0: none.
class InputFieldLimit : public engine::Component {
public:
    int characterLimit = 0;
    MEMBERS(InputFieldLimit, Component, characterLimit)

    void OnCreate() override;
};
