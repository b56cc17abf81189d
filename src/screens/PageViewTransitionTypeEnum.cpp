/*
 * Builds the list of transitions once, on first use, from four fixed entries and the enum's own
 * names, and finds entries in it by name or by value.
 */
#include "screens/PageViewTransitionTypeEnum.h"

const std::vector<PageViewTransitionTypeEnum>& PageViewTransitionTypeEnum::All() {
    static const std::vector<PageViewTransitionTypeEnum> all = [] {
        std::vector<PageViewTransitionTypeEnum> list{{"", Enum::Empty},
                                                     {"Layouts/Prefabs/Menu/center", Enum::Center},
                                                     {"Layouts/Prefabs/Menu/grd", Enum::Gradient},
                                                     {"Layouts/Prefabs/Menu/test", Enum::Test}};
        constexpr std::string_view transition = "Transition";
        // Takes the value names that begin with "Transition" and puts the rest behind the folder:
        // Transition15 becomes "Textures/Transition/15". A new value of that form needs no entry
        // here, but has to be in ENUM_NAMES.
        for (const auto& [name, value] : NamesOf(Enum()).entries)
            if (name.starts_with(transition))
                list.push_back({"Textures/Transition/" + std::string(name.substr(transition.size())),
                                static_cast<Enum>(value)});
        return list;
    }();
    return all;
}

const PageViewTransitionTypeEnum& PageViewTransitionTypeEnum::Of(std::string_view name) {
    for (const auto& own : All())
        if (own.name == name)
            return own;
    throw std::bad_cast();
}

const PageViewTransitionTypeEnum& PageViewTransitionTypeEnum::Of(Enum value) {
    for (const auto& own : All())
        if (own.value == value)
            return own;
    throw std::bad_cast();
}
