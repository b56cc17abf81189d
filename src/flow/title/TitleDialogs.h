#pragma once

#include <exception>

#include "ui/dialogs/ModalObject.h"

// What the title offers and tells before anybody is logged in.
struct TitleDialogs {
    static void OpenInformation() { OpenInformationAt(""); }
    static Modal OpenInformationAt(const std::string& openUrl);  // empty: the list of the news
    static void OpenInquiry();
    static void OpenTermOfUse();
    static void OpenCacheDeleteDialog();
    // A step has thrown, mostly for want of room on the device.
    static void TellUnfinished(const std::exception& error);
};
