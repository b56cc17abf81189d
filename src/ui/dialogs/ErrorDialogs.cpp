/*
 * Turns an ErrorDialog, a plain description of a message, into a modal dialog. A static
 * initializer puts Show and a way to drop the dialogs into ScreenServices, so that callers need
 * only those two functions. Show hands callbacks and settings to the modal and pushes it, while
 * the words reach their parts when the modal runs its init callback.
 */
#include "app/text/TextIds.h"
#include "data/api/ScreenServices.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalObject.h"

using N7::Utils::ErrorDialog;
using N7::Utils::ScreenServices;

namespace {

void SetCaption(ModalComponents& parts, const char* name, const ErrorDialog::Caption& caption) {
    const auto part = parts.find(name);
    if (part == parts.end())
        return;
    // No caption hides the part, Own shows it with the template's words, and any other id replaces
    // these.
    part->second->node->SetActive(caption.has_value());
    if (caption && *caption != ErrorDialog::Own)
        part->second->SetText(*caption);
}

void SetText(ModalComponents& parts, const char* name, const std::string& text) {
    // An empty text leaves what the template says.
    if (const auto part = parts.find(name); !text.empty() && part != parts.end())
        part->second->SetText(text);
}

void Show(const ErrorDialog& error) {
    // The init lambda holds a copy of the error, because it runs when the dialog is built, which
    // may be after Show has returned.
    const Modal dialog = ModalObject::CreateModal(error.layout)
                             ->OnInit([error](ModalComponents& parts, const auto&, const auto&) {
                                 SetText(parts, ModalConstant::Title, error.title);
                                 SetText(parts, ModalConstant::Label, error.label);
                                 SetCaption(parts, ModalConstant::Ok, error.ok);
                                 SetCaption(parts, ModalConstant::Cancel, error.cancel);
                             })
                             ->SetUnasked()
                             ->OnCancel(error.onCancel)
                             ->OnClose(error.onClose)
                             ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
                             ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut)
                             ->SetPriority(error.urgent ? ModalObject::ModalPriority::URGENT
                                                        : ModalObject::ModalPriority::NORMAL)
                             ->OnSetModalMode(error.particles ? ModalObject::ModalMode::WITH_PARTICLE
                                                              : ModalObject::ModalMode::NORMAL)
                             ->SetDontDissmissOnTap(!error.closesOnTap);
    // The wrapper leaves out the parts that a success callback is given, as onOk takes nothing.
    if (error.onOk)
        dialog->OnSuccess([onOk = error.onOk](const auto&) { onOk(); });
    if (error.ok == N7::Utils::TextData::IDs::DoRetry)  // to send again does no harm
        dialog->SetSpends(false);
    dialog->PushPopup();
}

// The value is of no use in itself; the initializer runs for what it does.
[[maybe_unused]] const bool registered = [] {
    ScreenServices::Current().showDialog = Show;
    ScreenServices::Current().dropDialogs = [] {
        // Without a controller there is nothing to drop.
        if (ModalController::Initialized())
            ModalController::Instance()->DropAll();
    };
    return true;
}();

}  // namespace
