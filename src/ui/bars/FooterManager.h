#pragma once

#include "engine/base/OrderedMap.h"
#include "screens/Neighbours.h"
#include "screens/SceneRootController.h"
#include "ui/bars/FooterButton.h"

namespace N7::Entities {
struct BadgeEntity;
}

// The row of doors at the bottom of the screens, with badges where something waits behind one. It comes with
// the header and outlives all screens as well.
class FooterManager : public N7::Scene::SceneRootController, public N7::Scene::IFooter {
public:
    engine::Ref<engine::Node> baseWindow, buttonContainer;
    engine::Ref<engine::Node> changeStateBadge, completeClubWorkingBadge, bingoExchangableBadge;
    MEMBERS(FooterManager, SceneRootController, baseWindow, buttonContainer, changeStateBadge,
            completeClubWorkingBadge, bingoExchangableBadge)

    static FooterManager* Instance();  // null until a screen has needed it

    // --- What waits behind the doors; screens change it once the player has seen it.
    engine::Value<bool> HasFellowRequest, HasRecordTitle, HasCompleteClubWorking, HasBingoExchangable;
    // New entries of the album by category. Call UpdateMenuState after changes.
    engine::OrderedMap<std::string, std::vector<int32_t>> NewStory;
    bool HasNewStory() const;
    bool HasChangeState() const { return HasFellowRequest || HasRecordTitle; }
    void SetBadgeEntity(const N7::Entities::BadgeEntity& e);
    void UpdateBadge(std::function<void()> callback = {});
    void UpdateMenuState();

    const std::vector<engine::Ref<FooterButton>>& Buttons() const { return buttons; }
    void SetActive(bool active);
    void DoAnimation(bool show);
    // Lights the door to that scene, and no other.
    void SetCurrent(std::string_view path);
    void SetupTurorial(bool isEnable);
    static void Back();                                         // as the back key
    static std::string GetImagePath(std::string_view imgPath);  // in the folder of the footer's templates
    static const FooterButton& SceneButton();                   // the original of a door
    static engine::Sprite GetActiveSpriteImage(N7::Scene::ShortCuts id);
    static engine::Sprite GetNonActiveSpriteImage(N7::Scene::ShortCuts id);

    void OnCreate() override;
    void OnStart() override;
    void OnLoaded(const std::any& data) override;

    // Screens without a door leave the last one lit.
    void SetButtonInteractable(std::string_view sceneName) override;
    float Height() const override { return baseWindow->Size().y; }
    SceneRootController& Root() override { return *this; }

private:
    void OnLoadComplete();

    std::string currentScene;  // of the last screen that had a door
    std::vector<engine::Ref<FooterButton>> buttons;
    engine::Tween footerTween;
};
