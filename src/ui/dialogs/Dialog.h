#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/dialogs/ModalObject.h"

// Dialogs in a line (docs/screens.md):
//
//     Dialog<ItemDetail>(path, [item](ItemDetail& detail) { detail.Show(item); });
//     if (!co_await Confirm("Confirm", question))
//         co_return;
//
// All of them give the Modal, so further settings follow with ->, and every Modal that was shown can be
// awaited. An awaited dialog closes when its routine ends, and none of its callbacks runs after that: they
// may use the routine's variables. Those of a dialog that nobody awaits must own what they use.

// How the player closed a dialog.
struct DialogAnswer {
    bool ok = false;
    std::string pressed;  // the name of the button that said yes, if one did

    explicit operator bool() const { return ok; }
};

namespace dialogs {

using Use = std::function<void(engine::Node& root, ModalComponents& parts)>;
Modal Make(const std::string& templatePath, Use fill, Use take);

template <class T, class Call>
Use With(Call call) {
    if constexpr (std::is_null_pointer_v<Call>)
        return {};
    else
        return [call = std::move(call)](engine::Node& root, ModalComponents& parts) mutable {
            T& own = *engine::Ref<T>(root.GetInChildren<T>(true));
            if constexpr (std::is_invocable_v<Call&, T&, ModalComponents&>)
                call(own, parts);
            else
                call(own);
        };
}

class Wait : public engine::Awaitable<Wait> {
public:
    explicit Wait(Modal dialog) : dialog(std::move(dialog)) {}
    Wait(const Wait&) = delete;
    ~Wait();

    bool await_ready() const { return !dialog->baseTemplate; }
    void Suspend(engine::Resumer resume);
    DialogAnswer await_resume() const { return answer; }

private:
    void GiveCallbacksBack();

    Modal dialog;
    ModalObject::OnSuccessDelegate ownSuccess;
    ModalObject::OnCloseDelegate ownClose;
    DialogAnswer answer;
    bool waiting = false;
};

}  // namespace dialogs

// Shows a template over what is open. `fill` gets its component T (and the parts, if it takes them) while it
// is still hidden; `take` gets the same after a yes, to read what the player chose. Throws without such a
// template.
template <class T, class Fill = std::nullptr_t, class Take = std::nullptr_t>
Modal Dialog(const std::string& templatePath, Fill fill = nullptr, Take take = nullptr) {
    return dialogs::Make(templatePath, dialogs::With<T>(std::move(fill)), dialogs::With<T>(std::move(take)))
        ->PushPopup();
}
// The same after those that are open or wait already.
template <class T, class Fill = std::nullptr_t, class Take = std::nullptr_t>
Modal DialogInTurn(const std::string& templatePath, Fill fill = nullptr, Take take = nullptr) {
    return dialogs::Make(templatePath, dialogs::With<T>(std::move(fill)), dialogs::With<T>(std::move(take)))
        ->ShowPopup();
}

// Words with two buttons, or one. A text may be the name of an entry of the text table; empty: the
// template's.
Modal Confirm(const std::string& title, const std::string& question, const std::string& yes = "",
              const std::string& no = "");
Modal Notice(const std::string& title, const std::string& words, const std::string& ok = "");

// From inside: closes the dialog that this component is a part of.
void CloseDialog(const engine::Component& part, bool ok);

// Runs on when the dialog is gone. One that was taken away counts as a no.
inline dialogs::Wait operator co_await(Modal dialog) {
    return dialogs::Wait(std::move(dialog));
}
