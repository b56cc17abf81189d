/*
 * Shows the bar with the player's values, switches camera, bar and footer together, and changes
 * between a short layout for home and a long one with the title. When a screen has loaded,
 * FollowScreen compares the layout it needs with isShortHeader and animates only if they differ.
 * Two tweens work side by side: seq moves the parts within the bar, baseHeaderAnim the bar itself.
 * During the tutorial the values come from TutorialData and not from the server.
 */
#include "ui/bars/HeaderManager.h"

#include "app/MotionUtil.h"
#include "app/device/Device.h"
#include "app/touch/LongPressTrigger.h"
#include "app/touch/TouchEffect.h"
#include "data/api/Ask.h"
#include "data/api/Home.h"
#include "data/api/ScreenServices.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/KeepScene.h"
#include "ui/tutorial/TutorialData.h"

COMPONENT(HeaderManager)

using engine::Ease;
using N7::Scene::Neighbours;
using N7::Scene::SceneTransfer;
using N7::Utils::MotionUtil;
using N7::Utils::ScreenServices;

namespace {

// Where the parts of the bar stand, from its middle.
constexpr float left = -790, besideTitle = -404, outside = -1600, nearby = -850;
// The bar rests at height 0 and hides by rising to 123.
constexpr float hiddenHeight = 123, slideSeconds = 0.5f, fadeSeconds = 0.4f;

void SetX(engine::Node& node, float x) {
    node.SetAt({x, node.At().y});
}

// A fade passes over a bar that is hidden.
void ShowWhole(const engine::Node& faded) {
    for (engine::Graphic* part : faded.GetAllInChildren<engine::Graphic>(true))
        part->color.a = 1;
}

bool IsHome(const std::string& scenePath) {
    const int index = engine::Scenes::IndexOf(scenePath);
    return index == engine::Scenes::IndexOf(N7::Scene::ScenePathList::Home) ||
           index == engine::Scenes::IndexOf(N7::Scene::ScenePathList::Start);
}

N7::Entities::HeaderEntity TuteesValues() {
    using N7::Tutorial::TutorialData;
    auto values = TutorialData::Header();
    values.header.friend_point = TutorialData::FriendPoint();
    values.header.money = TutorialData::GameCoinPoint();
    return values;
}

// Initialised for its effect alone: it hooks the header into ScreenServices while the program's
// static objects are set up.
[[maybe_unused]] const bool servesCalls = [] {
    auto& services = ScreenServices::Current();
    // The capture copies the former handler before the assignment replaces it. That one still
    // serves while there is no header.
    services.reloadHeader = [withoutHeader = services.reloadHeader] {
        if (auto* header = HeaderManager::Instance())
            header->Reflesh();
        else
            withoutHeader();
    };
    services.enableHeaderInput = [] {
        if (auto* header = HeaderManager::Instance())
            header->EnableEventSystem(true);
    };
    return true;
}();

}  // namespace

HeaderManager* HeaderManager::Instance() {
    return dynamic_cast<HeaderManager*>(Neighbours::Instance().header.get());
}

void HeaderManager::OnCreate() {
    if (Instance())
        engine::LogWarning("HeaderManagerが適切に破棄されていません");
    Neighbours::Instance().header = this;
    // Puts the parts in place without a tween, so that they agree with isShortHeader before
    // FollowScreen first compares it.
    ChangeHeaderUIImmidiatory(true);
    SceneTransfer::OnLoadComplete().Subscribe(this, [this] { FollowScreen(); });
    OnLongPointerDownAsObservable(refleshButton.get()).Subscribe(this, [this](bool isLong) {
        if (isLong)
            Reflesh();
    });
}

// On a wide screen the values take all the room that the title leaves.
void HeaderManager::OnLateUpdate() {
    constexpr float titleWidth = 420;
    // A bar 1920 wide leaves 1920 - 420 = 1500 for the values. The size is written only when it
    // differs.
    if (const float width = baseWindow->Size().x - titleWidth; width != paramContainer->Size().x)
        paramContainer->SetSize({width, paramContainer->Size().y});
}

void HeaderManager::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    SetActive(true);
}

void HeaderManager::OnStart() {
    KeepScene(*node->GetScene());
    SetupTurorial(ScreenServices::Current().IsTutee());
}

void HeaderManager::SetupTurorial(bool isEnable) {
    insideHeaderUI->backButton->interactable = !isEnable;
    insideHeaderUI->staminaButton->interactable = !isEnable;
}

// --- The player's values

void HeaderManager::LoadData(std::function<void(const HeaderEntity&)> onSuccess) {
    const auto show = [this, onSuccess = std::move(onSuccess)](const HeaderEntity& reply) {
        SetEntitiy(reply);
        if (onSuccess)
            onSuccess(reply);
    };
    // In the tutorial onSuccess has already run when LoadData returns. Otherwise it runs when the
    // reply arrives.
    if (ScreenServices::Current().IsTutee())
        return show(TuteesValues());
    HeaderEntity::Get(
        engine::WhenAlive(this, show),
        engine::WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); }),
        engine::WhenAlive(this, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); }));
}

// Looks for the header after the wait and holds no pointer across it, since the header may be gone
// by then. It also works without one.
engine::Routine HeaderManager::Reload() {
    HeaderEntity reply;
    if (ScreenServices::Current().IsTutee())
        reply = TuteesValues();
    else
        reply = co_await Ask<HeaderEntity>();
    if (HeaderManager* header = Instance())
        header->SetEntitiy(reply);
}

// --- Coming and going

void HeaderManager::SetActive(bool active) {
    auto* const footer = FooterManager::Instance();
    // The camera's node records whether the header is on. If it already is, a further
    // SetActive(true) only brings the bars back in and asks the server nothing.
    if (active != cam->node->IsActive()) {
        if (active) {
            FollowScreen();
            LoadData();
            DoAnimation(true);
        }
        cam->node->SetActive(active);
        eventObject->SetActive(active);
        baseWindow->SetActive(active);
        if (footer)
            footer->SetActive(active);
    } else if (active) {
        DoAnimation(true);
        if (footer)
            footer->DoAnimation(true);
    }
}

void HeaderManager::DoAnimation(bool show) {
    // Settled first, so that the end of an old hide cannot switch off a bar that is coming back.
    baseHeaderAnim.Complete();
    engine::Node* const bar = insideHeaderUI->node;
    if (show)
        bar->SetActive(true);
    baseHeaderAnim = SlideYTo(bar, show ? 0 : hiddenHeight, slideSeconds).With(Ease::OutCirc).InRealTime();
    if (!show)
        baseHeaderAnim.OnComplete([bar] { bar->SetActive(false); });
}

// True on the way into a battle, false on the way out. The camera's node is left alone, so that it
// still tells afterwards whether the bars were on.
void HeaderManager::ChangeToBattle(bool flg) {
    const bool shown = !flg && cam->node->IsActive();  // else they come with the next screen that has them
    baseWindow->SetActive(shown);
    if (auto* footer = FooterManager::Instance())
        footer->SetActive(shown);
    N7::TouchEffect::Instance()->isActive = !flg;
    flg ? SleepSetting::Off() : SleepSetting::On();
}

// --- Two layouts

void HeaderManager::FollowScreen() {
    // Without any history the layout is that of home.
    const std::string screen = SceneTransfer::LatestScenePath();
    if (const bool wanted = screen.empty() || IsHome(screen); wanted != isShortHeader)
        ChangeHeaderUI(wanted);
}

void HeaderManager::ChangeHeaderUIImmidiatory(bool isShort) {
    isShortHeader = isShort;
    // A layout change still running would move the parts away again.
    seq.Kill();
    SetX(*titleContainer, isShort ? outside : left);
    SetX(*paramContainer, isShort ? left : besideTitle);
}

void HeaderManager::ChangeHeaderUI(bool isShort) {
    // Set at the start and not at the end of the movement, so that another loaded screen of the
    // same kind does not start it again. A contrary change stops the running one and takes over.
    isShortHeader = isShort;
    seq.Kill();
    engine::Sequence change(this);
    if (isShort) {
        MotionUtil::FadeIn(recordTitleContainer.get(), fadeSeconds, 0);
        SlideYTo(recordTitleContainer.get(), 0, 1).InRealTime();
        // The title fades and drifts for 0.4 s, then jumps outside in a slide of no length. The
        // values follow from 0.3 to 1.1 s, when the title has nearly cleared their place.
        change.Insert(0, FadeAllTo(titleContainer.get(), 0, fadeSeconds))
            .Insert(0, SlideXTo(titleContainer.get(), nearby, fadeSeconds))
            .Insert(fadeSeconds, SlideXTo(titleContainer.get(), outside, 0))
            .Insert(0.3f, SlideXTo(paramContainer.get(), left, 0.8f));
        change.OnComplete([this] { ShowWhole(*recordTitleContainer); });
    } else {
        // Brought close first, so that the title glides in from -850 to -790 and not all the way
        // from -1600.
        SetX(*titleContainer, nearby);
        MotionUtil::FadeOut(recordTitleContainer.get(), fadeSeconds);
        // Raised out of its place, so that the next short layout can let it slide down to 0.
        recordTitleContainer->SetAt({recordTitleContainer->At().x, 200});
        // The values make room from 0 to 0.9 s, and the title comes in from 0.4 to 0.8 s.
        change.Insert(0, SlideXTo(paramContainer.get(), besideTitle, 0.9f))
            .Insert(0.4f, SlideXTo(titleContainer.get(), left, fadeSeconds))
            .Insert(0.4f, FadeAllTo(titleContainer.get(), 1, fadeSeconds).With(Ease::Linear));
        change.OnComplete([this] { ShowWhole(*titleContainer); });
    }
    seq = change.With(Ease::OutQuart).InRealTime();
}
