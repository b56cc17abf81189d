#pragma once

#include "app/device/Platform.h"

// While this lives, the device says that it reaches no server, not even the tests' own.
struct Unplugged {
    struct Device : Platform {
        bool CanReach(std::string_view) const override { return false; }
    };

    Unplugged() { Platform::Install(std::make_unique<Device>()); }
    Unplugged(const Unplugged&) = delete;
    ~Unplugged() { Platform::Install(nullptr); }
};
