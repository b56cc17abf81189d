/*
 * Builds modals from templates and lets a routine wait for the player's answer. Make attaches the
 * caller's `fill` and `take` to a modal, which the caller then shows. Wait puts its own callbacks
 * in place of the dialog's: success notes the answer, and closing or removal gives the old
 * callbacks back and resumes the routine. If the routine ends first, the destructor takes the
 * dialog away.
 */
#include "ui/dialogs/Dialog.h"

#include "engine/scene/Layout.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace dialogs {

Modal Make(const std::string& templatePath, Use fill, Use take) {
    // Called only for its failure: a missing template throws here, before a modal is made.
    engine::LoadTemplate(templatePath);
    const Modal made = ModalObject::CreateModal(templatePath)
                           ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
                           ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut);
    // A raw pointer, because the modal stores these callbacks and a Modal held inside them would
    // keep it alive.
    const auto onRoot = [own = made.get()](Use use) {
        return [own, use = std::move(use)](ModalComponents& parts, const auto&...) {
            if (engine::Node* root = ModalController::Instance()->RootOf(*own))
                use(*root, parts);
        };
    };
    if (fill)
        made->OnInit(onRoot(std::move(fill)));
    if (take)
        made->OnSuccess(onRoot(std::move(take)));
    return made;
}

// The dialog's own callbacks may end the routine, and so this wait: they are called as copies.
void Wait::Suspend(engine::Resumer resume) {
    waiting = true;
    ownSuccess = dialog->onSuccessFunc;
    ownClose = dialog->onCloseFunc;
    dialog->onSuccessFunc = [this](ModalComponents& parts) {
        const auto pressed = parts.find(ModalConstant::PRESSED_KEY);
        // This must happen before the close callback resumes the routine; without a success the
        // answer stays a no.
        answer = {true, pressed != parts.end() && pressed->second ? pressed->second->Name() : ""};
        if (const auto call = ownSuccess)
            call(parts);
    };
    dialog->onCloseFunc = [this, resume] {
        const auto call = ownClose;
        // This comes before the dialog's own callback: should that end the routine, the destructor
        // finds `waiting` false and does not close the dialog again.
        GiveCallbacksBack();
        if (call)
            call();
        resume();
    };
    dialog->onDroppedFunc = [this, resume] {
        GiveCallbacksBack();
        resume();
    };
}

void Wait::GiveCallbacksBack() {
    waiting = false;
    dialog->onSuccessFunc = ownSuccess;
    dialog->onCloseFunc = ownClose;
    dialog->onDroppedFunc = nullptr;
}

Wait::~Wait() {
    if (!waiting)
        return;
    // The callbacks may use variables of the routine that is ending, so they are cleared before
    // Close could run one.
    dialog->onInitFunc = nullptr;
    dialog->onSuccessFunc = nullptr;
    dialog->onCancelFunc = dialog->onCloseFunc = dialog->onDroppedFunc = nullptr;
    dialog->playFailCloseSE = false;
    dialog->baseTemplate = nullptr;  // one that is still on its way never appears
    if (const auto controller = ModalController::Instance())
        controller->Close(*dialog, false);
}

}  // namespace dialogs

Modal Confirm(const std::string& title, const std::string& question, const std::string& yes,
              const std::string& no) {
    return ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, title, question, yes, no);
}

Modal Notice(const std::string& title, const std::string& words, const std::string& ok) {
    return ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOk, title, words, ok);
}

void CloseDialog(const engine::Component& part, bool ok) {
    // Nothing happens when the component is not part of a dialog that the controller knows.
    if (const Modal dialog = ModalController::Instance()->Around(*part.node))
        dialog->DismissPopup(ok);
}
