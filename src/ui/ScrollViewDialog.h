#pragma once

#include "ui/ModalComponent.h"

namespace engine {
class Button;
class ScrollView;
}  // namespace engine

namespace N7::UI {

// A list with a line above and one below it. Screens fill it.
class ScrollViewDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<engine::Text> title, headerMsg, footerMsg;
    engine::Ref<engine::ScrollView> scrollView;
    engine::Ref<engine::Button> okButton, cancelButton, attentionButton;
    MEMBERS(ScrollViewDialog, Component, title, headerMsg, footerMsg, scrollView, okButton, cancelButton,
            attentionButton)

    void OnCreate() override;
};

}  // namespace N7::UI
