#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Routine.h"
#include "ui/dialogs/ModalComponent.h"

class ModalObject;
using Modal = engine::Shared<ModalObject>;

// What a dialog can be given beside what its template has.
enum class TemplateTypeEnum {
    CustomTemplate = -1,  // the item names its own template
    GenericButton = 1,
    GenericText = 2,
    GenericInput = 3,
    GenericButtonGreen = 4,
    GenericWeb = 100,
    GenericToggle = 101,
    GenericToggleGroup = 102
};
// The name of a kind is the path of its template. One that no kind has throws std::bad_cast.
std::string ToString(TemplateTypeEnum type);
TemplateTypeEnum ToTemplateType(std::string_view name);

struct ModalCreatorItem {
    enum class TemplateLocationEnum { FirstView, SecondView, ThirdView, Button };

    TemplateTypeEnum Type = TemplateTypeEnum::GenericButton;
    TemplateLocationEnum Location = TemplateLocationEnum::FirstView;  // the other views are never shown
    std::string ItemName;
    std::string TemplateName;
    engine::Ref<ModalComponent> TemplateComponent;  // copied in place of a template
    int ChildIndex = 0;                             // of a button; below 0: the last one
    ModalComponent::ComponentDissmissEnum DismissType = ModalComponent::ComponentDissmissEnum::None;
};

struct ModalConstant {
    static constexpr const char* Ok = "ok";
    static constexpr const char* Cancel = "cancel";
    static constexpr const char* Label = "label";
    static constexpr const char* Title = "title";
    static constexpr const char* Base = "base";
    static constexpr const char* PRESSED_KEY = "__SPECIALPRESSED";  // the one that closed the dialog
};

// Describes a dialog, shows it and closes it:
//
//     ModalObject::CreateModal(ModalCreatorTemplatesName::GenericMsgBoxOkCancel)
//         ->OnInit([=](auto& parts, auto, auto) { parts["label"]->SetText(question); })
//         ->OnSuccess([this](auto&) { Sell(); })
//         ->ShowPopup();
//
// Callbacks run in this order: init (the dialog is still hidden), appear; after an answer disappear, success
// or cancel, then, when the dialog is gone, close. Without a disappear routine, success has run before the
// call that closed the dialog returns. A dialog may be shown again later. Its callbacks must not keep it: to
// close it from inside, use the two actions that init gets. In init, GetInChildren finds parts only when
// asked for inactive ones too.
class ModalObject : public std::enable_shared_from_this<ModalObject> {
public:
    using Action = std::function<void()>;
    using OnInitDelegate = std::function<void(ModalComponents&, Action onSuccess, Action onFailure)>;
    using OnSuccessDelegate = std::function<void(ModalComponents&)>;
    using OnCancelDelegate = Action;
    using OnCloseDelegate = Action;
    using OnModalAppearDelegate = std::function<engine::Routine(engine::Node* item)>;
    using OnModalDisappearDelegate = OnModalAppearDelegate;
    using ComponentDissmissEnum = ModalComponent::ComponentDissmissEnum;

    enum class ModalPriority { NORMAL, URGENT };  // an urgent one is never covered by a normal one
    enum class ModalMode { NORMAL, WITH_PARTICLE };
    enum class ModalScaleEnum { NoScale, OneThird, TwoThird, FullScreen };

    struct DissmissData {
        float after = -1;  // seconds; below 0: never
        ComponentDissmissEnum type = ComponentDissmissEnum::None;
    };
    struct ExtraButtonData {
        std::string ComponentName;
        std::string TextData;  // words, or the name of an entry of the text table; empty: the template's
        int ButtonLocation = 0;
        ComponentDissmissEnum DismissType = ComponentDissmissEnum::None;
        TemplateTypeEnum TemplateType = TemplateTypeEnum::GenericButton;
    };

    static constexpr engine::Vec2 AutoSize{-1, -1};

    // --- Making one
    static Modal CreateModal(const std::string& templatePath);
    // Of a template that a screen keeps in its own scene.
    static Modal CreateModal(ModalComponent& element);
    static Modal ModalFactory(std::vector<ModalCreatorItem> items);
    // With these texts; empty ones leave the template's. A text may be the name of an entry of the text
    // table. showPopup: over what is shown already.
    static Modal Popup(const std::string& templatePath, const std::string& title, const std::string& content,
                       const std::string& okButton = "", const std::string& cancelButton = "",
                       Action onOK = {}, Action onCancel = {}, bool showPopup = true,
                       const std::vector<ExtraButtonData>& extraButton = {});
    // With a green button for each of the last texts; onOK gets the index of the one that was pressed.
    static Modal PopupExtra(const std::string& templatePath, const std::string& title,
                            const std::string& content, const std::string& cancelButton,
                            std::function<void(int)> onOK, Action onCancel, bool showPopup,
                            const std::vector<std::string>& okButton);

    // Makes a text dialog of it: it fades, and its init writes the texts into the parts of these names. A
    // callback that is empty leaves the one that it has.
    using Texts = std::vector<std::pair<std::string, std::string>>;
    Modal PopupConstructor(OnSuccessDelegate onSuccess, OnCancelDelegate onCancel, Texts setting);
    static ModalCreatorItem InsertButton(TemplateTypeEnum type, int location, std::string name,
                                         ComponentDissmissEnum dismissType);

    Modal OnInit(OnInitDelegate call);
    Modal OnSuccess(OnSuccessDelegate call);
    Modal OnCancel(OnCancelDelegate call);
    Modal OnClose(OnCloseDelegate call);
    Modal OnModalAppear(OnModalAppearDelegate call);
    Modal OnModalDisapppear(OnModalDisappearDelegate call);
    Modal SetPriority(ModalPriority wanted);
    Modal OnSetModalMode(ModalMode wanted);
    Modal SetDontDissmissOnTap(bool dont);
    Modal SetPreferedSize(engine::Vec2 size);  // below 0: the template's own
    Modal SetPreferedSize(ModalScaleEnum step);
    Modal SetExtraComponent(std::vector<ModalCreatorItem> items);
    Modal RemoveComponent(std::vector<std::string> names);
    Modal DismissAfter(float seconds, ComponentDissmissEnum type);
    // For a label with words of players, such as a name: marks in it are shown as they are written.
    Modal SetPlainLabel();
    // Whether its yes pays or gives up something (engine::Control), where the template says otherwise.
    Modal SetSpends(bool spends);
    // For an error: no answer takes a tap that was meant for the screen below, as if each gave up something.
    Modal SetUnasked();

    // --- Showing and closing. A dialog appears one frame after its call at the earliest.
    Modal ShowPopup(float popupAfterSeconds = 0);  // after those that are shown or wait already
    Modal PushPopup(float popupAfterSeconds = 0);  // on top of them
    void DismissPopup(bool isSuccess);             // nothing while it is not shown

    // --- Helpers for init callbacks
    static void ModalEnableHelper(const ModalComponents& elements, bool isEnable);
    // The text table's entry of that name, in any letter case; the text itself if there is none.
    static void UpdateText(engine::Text& element, const std::string& text);

    // --- What it consists of
    std::string templateName;
    engine::Ref<engine::Node> baseTemplate;  // empty: there is no such template, and nothing will be shown
    bool playOpenSE = true;                  // without an appear routine
    bool playSuccessCloseSE = true;
    bool playFailCloseSE = true;
    OnInitDelegate onInitFunc;
    OnSuccessDelegate onSuccessFunc;
    OnCancelDelegate onCancelFunc;
    OnCloseDelegate onCloseFunc;
    Action onDroppedFunc;  // it was taken away without an answer
    OnModalAppearDelegate onModalAppearFunc;
    OnModalDisappearDelegate onModalDisappearFunc;
    engine::Vec2 preferedSize = AutoSize;
    ModalScaleEnum preferedSizeEnum = ModalScaleEnum::NoScale;
    std::vector<ModalCreatorItem> modalCreatorItemList;
    std::vector<std::string> componentToRemove;
    DissmissData dismissData;
    float showAfterSeconds = 0;
    ModalPriority priority = ModalPriority::NORMAL;
    ModalMode mode = ModalMode::WITH_PARTICLE;  // dialogs lie over all cameras and show particles either way
    bool DontDissmissOnTap = false;             // a tap beside the dialog
    ModalComponents Components;                 // while it is shown

private:
    ModalObject() = default;
};
