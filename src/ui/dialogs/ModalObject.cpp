/*
 * Builds the description of a dialog and hands it to ModalController, which shows and closes it.
 * CreateModal makes the object around a template, the setters fill it in and return the same
 * object so that calls can be chained, and ShowPopup or PushPopup pass it on. Popup and PopupExtra
 * are shortcuts through the same setters. Changes to texts and buttons are packed into the init
 * callback, which runs once the parts exist. Since OnInit replaces that callback, SetPlainLabel,
 * SetSpends and SetUnasked have to come after it.
 */
#include "ui/dialogs/ModalObject.h"

#include <typeinfo>

#include "app/text/TextData.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalTemplates.h"
#include "ui/widgets/ExText.h"

using N7::Utils::TextData;

namespace {

// Read in both directions, by ToString and ToTemplateType, so types and names must both be unique.
// A new kind needs a row here, or both throw for it. The last four names are no paths.
constexpr std::pair<TemplateTypeEnum, std::string_view> templateTypes[] = {
    {TemplateTypeEnum::GenericButton, ModalCreatorTemplatesName::CreatorButton},
    {TemplateTypeEnum::GenericButtonGreen, ModalCreatorTemplatesName::CreatorButtonGreen},
    {TemplateTypeEnum::GenericText, ModalCreatorTemplatesName::CreatorText},
    {TemplateTypeEnum::GenericInput, ModalCreatorTemplatesName::CreatorInputField},
    {TemplateTypeEnum::GenericWeb, "GenericWeb"},
    {TemplateTypeEnum::GenericToggle, "GenericToggle"},
    {TemplateTypeEnum::GenericToggleGroup, "GenericToggleGroup"},
    {TemplateTypeEnum::CustomTemplate, "CustomTemplate"},
};

// The texts move into the callback because it runs long after the caller's strings may be gone,
// and again each time the dialog is shown. A name without a part, or a part without a caption, is
// passed over.
ModalObject::OnInitDelegate WriteTexts(ModalObject::Texts texts) {
    return [texts = std::move(texts)](ModalComponents& elements, const auto&, const auto&) {
        for (const auto& [name, text] : texts)
            if (const auto element = elements.find(name); element != elements.end())
                if (const auto caption = element->second->Caption())
                    ModalObject::UpdateText(*caption, text);
    };
}

}  // namespace

std::string ToString(TemplateTypeEnum type) {
    for (const auto& [own, name] : templateTypes)
        if (own == type)
            return std::string(name);
    throw std::bad_cast();
}

TemplateTypeEnum ToTemplateType(std::string_view name) {
    for (const auto& [type, own] : templateTypes)
        if (own == name)
            return type;
    throw std::bad_cast();
}

// The constructor is private, so std::make_shared cannot reach it. The object must belong to a
// shared pointer from the start, as every setter calls shared_from_this. Without a template the
// caller still gets an object, never null, and can go on chaining.
Modal ModalObject::CreateModal(const std::string& templatePath) {
    Modal made(std::shared_ptr<ModalObject>(new ModalObject));
    made->templateName = templatePath;
    made->baseTemplate = ModalTemplates::LoadTemplate(templatePath);
    if (!made->baseTemplate)
        engine::LogWarning("there is no dialog \"" + templatePath + "\"");
    return made;
}

Modal ModalObject::CreateModal(ModalComponent& element) {
    Modal made(std::shared_ptr<ModalObject>(new ModalObject));
    // The node's name stands in for a path here, as nothing is loaded.
    made->templateName = element.node->name;
    made->baseTemplate = element.node;
    return made;
}

Modal ModalObject::ModalFactory(std::vector<ModalCreatorItem> items) {
    return CreateModal(ModalCreatorTemplatesName::ModalFlexibleCreator)->SetExtraComponent(std::move(items));
}

Modal ModalObject::Popup(const std::string& templatePath, const std::string& title,
                         const std::string& content, const std::string& okButton,
                         const std::string& cancelButton, Action onOK, Action onCancel, bool showPopup,
                         const std::vector<ExtraButtonData>& extraButton) {
    Texts texts;
    const auto add = [&](const std::string& name, const std::string& text) {
        // An empty text gets no entry, so init leaves the template's words in that part.
        if (!text.empty())
            texts.emplace_back(name, text);
    };
    add(ModalConstant::Title, title);
    add(ModalConstant::Label, content);
    add(ModalConstant::Ok, okButton);
    add(ModalConstant::Cancel, cancelButton);
    std::vector<ModalCreatorItem> buttons;
    // Each extra button goes into two lists under the same ComponentName: as an item to be built,
    // and as a text that init finds by that name.
    for (const auto& extra : extraButton) {
        buttons.push_back(
            InsertButton(extra.TemplateType, extra.ButtonLocation, extra.ComponentName, extra.DismissType));
        add(extra.ComponentName, extra.TextData);
    }
    // Stays empty without an onOK. A wrapper around an empty function would look set to
    // PopupConstructor and throw when called.
    OnSuccessDelegate onSuccess;
    if (onOK)
        onSuccess = [onOK = std::move(onOK)](const auto&) { onOK(); };
    const Modal made = CreateModal(templatePath)
                           ->SetExtraComponent(std::move(buttons))
                           ->PopupConstructor(std::move(onSuccess), std::move(onCancel), std::move(texts));
    return showPopup ? made->PushPopup() : made;
}

Modal ModalObject::PopupExtra(const std::string& templatePath, const std::string& title,
                              const std::string& content, const std::string& cancelButton,
                              std::function<void(int)> onOK, Action onCancel, bool showPopup,
                              const std::vector<std::string>& okButton) {
    // The name carries the index back to onOK. Two texts give "extra0" at child index 1 and
    // "extra1" at child index 2.
    std::vector<ExtraButtonData> buttons;
    for (int i = 0; i < std::ssize(okButton); ++i)
        buttons.push_back({"extra" + std::to_string(i), okButton[i], i + 1, ComponentDissmissEnum::Success,
                           TemplateTypeEnum::GenericButtonGreen});
    // With showPopup the dialog is pushed before its success callback is set below. That works
    // because it appears a frame later at the earliest, so no answer can come in between.
    const Modal made =
        Popup(templatePath, title, content, "", cancelButton, {}, std::move(onCancel), showPopup, buttons);
    if (onOK)
        made->OnSuccess([onOK = std::move(onOK)](ModalComponents& elements) {
            // The pressed part is found under PRESSED_KEY: for "extra2", substr(5) leaves "2" and
            // onOK gets 2. If no extra button was pressed, it gets 0, the same as for the first
            // one.
            const auto pressed = elements.find(ModalConstant::PRESSED_KEY);
            const bool isExtra = pressed != elements.end() && pressed->second->Name().starts_with("extra");
            onOK(isExtra ? std::stoi(pressed->second->Name().substr(5)) : 0);
        });
    return made;
}

// --- Describing

Modal ModalObject::PopupConstructor(OnSuccessDelegate onSuccess, OnCancelDelegate onCancel, Texts setting) {
    // Only these two callbacks survive when the new ones are empty. Init, appear and disappear are
    // replaced in any case, so set your own after this call.
    if (onSuccess)
        onSuccessFunc = std::move(onSuccess);
    if (onCancel)
        onCancelFunc = std::move(onCancel);
    return OnInit(WriteTexts(std::move(setting)))
        ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
        ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut);
}

ModalCreatorItem ModalObject::InsertButton(TemplateTypeEnum type, int location, std::string name,
                                           ComponentDissmissEnum dismissType) {
    // With the location Button, ChildIndex decides the place among the buttons.
    return {.Type = type,
            .Location = ModalCreatorItem::TemplateLocationEnum::Button,
            .ItemName = std::move(name),
            .ChildIndex = location,
            .DismissType = dismissType};
}

// Like the setters below, replaces what was set before; an empty function clears it.
Modal ModalObject::OnInit(OnInitDelegate call) {
    onInitFunc = std::move(call);
    return shared_from_this();
}
Modal ModalObject::OnSuccess(OnSuccessDelegate call) {
    onSuccessFunc = std::move(call);
    return shared_from_this();
}
Modal ModalObject::OnCancel(OnCancelDelegate call) {
    onCancelFunc = std::move(call);
    return shared_from_this();
}
Modal ModalObject::OnClose(OnCloseDelegate call) {
    onCloseFunc = std::move(call);
    return shared_from_this();
}
Modal ModalObject::OnModalAppear(OnModalAppearDelegate call) {
    onModalAppearFunc = std::move(call);
    return shared_from_this();
}
Modal ModalObject::OnModalDisapppear(OnModalDisappearDelegate call) {
    onModalDisappearFunc = std::move(call);
    return shared_from_this();
}
Modal ModalObject::SetPriority(ModalPriority wanted) {
    priority = wanted;
    return shared_from_this();
}
Modal ModalObject::OnSetModalMode(ModalMode wanted) {
    mode = wanted;
    return shared_from_this();
}
Modal ModalObject::SetDontDissmissOnTap(bool dont) {
    DontDissmissOnTap = dont;
    return shared_from_this();
}
Modal ModalObject::SetPreferedSize(engine::Vec2 size) {
    preferedSize = size;
    return shared_from_this();
}
// Kept in another field than the size in units, and neither overload resets the other.
Modal ModalObject::SetPreferedSize(ModalScaleEnum step) {
    preferedSizeEnum = step;
    return shared_from_this();
}
Modal ModalObject::SetExtraComponent(std::vector<ModalCreatorItem> items) {
    modalCreatorItemList = std::move(items);
    return shared_from_this();
}
Modal ModalObject::RemoveComponent(std::vector<std::string> names) {
    componentToRemove = std::move(names);
    return shared_from_this();
}
Modal ModalObject::DismissAfter(float seconds, ComponentDissmissEnum type) {
    dismissData = {seconds, type};
    return shared_from_this();
}
Modal ModalObject::SetPlainLabel() {
    // The old init moves into the new one, which OnInit then stores in its place. It runs first,
    // so what it does to the label cannot undo the change made here. Calls of this kind nest: each
    // wraps the one before.
    return OnInit([init = std::move(onInitFunc)](ModalComponents& parts, const Action& onSuccess,
                                                 const Action& onFailure) {
        if (init)
            init(parts, onSuccess, onFailure);
        if (const auto label = parts.find(ModalConstant::Label); label != parts.end())
            if (const auto caption = label->second->Caption())
                caption->rich = false;
    });
}
// For dialogs that have an ok part with a button. The last call wins:
// SetUnasked()->SetSpends(false) leaves cancel spending but not ok, the other order leaves both
// spending.
Modal ModalObject::SetSpends(bool spends) {
    return OnInit([init = std::move(onInitFunc), spends](ModalComponents& parts, const Action& onSuccess,
                                                         const Action& onFailure) {
        if (init)
            init(parts, onSuccess, onFailure);
        parts[ModalConstant::Ok]->FetchComponent<engine::Button>()->spends = spends;
    });
}
Modal ModalObject::SetUnasked() {
    return OnInit([init = std::move(onInitFunc)](ModalComponents& parts, const Action& onSuccess,
                                                 const Action& onFailure) {
        if (init)
            init(parts, onSuccess, onFailure);
        // A dialog may have only one of the two answers; the other is skipped.
        for (const char* answer : {ModalConstant::Ok, ModalConstant::Cancel})
            if (const auto part = parts.find(answer); part != parts.end())
                part->second->FetchComponent<engine::Button>()->spends = true;
    });
}

// --- Showing

Modal ModalObject::ShowPopup(float popupAfterSeconds) {
    // Stored before the dialog is handed over, so the controller finds the new delay. A dialog
    // that is shown again without an argument loses its earlier delay.
    showAfterSeconds = popupAfterSeconds;
    ModalController::Instance()->OnShowModal(shared_from_this());
    return shared_from_this();
}

Modal ModalObject::PushPopup(float popupAfterSeconds) {
    showAfterSeconds = popupAfterSeconds;
    ModalController::Instance()->OnPushModal(shared_from_this());
    return shared_from_this();
}

void ModalObject::DismissPopup(bool isSuccess) {
    ModalController::Instance()->Close(*this, isSuccess);
}

// --- Helpers

void ModalObject::ModalEnableHelper(const ModalComponents& elements, bool isEnable) {
    // Parts without a control, such as plain texts, are left alone.
    for (const auto& [name, element] : elements)
        if (element)
            if (auto* control = element->node->Get<engine::Control>())
                control->interactable = isEnable;
}

void ModalObject::UpdateText(engine::Text& element, const std::string& text) {
    // A text that matches the name of an entry is taken for that name, even if it was meant as
    // words. An ExText is given the entry's id, any other text element the entry's words; without
    // an entry both get the text as it is.
    const auto id = NamesOf(TextData::IDs{}).Value(text);
    if (auto* own = dynamic_cast<N7::UI::ExText*>(&element); own && id)
        own->SetTextDataId(static_cast<TextData::IDs>(*id));
    else
        element.text = id ? TextData::Get(static_cast<TextData::IDs>(*id)).text : text;
}
