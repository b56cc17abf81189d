#pragma once

#include "ui/dialogs/ModalComponent.h"

// What the server says while nobody can play.
class MaintenanceDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<engine::Text> description;
    MEMBERS(MaintenanceDialog, Component, description)

    void Setup(const std::string& text);
};
