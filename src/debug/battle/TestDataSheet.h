#pragma once

#include "debug/log/ToolSheet.h"
#include "engine/controls/InputField.h"

// Tells what the developers' battle tables and canned replies hold.
class TestDataSheet : public ToolSheet {
public:
    engine::Ref<engine::InputField> number;  // of a set in the store
    MEMBERS(TestDataSheet, ToolSheet, required(number))

    void OnStart() override;
};
