/*
 * Puts the given text into the dialog's description.
 */
#include "ui/dialogs/MaintenanceDialog.h"

#include "engine/draw/Text.h"

COMPONENT(MaintenanceDialog)

void MaintenanceDialog::Setup(const std::string& text) {
    description->text = text;
}
