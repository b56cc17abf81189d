/*
 * Shows how dialogs are made, filled, stacked and answered, and opens templates by name with
 * sample content. Most dialogs come from ModalObject, get their callbacks chained on and are
 * opened last, by ShowPopup or PushPopup. OnInit receives the parts by name and fills them, and
 * the callbacks for the answer read them again. ModalExample has one method for each way of use,
 * while DialogSheet tries which parts and dialog classes a template has and fills those.
 */
#include "debug/ModalExample.h"

#include "data/api/APICallBack.h"
#include "data/api/ApplicationInitialize.h"
#include "debug/samples/PlayerRecords.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "features/common/AccessoryThumbnail.h"
#include "ui/dialogs/CommonHelpPopup.h"
#include "ui/dialogs/ConfirmContentsDialog.h"
#include "ui/dialogs/DoubleTabDialog.h"
#include "ui/dialogs/MaintenanceDialog.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"
#include "ui/dialogs/ScrollViewDialog.h"
#include "ui/dialogs/WebViewDialogs.h"
#include "ui/lists/RecycleScrollView.h"

using Names = ModalCreatorTemplatesName;
using Dismiss = ModalComponent::ComponentDissmissEnum;
using Action = ModalObject::Action;

COMPONENT(ModalExample)
COMPONENT(DialogSheet)

namespace {

constexpr const char* ThreeLines =
    "Lorem ipsum dolor sit amet, consectetur adipiscing elit.\nFusce in malesuada magna.\n"
    "Suspendisse dignissim non nulla sed elementum.";

// Shared by all instances. OpenModal raises it before use, so each title has a new number.
engine::Global<int32_t> modalCnt;

// The texts are captured by value, because the callback may run after the arguments are gone.
Modal Titled(const std::string& title, const std::string& label) {
    return ModalObject::CreateModal(Names::GenericMsgBoxOkCancel)
        ->OnInit([=](ModalComponents& parts, const Action&, const Action&) {
            parts["title"]->SetText(title);
            parts["label"]->SetText(label);
        });
}

Modal Notice(const std::string& label) {
    return ModalObject::CreateModal(Names::ModalAlert)
        ->OnInit(
            [=](ModalComponents& parts, const Action&, const Action&) { parts["label"]->SetText(label); });
}

// A text, a field and two buttons; tells what was typed.
Modal Assembled() {
    using Location = ModalCreatorItem::TemplateLocationEnum;
    // Each ItemName is the key under which callbacks find the part: "input" is read on success,
    // and SetUpAssembled needs "ok", "cancel" and "label". OnInit is left to the callers, who
    // differ in what "ok" does.
    return ModalObject::ModalFactory(
               {{.Type = TemplateTypeEnum::GenericText, .ItemName = "label"},
                {.Type = TemplateTypeEnum::GenericInput, .ItemName = "input"},
                {.Type = TemplateTypeEnum::GenericButton, .Location = Location::Button, .ItemName = "ok"},
                {.Type = TemplateTypeEnum::GenericButton,
                 .Location = Location::Button,
                 .ItemName = "cancel"}})
        ->OnSuccess([](ModalComponents& parts) {
            Notice("入れたテキスト:\n" + parts["input"]->FetchComponent<engine::InputField>()->GetText())
                ->ShowPopup();
        })
        ->OnCancel([] { Notice("キャンセルしただよ。")->ShowPopup(); })
        ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
        ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut);
}

// Sets how "cancel" closes the dialog but leaves that open for "ok": one caller closes at once,
// the other checks the field first.
void SetUpAssembled(ModalComponents& parts, const std::string& okText) {
    parts["ok"]->SetText(okText);
    parts["cancel"]->componentDismiss = Dismiss::Cancel;
    parts["cancel"]->SetText("Cancelだよ");
    parts["label"]->SetText(ThreeLines);
}

void ListAccessories(N7::UI::RecycleScrollView& list) {
    const auto accessories = RecordsOf(N7::Data::DataStore::AccessoryData());
    auto& original =
        *engine::LoadTemplate("Layouts/Prefabs/Accessory/AccessoryThumbnail").Get<AccessoryThumbnail>();
    list.SetLayout(5, 6, 2, {{-85, 85}, {190, 190}}, {20, 20}, {});
    for (const auto& cell : list.Setup(accessories, original)) {
        cell->node->SetScale({0.83f, 0.83f, 1});  // to 170 units, around the cell's point
        // It shows another charm after each scroll.
        cell->node->Get<engine::Button>()->Clicked().Subscribe(cell, [accessories, cell] {
            // The index is therefore asked for at the tap. An id captured at setup would go on
            // naming the first charm. The handler keeps its own copy of accessories, since the
            // local one ends with this function.
            engine::LogInfo(std::to_string(accessories.at(cell->DataIndex())->id));
        });
    }
}

constexpr const char* Sentence = "花祭りの夜には、しるべの樹の下に集まりましょう。";

std::string ManySentences() {
    std::string many;
    for (int i = 0; i < 20; ++i)
        many.append(Sentence).append("\n");
    return many;
}

void FillTexts(ModalComponents& parts, const std::string& dialog, const engine::Node& sample) {
    // Names that begin with "Scroll" get twenty lines, so that there is something to scroll;
    // others get one sentence. AppVersionUpDialog keeps the label it has.
    if (parts.contains("label") && dialog != "AppVersionUpDialog")
        parts["label"]->SetText(dialog.starts_with("Scroll") ? ManySentences() : Sentence);
    // A template with "desc" must have "base" too, as the sample's copy is hung there without a
    // check. The copy is switched on; the sample itself stays as it is.
    if (parts.contains("desc")) {
        parts["desc"]->SetText("フレンドになりました！");
        engine::Instantiate(sample, parts["base"]->node).SetActive(true);
    }
    // "explain" stands for the whole group: a template that has it must also have "nameText",
    // "countText" and "itemName", which aren't looked for.
    if (parts.contains("explain")) {
        parts["explain"]->SetText("交換しました");
        parts["nameText"]->SetText("火の種");
        parts["countText"]->SetText("15個");
        parts["itemName"]->SetText("勇気の鈴を使って交換しました");
    }
}

// For the dialogs that have a class of their own.
void FillBase(ModalComponent& base, engine::Node& sample) {
    using namespace N7::UI;
    const std::string& server = ApplicationInitialize::ServerConnectSetting::api_server;
    // Cuts the setting at "/api/": "game/api/v1" gives "game/pages/". If "/api/" isn't in it, find
    // gives npos, substr keeps everything and "/pages/" is added to the full text.
    const std::string pages = server.substr(0, server.find("/api/")) + "/pages/";
    const engine::Vec2 size{1580, 600};
    // The base is asked for one class after the other, and a block runs only where the class is
    // found. A new dialog class needs a block of its own here.
    if (const auto dialog = base.FetchComponent<MaintenanceDialog>())
        dialog->Setup(ManySentences());
    if (const auto dialog = base.FetchComponent<DoubleTabDialog>()) {
        dialog->okButton->node->SetActive(false);
        dialog->SetUpWebview("最新情報", "不具合情報", pages + "topics", pages + "defect_topics", {}, size);
    }
    if (const auto dialog = base.FetchComponent<SupportWebViewDialog>()) {
        dialog->okButton->node->SetActive(false);
        dialog->SetUpWebview("利用規約", pages + "terms", {}, size);
    }
    if (const auto dialog = base.FetchComponent<GenericWebViewDialog>()) {
        dialog->SetupHeader("くわしい説明");
        dialog->SetUpWebview(pages + "helps", {}, size);
    }
    if (const auto dialog = base.FetchComponent<N7::Utils::ConfirmContentsDialog>())
        dialog->SetData({.Title = "フレンド申請", .TopText = "申請を送りますか？", .Contents = &sample});
}

}  // namespace

void ModalExample::OpenModal() {
    ModalObject::CreateModal(Names::GenericMsgBoxOkCancel)
        ->OnInit(
            [self = engine::Ref<ModalExample>(this)](ModalComponents& parts, const Action&, const Action&) {
                parts["title"]->SetText("Push Test " + std::to_string(++*modalCnt));
                parts["label"]->SetText("aaa");
                parts["ok"]->SetText("新Popupを開く");
                // Keeps this dialog open when "ok" is tapped, so that the next one lies over it.
                parts["ok"]->componentDismiss = Dismiss::None;
                parts["ok"]->FetchComponent<engine::Button>()->Clicked().Subscribe(
                    self.get(), [self] { self->OpenModal(); });
            })
        ->PushPopup();
    // The two late dialogs use nothing of this object, so no owner is given. A tap on "ok" runs
    // the whole method again and so starts another pair of timers.
    engine::After(5, nullptr, [] {
        Titled("URGENT ", "aaa")->SetPriority(ModalObject::ModalPriority::URGENT)->PushPopup();
    });
    engine::After(6, nullptr, [] { Titled("NOT URGENT ", "aaa")->PushPopup(); });
}

void ModalExample::OpenModalCustom() {
    Assembled()
        ->OnInit([](ModalComponents& parts, const Action&, const Action&) {
            SetUpAssembled(parts, "OKだよ");
            // Closes as a success whatever was typed, so the notice from Assembled may show an
            // empty text.
            parts["ok"]->componentDismiss = Dismiss::Success;
        })
        ->ShowPopup();
}

void ModalExample::OpenModalCustom2() {
    Assembled()
        ->OnInit([](ModalComponents& parts, const Action& onSuccess, const Action&) {
            SetUpAssembled(parts, "Checkだよ");
            const auto button = parts["ok"]->FetchComponent<engine::Button>();
            // parts is copied, since the reference belongs to the OnInit call and the tap comes
            // later. The copy is const inside the lambda, which is why it is read with at() and
            // not with [].
            button->Clicked().Subscribe(button.get(), [parts, onSuccess] {
                // Only an empty field is refused; a single space passes. onSuccess ends the dialog
                // as a success, and the notice from Assembled follows.
                if (!parts.at("input")->FetchComponent<engine::InputField>()->GetText().empty())
                    return onSuccess();
                // The form is switched off while the notice is up. The notice's OnClose has to
                // switch it on again, or it could be neither corrected nor cancelled.
                ModalObject::ModalEnableHelper(parts, false);
                Notice("テキストを入れてください！")
                    ->OnClose([parts] { ModalObject::ModalEnableHelper(parts, true); })
                    ->PushPopup();
            });
        })
        ->ShowPopup();
}

void ModalExample::OpenScrollViewDialog() {
    ModalObject::CreateModal(Names::ScrollViewDialog)
        ->OnInit([](ModalComponents& parts, const Action&, const Action&) {
            ListAccessories(*parts["base"]->FetchComponent<N7::UI::ScrollViewDialog>()->scrollView);
        })
        ->OnSuccess([](ModalComponents& parts) {
            // Writes the key of each part to the log, which tells what names this template offers.
            for (const auto& [name, part] : parts)
                engine::LogInfo(name);
        })
        ->OnCancel([] { engine::LogInfo("Cancel"); })
        ->ShowPopup();
    // This and the next dialog are asked for at once, without waiting for an answer to the list.
    ModalObject::Popup(Names::GenericMsgBoxOk, "Test", "ooooo", "Ok", "Cancel", {}, {}, true,
                       {{"AAA", "oooo", 0, Dismiss::None, TemplateTypeEnum::GenericButtonGreen}});
    // The callback gets a number, not a label; the log shows which number belongs to which choice.
    ModalObject::PopupExtra(Names::GenericMsgBoxCancel, "Test", "ooooo", "Cancel",
                            [](int index) { engine::LogInfo("Result" + std::to_string(index)); }, {}, true,
                            {"選択１", "選択２", "選択3"});
}

// --- The sheet

void DialogSheet::Open(const std::string& name) {
    // The scene must have a child named "Sample" under this node: both fill functions get it by
    // reference.
    const engine::Ref<engine::Node> sample = node->Child("Sample");
    // FillTexts compares the same name, so it must be given without a folder in front:
    // "Other/ScrollViewDialog" wouldn't start with "Scroll" and would get the short text.
    ModalObject::CreateModal("Layouts/Prefabs/Modal/" + name)
        ->OnInit([name, sample](ModalComponents& parts, const Action&, const Action&) {
            FillTexts(parts, name, *sample);
            // Looked up with find, as a template without "base" gets just its texts.
            if (const auto base = parts.find("base"); base != parts.end())
                FillBase(*base->second, *sample);
        })
        ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
        ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut)
        ->ShowPopup();
}

void DialogSheet::OpenHelp() {
    // Made straight from its template and not through ModalObject, so the callbacks and animations
    // used above play no part here.
    engine::Instantiate(engine::LoadTemplate("Dialogs/Help"))
        .Get<CommonHelpPopup>()
        ->SetData({{"道守とは", 1}, {"五色の道", 2}, {"しるべの樹", 3}});
}

void DialogSheet::OpenError() {
    // Asks APICallBack for its own error, so there are no parts to fill here.
    N7::Utils::APICallBack::NoNetworkError();
}
