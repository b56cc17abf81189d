#pragma once

#include "ui/dialogs/ModalComponent.h"

namespace engine {
class Button;
}  // namespace engine

namespace N7::UI {

class ExText;
class RecycleScrollView;

// A list with a line above and one below it. Screens fill it.
class ScrollViewDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<ExText> title;
    engine::Ref<engine::Text> headerMsg, footerMsg;
    engine::Ref<RecycleScrollView> scrollView;
    engine::Ref<engine::Button> okButton, cancelButton, attentionButton;
    MEMBERS(ScrollViewDialog, Component, title, headerMsg, footerMsg, scrollView, okButton, cancelButton,
            attentionButton)

    void OnCreate() override;
};

}  // namespace N7::UI
