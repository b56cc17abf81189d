#pragma once

#include <string>

#include "engine/scene/Node.h"

// What dialogs and their added elements are copied from. Each path is looked for once, also one that names
// nothing.
struct ModalTemplates {
    static engine::Node* LoadTemplate(const std::string& path);  // null when there is none
    // All paths are looked for anew. Dialogs that are shown or wait keep what they have.
    static void ClearTemplate();
};
