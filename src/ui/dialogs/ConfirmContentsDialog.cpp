/*
 * Fills a dialog that shows a copy of some node with optional lines of text: SetData sets the
 * texts, has SetContents copy the node and size the dialog, and leaves the choice of buttons to
 * SetButtonDisplayMode.
 */
#include "ui/dialogs/ConfirmContentsDialog.h"

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"

namespace N7::Utils {

COMPONENT(ConfirmContentsDialog)

void ConfirmContentsDialog::SetData(const ContentsDialogData& data) {
    // Without a title the label keeps the text it has, whereas the two lines below are hidden.
    if (data.Title)
        titleLabel->text = *data.Title;
    for (const auto& [label, text] : {std::pair(topLabel, data.TopText), {bottomLabel, data.BottomText}}) {
        label->text = text.value_or("");
        label->node->SetActive(text.has_value());
    }
    if (data.Contents)
        SetContents(*data.Contents);
    SetButtonDisplayMode(data.DisplayMode);
}

void ConfirmContentsDialog::SetContents(const engine::Node& contents) {
    const engine::Vec2 size = contents.Size();
    engine::Instantiate(contents, contentsContainer.get()).SetActive(true);
    // Contents of 1200.5 by 400 give 1200 + 100 = 1300 by 400 + 330 + 10 = 740. Contents narrower
    // than 1120 give a width of 1220.
    node->SetSize({std::floor(std::max<float>(MinWidth, size.x)) + LeftRightMargin,
                   size.y + MinHeight + TopBottomMargin});
}

// Green and gray are only hidden here and not shown again, so each mode counts on the buttons it
// keeps being active beforehand.
void ConfirmContentsDialog::SetButtonDisplayMode(ButtonDisplayMode mode) {
    const auto show = [](const engine::Ref<engine::Button>& button, bool shown) {
        button->node->SetActive(shown);
    };
    switch (mode) {
        case ButtonDisplayMode::GreenGray:
            return show(redButton, false);
        case ButtonDisplayMode::RedGray:
            show(redButton, true);
            return show(greenButton, false);
        case ButtonDisplayMode::Green:
            show(redButton, false);
            return show(grayButton, false);
        case ButtonDisplayMode::Gray:
            show(redButton, false);
            return show(greenButton, false);
    }
}

bool ConfirmContentsDialog::IsBlackMode() const {
    // The mode has no field of its own; whether this node is active is the state.
    return !gradation->node->IsActive();
}

void ConfirmContentsDialog::SetBlackMode(bool black) {
    gradation->node->SetActive(!black);
}

}  // namespace N7::Utils
