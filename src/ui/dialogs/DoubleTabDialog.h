#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/lists/RecycleScrollView.h"

namespace engine {
class Button;
class Image;
class Toggle;
}  // namespace engine

class ToggleTab;

namespace N7::View {
class WebView;
}

namespace N7::UI {

class ExText;

// Two tabs, of web pages or of things that the screen makes.
class DoubleTabDialog : public View::RecycleScrollContainer, public ModalBase {
public:
    engine::Ref<ExText> title, cautionLabel, emptyCautionLabel;
    engine::Ref<engine::Toggle> leftButton, rightButton;
    engine::Ref<ToggleTab> toggleTab;
    engine::Ref<engine::Button> okButton, cancelButton;
    engine::Ref<engine::Image> board;
    engine::Ref<Utils::UILoading> loading;
    MEMBERS(DoubleTabDialog, RecycleScrollContainer, title, cautionLabel, emptyCautionLabel, leftButton,
            rightButton, toggleTab, okButton, cancelButton, board, loading)

    void SetUp(const std::string& leftTitle, const std::string& rightTitle);
    // The same content for both tabs; the dialog's own list may be it.
    void SetUp(const std::string& leftTitle, const std::string& rightTitle, engine::Node& content);
    void SetUp(const std::string& leftTitle, const std::string& rightTitle, engine::Node& leftContent,
               engine::Node& rightContent);
    // Opens with the last page, if there is one, else with the left one. The rectangle as for
    // WebView::SetRect.
    void SetUpWebview(const std::string& leftTitle, const std::string& rightTitle, const std::string& leftUrl,
                      const std::string& rightUrl, engine::Vec2 center, engine::Vec2 size,
                      const std::string& openUrl = "");

    void OnStart() override;

private:
    void Put(engine::Node& content);
    void OnWebViewStart(const std::string& leftUrl, const std::string& rightUrl, const std::string& openUrl);
    void Follow(engine::Toggle& tab, const std::string& url);
    void PlayButtonSE();

    engine::Ref<View::WebView> webView;
    std::function<void()> onStart;
    bool isFirstSE = true;  // the tab that is on at the start makes no sound
};

}  // namespace N7::UI
