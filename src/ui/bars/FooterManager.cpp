/*
 * Runs the row of doors: it sets them up, lights the one that leads to the current scene, slides
 * the bar and shows badges. The footer registers itself in Neighbours, where Instance finds it.
 * currentScene keeps the last scene that had a door, also while the bar is hidden, and the right
 * door is lit when the bar comes back. Badge values come from UpdateBadge or from screens that set
 * them, and both ways lead to UpdateMenuState.
 */
#include "ui/bars/FooterManager.h"

#include "data/api/APICallBack.h"
#include "data/api/Home.h"
#include "data/api/ScreenServices.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Layout.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/KeepScene.h"

COMPONENT(FooterManager)

using N7::Entities::BadgeEntity;
using N7::Scene::Neighbours;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Utils::APICallBack;

namespace {

constexpr float hiddenHeight = -112, slideSeconds = 0.5f;

// "Assets/App/Scenes/HomeScene.scene" is "HomeScene".
std::string_view BareName(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so a bare name passes unchanged.
    path = path.substr(path.rfind('/') + 1);
    return path.substr(0, path.find('.'));
}

const FooterImageStocker& ImageStocker() {
    return *engine::LoadTemplate(FooterManager::GetImagePath("FooterImageStocker")).Get<FooterImageStocker>();
}

}  // namespace

FooterManager* FooterManager::Instance() {
    return dynamic_cast<FooterManager*>(Neighbours::Instance().footer.get());
}

void FooterManager::OnCreate() {
    if (Instance())
        engine::LogWarning("FooterManagerが適切に破棄されていません");
    Neighbours::Instance().footer = this;
    for (FooterButton* button : buttonContainer->GetAllInChildren<FooterButton>(true)) {
        // Handing the door its own short cut fills in its scene name and words. The scene name is
        // what later decides which door is lit.
        button->SetShortCuts(button->sortcuts);
        button->iconON->sprite = GetActiveSpriteImage(button->sortcuts);
        button->iconOFF->sprite = GetNonActiveSpriteImage(button->sortcuts);
        buttons.emplace_back(button);
    }
    Merge(HasFellowRequest, HasRecordTitle, HasCompleteClubWorking, HasBingoExchangable)
        .Subscribe(this, [this] { UpdateMenuState(); });
}

void FooterManager::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    SetActive(true);
}

void FooterManager::OnStart() {
    KeepScene(*node->GetScene());
    SetupTurorial(N7::Utils::ScreenServices::Current().IsTutee());
}

// True locks all doors. FooterButton::SetupTutorial frees a single one again.
void FooterManager::SetupTurorial(bool isEnable) {
    for (const auto& button : buttons) {
        button->SetEnabled(!isEnable);
        button->node->Get<engine::Button>()->interactable = !isEnable;
    }
}

void FooterManager::Back() {
    N7::Utils::BackKeyManager::Instance()->DoBack();
}

// --- Doors

std::string FooterManager::GetImagePath(std::string_view imgPath) {
    return "Layouts/Prefabs/Home/" + std::string(imgPath);
}

const FooterButton& FooterManager::SceneButton() {
    return *engine::LoadTemplate(GetImagePath("FooterButton")).Get<FooterButton>();
}

engine::Sprite FooterManager::GetActiveSpriteImage(ScenePathList::ShortCuts id) {
    return ImageStocker().onSprites.at(id);
}

engine::Sprite FooterManager::GetNonActiveSpriteImage(ScenePathList::ShortCuts id) {
    return ImageStocker().offSprites.at(id);
}

void FooterManager::SetButtonInteractable(std::string_view sceneName) {
    sceneName = BareName(sceneName);  // histories hold paths
    // The shop only lies over the screen whose door is lit.
    const auto leadsThere = [&](const auto& button) {
        return button->sceneName == sceneName && button->sortcuts != ScenePathList::ShortCuts::Shop;
    };
    if (std::ranges::none_of(buttons, leadsThere))
        return;
    currentScene = sceneName;
    // While the bar is hidden the scene is only remembered, and OnLoadComplete lights its door
    // later.
    if (baseWindow->IsActive())
        SetCurrent(currentScene);
}

// Prefers the remembered scene. Before there is any history the first door is lit, so the row
// needs at least one.
void FooterManager::OnLoadComplete() {
    const std::string latest = SceneTransfer::LatestScenePath();
    if (!currentScene.empty())
        SetCurrent(currentScene);
    else if (latest.empty())
        SetCurrent(buttons.front()->sceneName);
    else
        SetButtonInteractable(latest);
}

// Takes a path or a bare name. One that fits no door puts them all out.
void FooterManager::SetCurrent(std::string_view path) {
    for (const auto& button : buttons)
        button->SetCurrent(button->sceneName == BareName(path));
}

// Coming is animated, going is immediate. To see the bar slide out, use DoAnimation(false).
void FooterManager::SetActive(bool active) {
    if (active) {
        // Has to come before OnLoadComplete: it activates baseWindow, and without that
        // SetButtonInteractable would store the scene but light nothing.
        DoAnimation(true);
        OnLoadComplete();
    }
    baseWindow->SetActive(active);
}

void FooterManager::DoAnimation(bool show) {
    // The former slide is settled before the window is switched on, so that the end of an old hide
    // cannot switch it off afterwards.
    footerTween.Complete();
    if (show)
        baseWindow->SetActive(true);
    footerTween = SlideYTo(baseWindow.get(), show ? 0 : hiddenHeight, slideSeconds)
                      .With(engine::Ease::OutCirc)
                      .InRealTime();
    // The window stays active until it has slid down, or the movement would not be seen.
    if (!show)
        footerTween.OnComplete([this] { baseWindow->SetActive(false); });
}

// --- Badges

bool FooterManager::HasNewStory() const {
    return std::ranges::any_of(NewStory, [](const auto& category) { return !category.second.empty(); });
}

void FooterManager::SetBadgeEntity(const BadgeEntity& e) {
    NewStory = e.badge.new_album_categories;
    HasFellowRequest = e.badge.has_fellow_request;
    // The reply holds a number here, and 0 means that no new title waits.
    HasRecordTitle = e.badge.new_title != 0;
    HasCompleteClubWorking = e.badge.has_complete_club_working;
    HasBingoExchangable = e.badge.has_exchangeable_bingo;
    // The values above report their changes, but NewStory is a plain map and does not, hence this
    // call.
    UpdateMenuState();
}

void FooterManager::UpdateMenuState() {
    changeStateBadge->SetActive(HasChangeState());
    completeClubWorkingBadge->SetActive(HasCompleteClubWorking);
    // One badge for two reasons: it goes out only when no bingo can be exchanged and no album
    // category has new entries.
    bingoExchangableBadge->SetActive(HasBingoExchangable || HasNewStory());
}

void FooterManager::UpdateBadge(std::function<void()> callback) {
    // The handler uses this and the reply comes later, so WhenAlive ties it to the footer's life.
    // The callback runs after the badges are set, and is not handed to the error and timeout
    // handlers.
    BadgeEntity::Get(engine::WhenAlive(this,
                                       [this, callback = std::move(callback)](const BadgeEntity& reply) {
                                           SetBadgeEntity(reply);
                                           if (callback)
                                               callback();
                                       }),
                     &APICallBack::Error, &APICallBack::Timeout);
}
