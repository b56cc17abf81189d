#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/text/TextData.h"

namespace N7::Utils {

// A dialog that the error policy wants the player to see, over those that are open.
struct ErrorDialog {
    using Caption = std::optional<TextData::IDs>;
    static constexpr TextData::IDs Own{};  // what the template says

    std::string layout;  // the template
    std::string title;   // here and in the label, nothing leaves the template's own text
    std::string label;   // the maintenance dialog shows it in its "base" part
    Caption ok = Own;    // without a caption the button is hidden
    Caption cancel = Own;
    std::function<void()> onOk;
    std::function<void()> onCancel;
    std::function<void()> onClose;  // after either of them
    bool urgent = true;
    bool particles = true;
    bool closesOnTap = true;  // outside the dialog
};

// What server calls need of the rooms with screens and dialogs: those register it before the first scene.
struct ScreenServices {
    static ScreenServices& Current();

    std::function<void(const ErrorDialog&)> showDialog;
    std::function<void(const std::string& scene)> openScene;     // in place of all others, with history
    std::function<void(const std::string& scene)> replaceScene;  // with nothing but home behind it
    std::function<void()> forgetScenes;                          // stops every load and empties the history
    std::function<void()> liftCovers = [] {};                    // what screens put up by hand for a wait
    std::function<void()> liftLocks = [] {
    };  // those too, and what guards, presentations and the tutorial have locked
    std::function<void()> dropDialogs = [] {};  // shown or waiting, without asking them
    std::function<bool()> isTutee;              // the tutorial is running
    std::function<void()> enableHeaderInput;
    std::function<void()> reloadHeader;  // level, purse and stamina anew from the server

    bool IsTutee() const { return isTutee && isTutee(); }
    // The tutorial locks the header during a call.
    void GiveTutorialItsInput() const;
};

}  // namespace N7::Utils
