#pragma once

#include <memory>

#include "engine/controls/Control.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

class Button : public Control, public IPointerClick {
public:
    Action click;
    MEMBERS(Button, Control, click)
    ACTIONS(Press)

    Stream<> Clicked() const { return *clicked; }
    // As if touched; does nothing while it is switched off.
    void Press();
    // Ends all subscriptions to Clicked, whoever made them; `click` stays.
    void ForgetListeners();

    void OnPointerClick(const PointerEvent& event) override;

private:
    std::unique_ptr<Subject<>> clicked = std::make_unique<Subject<>>();
};

}  // namespace engine
