#pragma once

#include <optional>

#include "ui/dialogs/ModalComponent.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace N7::Utils {

// A question about something that it shows: a friend, a card.
class ConfirmContentsDialog : public engine::Component, public ModalBase {
public:
    static constexpr int MinWidth = 1120, MinHeight = 330, TopBottomMargin = 10, LeftRightMargin = 100;

    enum class ButtonDisplayMode { GreenGray, RedGray, Green, Gray };
    struct ContentsDialogData {
        std::optional<std::string> Title, TopText, BottomText;  // without one, the line is hidden
        engine::Ref<engine::Node> Contents;  // copied into the dialog, which fits itself to it
        ButtonDisplayMode DisplayMode = ButtonDisplayMode::GreenGray;
    };

    engine::Ref<engine::Text> titleLabel, topLabel, bottomLabel;
    engine::Ref<engine::Button> greenButton, redButton, grayButton;
    engine::Ref<engine::Node> contentsContainer;
    engine::Ref<engine::Image> gradation;
    MEMBERS(ConfirmContentsDialog, Component, titleLabel, topLabel, bottomLabel, greenButton, redButton,
            grayButton, contentsContainer, gradation)

    void SetData(const ContentsDialogData& data);
    void SetContents(const engine::Node& contents);
    void SetButtonDisplayMode(ButtonDisplayMode mode);
    bool IsBlackMode() const;
    void SetBlackMode(bool black);
};

}  // namespace N7::Utils
