/*
 * Defines the folding panels of the title. A shared base keeps the motion and the open state, and
 * each derived menu adds slots for what its buttons do. The owner fills the slots through the
 * setters; a button then calls the matching action method, which passes the call on. The menus
 * know nothing of requests or dialogs.
 */
#pragma once

#include <functional>

#include "engine/controls/InputField.h"
#include "engine/motion/Tween.h"

// A panel of the title that unfolds and folds. It only hands its buttons on.
class TitleMenu : public engine::Component {
public:
    using Action = std::function<void()>;

    MEMBERS(TitleMenu, Component)
    ACTIONS(CloseAction)

    // Open from the beginning of the unfolding to the end of the folding.
    bool IsOpen() const { return isOpen; }
    // Starts from no height every time and kills the motion before it, so that a folding under way
    // doesn't work against the unfolding.
    void Open(float seconds);
    void Close(float seconds);

    void SetCloseAction(Action action) { onClose = std::move(action); }
    // Runs the owner's handler and folds nothing by itself: the menu closes only if that handler
    // calls Close.
    void CloseAction() { Call(onClose); }

protected:
    // An unset slot is skipped, since calling an empty std::function would throw.
    static void Call(const Action& action) {
        if (action)
            action();
    }

private:
    Action onClose;
    engine::Tween motion;
    // Set at the start of Open but cleared only when the folding completes.
    bool isOpen = false;
};

// News, inquiries, and clearing the cache.
class TitleSubMenu : public TitleMenu {
public:
    MEMBERS(TitleSubMenu, TitleMenu)
    ACTIONS(CloseAction, InformationAction, InquiryAction, CacheDeleteAction)

    void SetInformationAction(Action action) { onOpenInformation = std::move(action); }
    void SetInquiryAction(Action action) { onOpenInquiry = std::move(action); }
    void SetCacheDeleteAction(Action action) { onOpenCacheDelete = std::move(action); }
    void InformationAction() { Call(onOpenInformation); }
    void InquiryAction() { Call(onOpenInquiry); }
    void CacheDeleteAction() { Call(onOpenCacheDelete); }

private:
    Action onOpenInformation, onOpenInquiry, onOpenCacheDelete;
};

// Takes over an account from another device.
class InheritedMenu : public TitleMenu {
public:
    using InheritedExecuteDelegate = std::function<void(const std::string& id, const std::string& password)>;

    engine::Ref<engine::InputField> idInput, passInput;
    MEMBERS(InheritedMenu, TitleMenu, idInput, passInput)
    ACTIONS(CloseAction, InheritedAction)

    void SetInheritedAction(InheritedExecuteDelegate action) { onInheritedExecute = std::move(action); }
    // Reads both fields at the moment of the tap and hands them over unchecked; empty texts are
    // for the handler to deal with.
    void InheritedAction() {
        if (onInheritedExecute)
            onInheritedExecute(idInput->GetText(), passInput->GetText());
    }

private:
    InheritedExecuteDelegate onInheritedExecute;
};

// Links the account with the portal site.
class CooperationMenu : public TitleMenu {
public:
    MEMBERS(CooperationMenu, TitleMenu)
    ACTIONS(CloseAction, CooperationIssueAction, CooperationConfirmAction)

    void SetCooperationIssueAction(Action action) { onCooperationIssue = std::move(action); }
    void SetCooperationConfirmAction(Action action) { onCooperationConfirm = std::move(action); }
    void CooperationIssueAction() { Call(onCooperationIssue); }
    void CooperationConfirmAction() { Call(onCooperationConfirm); }

private:
    Action onCooperationIssue, onCooperationConfirm;
};
