#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/Members.h"

// The kinds of page transitions by name and by value. Pages only tell Empty, which has no animation, from the
// rest.
class PageViewTransitionTypeEnum {
public:
    enum class Enum {
        Empty,
        Center,
        Gradient,
        Test,
        Transition4,
        Transition8,
        Transition9,
        Transition15,
        Transition17,
        Transition18,
        Transition31,
        Transition38,
        Transition39,
        Transition40,
        Transition46,
        Transition47,
        Transition48,
        Transition49,
        Transition53,
        Transition62
    };

    const std::string& ToString() const { return name; }
    Enum ToValue() const { return value; }

    // Throw std::bad_cast for what is not in the list.
    static const PageViewTransitionTypeEnum& Of(std::string_view name);
    static const PageViewTransitionTypeEnum& Of(Enum value);

private:
    PageViewTransitionTypeEnum(std::string name, Enum value) : name(std::move(name)), value(value) {}
    static const std::vector<PageViewTransitionTypeEnum>& All();

    std::string name;
    Enum value;
};
ENUM_NAMES(PageViewTransitionTypeEnum::Enum, Empty, Center, Gradient, Test, Transition4, Transition8,
           Transition9, Transition15, Transition17, Transition18, Transition31, Transition38, Transition39,
           Transition40, Transition46, Transition47, Transition48, Transition49, Transition53, Transition62)
