#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "ui/dialogs/ModalComponent.h"

namespace engine {
class Button;
}

// Dialogs around one web page, which is loaded when the dialog has appeared. Rectangles as for
// WebView::SetRect.

namespace N7::UI {

class ExText;

class SupportWebViewDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<ExText> title;
    engine::Ref<engine::Button> okButton, closeButton;
    MEMBERS(SupportWebViewDialog, Component, title, okButton, closeButton)

    void SetUpWebview(const std::string& text, const std::string& url, engine::Vec2 center,
                      engine::Vec2 size);

    void OnStart() override;

private:
    std::function<void()> onStart;
};

}  // namespace N7::UI

class GenericWebViewDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Button> cancelButton;
    engine::Ref<engine::Node> headerObject;
    MEMBERS(GenericWebViewDialog, Component, title, cancelButton, headerObject)

    void SetupHeader(const std::string& text);  // an empty one hides the header
    void SetUpWebview(const std::string& url, engine::Vec2 center, engine::Vec2 size);

    void OnStart() override;

private:
    std::function<void()> onStart;
};
