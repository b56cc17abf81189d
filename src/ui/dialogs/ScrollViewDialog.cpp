/*
 * Starts the list dialog with both message lines blank and the attention button hidden, until
 * something sets them.
 */
#include "ui/dialogs/ScrollViewDialog.h"

#include "engine/controls/Button.h"
#include "ui/lists/RecycleScrollView.h"
#include "ui/widgets/ExText.h"

namespace N7::UI {

COMPONENT(ScrollViewDialog)

void ScrollViewDialog::OnCreate() {
    headerMsg->text.clear();
    footerMsg->text.clear();
    attentionButton->node->SetActive(false);
}

}  // namespace N7::UI
