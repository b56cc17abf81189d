/*
 * Clears both lines and hides the attention button, so that a screen shows only those it sets.
 */
#include "ui/ScrollViewDialog.h"

#include "engine/Button.h"
#include "ui/ExText.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::UI {

COMPONENT(ScrollViewDialog)

void ScrollViewDialog::OnCreate() {
    headerMsg->text.clear();
    footerMsg->text.clear();
    attentionButton->node->SetActive(false);
}

}  // namespace N7::UI
