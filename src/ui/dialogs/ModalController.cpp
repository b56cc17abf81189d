/*
 * Shows dialogs as a stack, the last of shown on top, and keeps in modalQueue those that have to
 * wait. OnShowModal waits for an empty stack, while OnPushModal may lay a dialog over others; both
 * reach Show through a routine that lets delays and scene changes pass. Show builds the dialog
 * from its template and wires its buttons. An answer runs through Close, Disappear if there is an
 * animation, and Finish, after which GoOn brings the next one or ends the phase. The shade exists
 * as long as the phase and locks the screen below.
 */
#include "ui/dialogs/ModalController.h"

#include "app/Config.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Busy.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "engine/controls/EventSystem.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/Pointer.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "screens/BackKeyManager.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/ModalTemplates.h"
#include "ui/overlays/FillingPage.h"
#include "ui/widgets/GrowWithText.h"

using engine::Node;
using engine::Time;
using engine::Vec2;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using Dismiss = ModalComponent::ComponentDissmissEnum;

COMPONENT(ModalController)

namespace {

// RaisedOrder is added to the parts with an order of their own while their dialog is on top. An
// order of 5 becomes 20006, above the dialogs' canvas at 20000, and returns to 5 when another
// dialog covers it.
constexpr int CanvasOrder = 20000, RaisedOrder = CanvasOrder + 1;
constexpr engine::Color ShadeColor{0, 0, 0, 0.5f};
constexpr float ShadeSeconds = 0.15f;
constexpr double ClickSeconds = 1;   // between two clicks that count
constexpr double FirstGlance = 0.3;  // a second tap on the button that opened a dialog must not close it

// Lies behind the dialog on top, over the whole screen.
class ModalShade : public engine::Component, public engine::IPointerClick {
public:
    std::function<void()> onTap;
    MEMBERS(ModalShade, Component)

    // A swipe that has missed its dialog closes nothing.
    void OnPointerClick(const engine::PointerEvent& event) override {
        constexpr float slip = 50;  // canvas units
        if (onTap && event.Way().Length() < slip)
            onTap();
    }
};
COMPONENT(ModalShade)

// Keeps taps on a dialog from reaching the shade, and runs what ends with the dialog.
class EventBlocker : public engine::Component, public engine::IPointerClick {
public:
    MEMBERS(EventBlocker, Component)

    void OnPointerClick(const engine::PointerEvent&) override {}
};
COMPONENT(EventBlocker)

std::string TemplateOf(const ModalCreatorItem& item) {
    return item.Type == TemplateTypeEnum::CustomTemplate ? item.TemplateName : ToString(item.Type);
}

void AddItem(const ModalCreatorItem& item, Node& root) {
    using Location = ModalCreatorItem::TemplateLocationEnum;
    const auto* area = root.GetInChildren<ModalButtonArea>(true);
    const bool isButton = item.Location == Location::Button;
    // Only buttons and FirstView items are placed. Anything else is left out without a word, and
    // so is a button when the template has no area for it.
    if ((isButton && !area) || (!isButton && item.Location != Location::FirstView))
        return;
    // A template given as a component goes before one loaded by name.
    const Node* original = item.TemplateComponent ? item.TemplateComponent->node
                                                  : ModalTemplates::LoadTemplate(TemplateOf(item));
    if (!original)
        return engine::LogWarning("there is no template for the dialog's \"" + item.ItemName + "\"");
    Node& copy = engine::Instantiate(*original, isButton ? area->node : &root);
    copy.name = item.ItemName;
    auto& element = copy.GetOrAdd<ModalComponent>();
    element.componentName = item.ItemName;
    // The kind of answer and the place among its siblings are taken from the item for buttons
    // only.
    if (!isButton)
        return;
    element.componentDismiss = item.DismissType;
    if (item.ChildIndex >= 0)
        copy.SetSiblingIndex(item.ChildIndex);
}

Node& MakeRoot(const ModalObject& dialog, Node& shade) {
    Node& root = engine::Instantiate(*dialog.baseTemplate, &shade);
    // Contains compares this name, so the copy must carry that of its template.
    root.name = dialog.baseTemplate->name;
    root.SetActive(true);
    // Show and Close fetch the blocker without asking whether it is there.
    root.GetOrAdd<EventBlocker>();
    root.GetOrAdd<engine::CanvasGroup>();
    return root;
}

void AddItems(const ModalObject& dialog, Node& root) {
    for (const ModalCreatorItem& item : dialog.modalCreatorItemList)
        AddItem(item, root);
    // The new items were appended behind the button area, so it moves to the end again.
    if (!dialog.modalCreatorItemList.empty())
        if (const auto* area = root.GetInChildren<ModalButtonArea>(true))
            area->node->SetAsLastSibling();
}

void SetSize(const ModalObject& dialog, Node& root, Vec2 most) {
    // A negative preferred length keeps the template's own. With an own size of 600 by 400, a
    // preferred one of 900 by -1 and at most 800 by 600, the result is 800 by 400.
    const Vec2 own = root.Size();
    Vec2 size = own;
    if (dialog.preferedSize.x >= 0)
        size.x = std::min(dialog.preferedSize.x, most.x);
    if (dialog.preferedSize.y >= 0) {
        size.y = std::min(dialog.preferedSize.y, most.y);
        if (auto* board = root.Get<GrowWithText>())
            board->least = size.y;  // higher only when its words need it
    }
    if (size == own)
        return;
    // A fitter would compete with the fixed size, so it is switched off first.
    if (auto* fitter = root.Get<engine::FitContent>())
        fitter->SetEnabled(false);
    root.SetSize(size);
}

// Without those that the dialog wants removed. Tells how many of these were answers.
int CollectElements(ModalObject& dialog, Node& root) {
    auto& elements = dialog.Components;
    elements.clear();
    // Of two parts with the same name, the later one takes the entry.
    for (ModalComponent* element : root.GetAllInChildren<ModalComponent>(true))
        elements[element->Name()] = element;
    int removedAnswers = 0;
    for (const std::string& name : dialog.componentToRemove)
        if (elements.contains(name)) {
            // Removed answers still count in Wire. A dialog with OK whose Cancel was removed has 1
            // + 1 = 2 answers, so a tap beside it does not pass for OK.
            removedAnswers += elements[name]->componentDismiss != Dismiss::None;
            engine::Destroy(elements[name]->node);
            elements.erase(name);
        }
    return removedAnswers;
}

void TellInit(ModalController& host, const Modal& dialog) {
    // The answers hold the dialog weakly: kept by the callback, they do not keep the dialog alive,
    // and called after its end they do nothing.
    const auto answer = [&host, own = std::weak_ptr<ModalObject>(dialog)](bool isSuccess) {
        return [&host, own, isSuccess] {
            if (const Modal still = own.lock())
                host.Close(*still, isSuccess);
        };
    };
    if (const auto init = dialog->onInitFunc)
        engine::TellGuarded(host, [&] { init(dialog->Components, answer(true), answer(false)); });
}

// Canvases and effects with a layer or an order of their own stay with their dialog, over or below the shade.
template <class Sorted>
void Raise(Node& root, int by) {
    for (Sorted* part : root.GetAllInChildren<Sorted>(true)) {
        part->sortingLayer = engine::SortingLayer::Default;  // that of the dialogs' canvas
        // Order 0 means no order of its own and stays as it is, both on the way up and on the way
        // down.
        if (part->order != 0)
            part->order += by;
    }
}

bool IsUrgent(const ModalObject& dialog) {
    return dialog.priority == ModalObject::ModalPriority::URGENT;
}

engine::SortingLayer SortingLayerOf(ModalController::SortingLayerModeType mode, bool isUrgent) {
    const bool inFront = isUrgent || mode == ModalController::SortingLayerModeType::Battle;
    return inFront ? engine::SortingLayer::UIFront : engine::SortingLayer::UIMiddle;
}

engine::Routine SceneAtRest() {
    while (N7::Scene::SceneTransfer::SceneIsTransferring())
        co_await engine::RealSeconds(0.2);
}

}  // namespace

void ModalController::OnCreate() {
    node->name = "Dialogs";
    canvas = &node->GetOrAdd<engine::Canvas>();
    canvas->mode = engine::CanvasMode::Overlay;
    canvas->order = CanvasOrder;
    canvas->reference = N7::Config::SystemConfig::Resolution;
    canvas->scaling = engine::CanvasScaling::Expand;
    canvas->Fit();
    N7::Scene::Neighbours::Instance().dialogs = this;
}

// --- Asking

bool ModalController::IsEmpty() const {
    // Dialogs parked by Stop, and pushed ones still waiting in PushLater, do not count.
    return !shade && modalQueue.empty();
}

bool ModalController::Contains(std::string_view path) const {
    // Turns "Dialogs/Notice(Clone)" into "Notice". Without a slash, rfind gives npos, npos + 1 is
    // 0, and the whole path is the name. Only the dialog on top is compared.
    std::string_view name = path.substr(path.rfind('/') + 1);
    if (name.ends_with("(Clone)"))
        name.remove_suffix(7);
    return !shown.empty() && shown.back().root && shown.back().root->name == name;
}

Vec2 ModalController::CanvasSize() const {
    return canvas->node->Size();
}

Vec2 ModalController::ConvertScaling(ModalObject::ModalScaleEnum step) const {
    const Vec2 whole = CanvasSize();
    switch (step) {
        case ModalObject::ModalScaleEnum::OneThird:
            return whole / 3;
        case ModalObject::ModalScaleEnum::TwoThird:
            return whole * 2 / 3;
        case ModalObject::ModalScaleEnum::FullScreen:
            return whole - Vec2{100, 100};
        case ModalObject::ModalScaleEnum::NoScale:
            break;
    }
    return ModalObject::AutoSize;
}

// The pointer leads into the vector and is good only until shown grows or shrinks. After a
// callback or a wait the dialog has to be looked up again.
ModalController::Shown* ModalController::Find(const ModalObject& dialog) {
    const auto found = std::find_if(shown.begin(), shown.end(),
                                    [&](const Shown& one) { return one.dialog.get() == &dialog; });
    return found == shown.end() ? nullptr : &*found;
}

Node* ModalController::RootOf(const ModalObject& dialog) {
    const Shown* own = Find(dialog);
    return own ? own->root.get() : nullptr;
}

Modal ModalController::Around(const Node& part) const {
    for (const Shown& one : shown)
        if (one.root && part.IsBelow(one.root.get()))
            return one.dialog;
    return {};
}

int64_t ModalController::TopShownAt() const {
    if (shown.empty())
        return 0;
    // An urgent dialog on top counts as shown one frame ahead, later than whatever has been shown
    // so far.
    return IsTopUrgent() ? Time::frame + 1 : shown.back().frame;
}

bool ModalController::IsTopUrgent() const {
    return !shown.empty() && IsUrgent(*shown.back().dialog);
}

// --- The way to the screen

void ModalController::OnShowModal(Modal dialog) {
    if (!dialog->baseTemplate)
        return;
    // A phase under way makes it wait, even when its first dialog is still to come. GoOn takes it
    // once nothing is shown any more.
    if (shade)
        return modalQueue.push_back({dialog});
    BeginPhase();
    // The shade locks the screen already while the dialog is on its way.
    canvas->sortingLayer = SortingLayerOf(SortingLayerMode, IsUrgent(*dialog));
    // Marks the time when the shade is there without its dialog. Pushed dialogs that are not
    // urgent queue up meanwhile, and OnCompleteDestroy leaves the phase alone.
    coming = true;
    Start(ShowLater(dialog, dialog->showAfterSeconds));
}

engine::Routine ModalController::ShowLater(Modal dialog, float seconds) {
    const int setOut = drops;
    if (seconds > 0)
        co_await engine::RealSeconds(seconds);
    co_await engine::NextFrame{};
    co_await SceneAtRest();
    // DropAll has run during the wait. It has cleared coming itself, and a newer routine may have
    // set it since, so this one must not touch it.
    if (setOut != drops)
        co_return Drop({dialog});
    coming = false;
    // Put in front and marked as over, it returns as soon as the urgent one is gone, even if other
    // dialogs are still shown below.
    if (IsTopUrgent() && !IsUrgent(*dialog))
        modalQueue.push_front({dialog, true});  // the urgent one has overtaken it
    else
        Show(dialog);
}

void ModalController::OnPushModal(Modal dialog) {
    if (dialog->baseTemplate)
        Start(PushLater(dialog));
}

engine::Routine ModalController::PushLater(Modal dialog) {
    const int setOut = drops;
    if (dialog->showAfterSeconds > 0)
        co_await engine::RealSeconds(dialog->showAfterSeconds);
    {
        // Held for one frame only; the wait for the scene below is no longer covered by it.
        const Busy busy;  // the tap that has called for it may be the first of two
        FillingPage();    // what lies below may have changed for it already
        co_await engine::NextFrame{};
    }
    co_await SceneAtRest();
    if (setOut != drops)
        Drop({dialog});
    else if (IsUrgent(*dialog))
        Show(dialog);
    else if (coming || IsTopUrgent())
        modalQueue.push_back({dialog});
    else if (TopShownAt() == Time::frame)
        modalQueue.push_back({dialog, true});  // two at a time: nobody would see the first one
    else
        Show(dialog);
}

void ModalController::BeginPhase() {
    Node& made = engine::CreateNode("Shade", canvas->node);
    made.FillParent();
    auto& image = made.Add<engine::Image>();
    image.color = ShadeColor.WithAlpha(0);
    engine::FadeTo(&image, ShadeColor.a, ShadeSeconds).InRealTime();
    made.Add<ModalShade>().onTap = [this] { OnTapBeside(); };
    // The key never leads to another screen while there are dialogs, whether or not one takes it.
    N7::Utils::BackKeyManager::Instance()->AddBackProcess(
        &made, [this, own = engine::Ref<Node>(&made)] { return shade == own; }, [this] { OnBackKey(); });
    // From here on the condition above holds for this node. It fails as soon as EndPhase empties
    // shade, so a shade that is fading out no longer takes the key.
    shade = &made;
}

// Emptying shade first ends the phase at once: a new one can make its own shade while the old one
// still fades.
void ModalController::EndPhase() {
    // It lets everything through while it fades.
    Node* const old = std::exchange(shade, nullptr).get();
    old->name = "OldShade";
    auto* image = old->Get<engine::Image>();
    image->touchTarget = false;
    engine::FadeTo(image, 0, ShadeSeconds).InRealTime().OnComplete([old] { engine::Destroy(old); });
}

// After the dialog on top has gone.
void ModalController::GoOn() {
    if (coming)
        return Arrange();  // the next one is on its way already
    // With nothing shown, the first in line is taken, whatever it is. Otherwise it must be marked
    // as over, and with an urgent dialog on top it must be urgent too.
    const auto next = std::find_if(modalQueue.begin(), modalQueue.end(), [this](const Waiting& one) {
        return shown.empty() || (one.over && (!IsTopUrgent() || IsUrgent(*one.dialog)));
    });
    if (next != modalQueue.end()) {
        // A copy, as erase ends the life of the element.
        const Waiting one = *next;
        modalQueue.erase(next);
        coming = true;
        // One marked as over has already waited out its delay.
        Start(ShowLater(one.dialog, one.over ? 0 : one.dialog->showAfterSeconds));
    } else if (shown.empty()) {
        EndPhase();
    } else {
        Arrange();
    }
}

// --- Building

void ModalController::Show(const Modal& dialog) {
    // Its template was part of a scene that is gone, it was called off, or it is shown already.
    if (!dialog->baseTemplate || Find(*dialog)) {
        // Otherwise the shade would lock the screen with no dialog on it. ShowLater has cleared
        // coming before, so GoOn really looks for the next one.
        if (shade && shown.empty())
            GoOn();
        return;
    }
    if (!shade)
        BeginPhase();
    Node& root = MakeRoot(*dialog, *shade);
    // Entered before the init callback runs, since the answers given to that callback find the
    // dialog only through shown.
    shown.push_back({.dialog = dialog, .root = &root, .frame = Time::frame, .time = Time::real});
    // Off while it is built. Switched on at the end, it lets ModalButtonArea measure the buttons
    // that init has left active, at the final width.
    root.SetActive(false);
    auto& blocker = *root.Get<EventBlocker>();
    AddItems(*dialog, root);
    // A size step, where one is set, overrides the preferred size in units.
    if (dialog->preferedSizeEnum != ModalObject::ModalScaleEnum::NoScale)
        dialog->preferedSize = ConvertScaling(dialog->preferedSizeEnum);
    SetSize(*dialog, root, CanvasSize());

    const int removedAnswers = CollectElements(*dialog, root);

    TellInit(*this, dialog);
    // The callback may have answered already. As the root is still off, Close then skips the
    // animation and Finish destroys the root, so nothing below may touch it.
    if (const Shown* own = Find(*dialog); !own || own->closing)
        return;
    Wire(dialog, removedAnswers);
    Arrange();
    root.SetActive(true);
    // The open sound is played only for a dialog without an appearance routine.
    if (dialog->onModalAppearFunc)
        engine::TellGuarded(*this, [&] { blocker.Start(dialog->onModalAppearFunc(&root)); });
    else if (dialog->playOpenSE)
        Conductor::PlaySignal(SEList::system_se_common_open);
    // Runs on the blocker, so that an earlier answer stops the countdown.
    if (dialog->dismissData.after > 0)
        blocker.Start(CloseLater(dialog));
}

// Reads what the init callback has left of the kinds of answers.
void ModalController::Wire(const Modal& dialog, int removedAnswers) {
    Shown& own = *Find(*dialog);
    int answers = removedAnswers;
    for (ModalComponent* element : own.root->GetAllInChildren<ModalComponent>(true)) {
        const Dismiss kind = element->componentDismiss;
        // Fail counts as an answer too, though its button gets no handler below.
        answers += kind != Dismiss::None;
        if (kind != Dismiss::Success && kind != Dismiss::Cancel)
            continue;
        if (const auto button = element->FetchComponent<engine::Button>())
            button->Clicked()
                .ThrottleFirst(ClickSeconds)
                .Subscribe(element, [this, dialog, element, isSuccess = kind == Dismiss::Success] {
                    // Lets the success callback see which of several buttons was pressed.
                    if (isSuccess)
                        dialog->Components[ModalConstant::PRESSED_KEY] = element;
                    Close(*dialog, isSuccess);
                });
    }
    // A tap beside the dialog can stand for an answer only when there is exactly one: OK alone
    // allows it, OK and Cancel do not.
    own.closesOnTap = answers == 1 && !dialog->DontDissmissOnTap;
}

// Puts the last dialog on the shade and the others, in their order, below it.
void ModalController::Arrange() {
    // With three dialogs, the first two take places 0 and 1 on the canvas, which moves the shade,
    // with the third one on it, behind them and so in front.
    for (size_t i = 0; i < shown.size(); ++i) {
        Shown& one = shown[i];
        const bool onTop = i + 1 == shown.size();
        if (!one.root)
            continue;
        if (one.root->Parent() != (onTop ? shade.get() : canvas->node))
            one.root->SetParent(onTop ? shade.get() : canvas->node);
        if (!onTop)
            one.root->SetSiblingIndex(static_cast<int>(i));
        // The flag keeps repeated calls from shifting the orders twice.
        if (one.raised != onTop) {
            const int by = onTop ? RaisedOrder : -RaisedOrder;
            Raise<engine::Canvas>(*one.root, by);
            Raise<engine::WorldGraphic>(*one.root, by);
        }
        one.raised = onTop;
    }
    canvas->sortingLayer = SortingLayerOf(SortingLayerMode, IsTopUrgent());
}

// --- Answers

void ModalController::OnTapBeside() {
    if (shown.empty() || !shown.back().closesOnTap || Time::real - shown.back().time < FirstGlance ||
        Time::real - lastTap < ClickSeconds)
        return;
    // It stands for the answer, and waits as that does.
    const auto waits = [](const ModalComponent* element) {
        const auto button = element->FetchComponent<engine::Button>();
        return button && button->Waits(engine::Input::PressPosition());
    };
    if (std::ranges::any_of(shown.back().root->GetAllInChildren<ModalComponent>(), waits))
        return;
    lastTap = Time::real;
    // The temporary Modal keeps the dialog alive while Close removes its entry from shown. The
    // answer is success, whatever kind the single button has.
    Close(*Modal(shown.back().dialog), true);
}

void ModalController::OnBackKey() {
    if (shown.empty() || !shown.back().root)
        return;
    // A dialog that turns pages may have one on each.
    const auto cancels = [](const ModalComponent* element) {
        return element->componentDismiss == Dismiss::Cancel && element->node->IsActiveInTree();
    };
    if (std::ranges::any_of(shown.back().root->GetAllInChildren<ModalComponent>(), cancels))
        Close(*Modal(shown.back().dialog), false);
}

engine::Routine ModalController::CloseLater(Modal dialog) {
    co_await engine::RealSeconds(dialog->dismissData.after);
    // Not behind the player's back.
    while (shown.back().dialog != dialog)
        co_await engine::NextFrame{};
    // None counts as success here; Cancel and Fail end in the cancel callback.
    const Dismiss type = dialog->dismissData.type;
    Close(*dialog, type == Dismiss::None || type == Dismiss::Success);
}

void ModalController::Close(ModalObject& wanted, bool isSuccess) {
    Shown* const own = Find(wanted);
    // The first answer wins: later ones find closing set, or no entry at all.
    if (!own || own->closing)
        return;
    own->closing = true;
    const Modal dialog = own->dialog;
    if (own->root) {
        // Ends the appearance and the countdown of CloseLater, which would otherwise go on beside
        // the closing.
        own->root->Get<EventBlocker>()->StopAll();
        own->root->GetOrAdd<engine::CanvasGroup>().blocksTouches = false;  // it has its answer
    }
    // A dialog that is not visible has nothing to animate and ends at once.
    if (own->root && own->root->IsActiveInTree() && dialog->onModalDisappearFunc)
        Start(Disappear(dialog, isSuccess));
    else
        Finish(dialog, isSuccess);
}

engine::Routine ModalController::Disappear(Modal dialog, bool isSuccess) {
    Node* const root = Find(*dialog)->root.get();
    // Hosted by the dialog: it must not touch one that somebody has destroyed meanwhile.
    co_await root->Get<EventBlocker>()->Start(dialog->onModalDisappearFunc(root));
    // Looked up afresh, as shown may have changed during the animation.
    if (Find(*dialog))
        Finish(dialog, isSuccess);
}

void ModalController::Finish(const Modal& dialog, bool isSuccess) {
    engine::TellGuarded(*this, [&] {
        // Copies: a callback may take the dialog's callbacks away.
        if (const auto call = dialog->onSuccessFunc; isSuccess && call)
            call(dialog->Components);
        else if (const auto cancel = dialog->onCancelFunc; !isSuccess && cancel)
            cancel();
    });
    // The callback has run while the dialog was still shown, and may have changed the stack. So
    // the entry is searched only now, and may be gone or no longer on top.
    if (const Shown* own = Find(*dialog)) {
        const bool wasOnTop = own == &shown.back();
        if (own->root)
            engine::Destroy(own->root.get());
        shown.erase(shown.begin() + (own - shown.data()));
        // When a dialog further down goes, the top stays and nothing new has to come.
        if (wasOnTop)
            GoOn();
    }
    if (isSuccess && dialog->playSuccessCloseSE)
        Conductor::PlaySignal(SEList::system_se_ok_button);
    else if (!isSuccess && dialog->playFailCloseSE)
        Conductor::PlaySignal(SEList::system_se_cancel_button);
    // While onClose runs, finishing keeps OnCompleteDestroy from taking the other dialogs away.
    // The call comes after GoOn, so if the phase has ended, a dialog asked for here begins a new
    // one.
    finishing = true;
    if (const auto call = dialog->onCloseFunc)
        engine::TellGuarded(*this, call);
    finishing = false;
}

// One that is closing has its answer already, and ends as it would. The others go from the top down: one
// below may wait for one above, which it would close.
std::vector<Modal> ModalController::TakeUnanswered() {
    std::vector<Modal> taken;
    // Goes over a copy, because shown shrinks on the way, and each entry is searched again before
    // it is removed.
    for (const Shown& one : std::vector(shown.rbegin(), shown.rend()))
        if (const Shown* own = Find(*one.dialog); own && !own->closing) {
            shown.erase(shown.begin() + (own - shown.data()));
            engine::Destroy(one.root);
            taken.push_back(one.dialog);
        }
    return taken;
}

void ModalController::OnCompleteDestroy() {
    if (!shade || coming || finishing)
        return;
    const auto dropped = TakeUnanswered();
    // The next dialog or the end of the phase is settled before the callbacks of the dropped ones
    // run, as these may ask for new dialogs.
    GoOn();
    Drop(dropped);
}

void ModalController::DropAll() {
    // Calls off the routines that are still waiting in ShowLater and PushLater. Each finds the
    // number changed and drops its own dialog.
    ++drops;
    coming = false;
    std::vector<Modal> dropped;
    for (auto* queue : {&modalQueue, &modalQueueTmp})
        for (const Waiting& one : std::exchange(*queue, {}))
            dropped.push_back(one.dialog);
    std::ranges::copy(TakeUnanswered(), std::back_inserter(dropped));
    // If a closing dialog is left, the phase goes on until Finish has removed it.
    if (shade && shown.empty())
        EndPhase();
    Drop(dropped);
}

void ModalController::Drop(const std::vector<Modal>& dialogs) {
    for (const Modal& dialog : dialogs)
        if (const auto call = dialog->onDroppedFunc)
            engine::TellGuarded(*this, call);
}

// --- The queue

void ModalController::Stop() {
    // Appended, so that the order holds over several stops: A and B, then C, are parked as A, B,
    // C. Dialogs already shown stay, and those asked for later are not held back.
    modalQueueTmp.insert(modalQueueTmp.end(), modalQueue.begin(), modalQueue.end());
    modalQueue.clear();
}

void ModalController::Resume() {
    // The parked ones go before those that have queued up since.
    modalQueue.insert(modalQueue.begin(), modalQueueTmp.begin(), modalQueueTmp.end());
    modalQueueTmp.clear();
    // In a phase under way, GoOn reaches them when the dialog on top closes.
    if (modalQueue.empty() || shade)
        return;
    BeginPhase();
    // Nothing is shown yet, so GoOn will take the front one, and the shade needs its layer
    // already.
    canvas->sortingLayer = SortingLayerOf(SortingLayerMode, IsUrgent(*modalQueue.front().dialog));
    GoOn();
}
