#pragma once

#include <exception>

// What the title offers and tells before anybody is logged in.
struct TitleDialogs {
    static void OpenInformation();
    static void OpenInquiry();
    static void OpenTermOfUse();
    static void OpenCacheDeleteDialog();
    // A step has thrown, mostly for want of room on the device.
    static void TellUnfinished(const std::exception& error);
};
