#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// What a control, a touch or a moment of a clip does, as layouts write it: "/Home
// HomeSceneRootController.Open", "Dots PageDots.Show(3)", several parted by ";". The node is named as
// references are; without one it is the own.
struct Action {
    struct Call {
        Ref<Component> target;
        std::string method;
        std::optional<std::string> value;  // given in the layout; else the control's value is handed on
        RECORD(Call, target, method, value)
    };
    std::vector<Call> calls;
    RECORD(Action, calls)

    bool IsEmpty() const { return calls.empty(); }
    // Calls those whose target lives; an exception ends that one call and is logged.
    void Run(std::string_view value = "") const;
};

}  // namespace engine
