/*
 * Writes a count as plain digits into a text, if one is set.
 */
#pragma once

#include "engine/draw/Text.h"

// A number.
class CountDisplayView : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    MEMBERS(CountDisplayView, Component, text)

    void SetCount(int count) {
        if (text)
            text->text = std::to_string(count);
    }
};
