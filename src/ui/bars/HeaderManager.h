#pragma once

#include "screens/Neighbours.h"
#include "screens/SceneRootController.h"
#include "ui/bars/HeaderUI.h"
#include "ui/widgets/OutOfView.h"

// The bar at the top of the screens. The first screen that needs it loads it; from then on it outlives all
// screens. At home it shows the player only, elsewhere also the name of the screen and the way back.
class HeaderManager : public N7::Scene::SceneRootController, public N7::Scene::IHeader {
public:
    using HeaderEntity = N7::Entities::HeaderEntity;

    engine::Ref<engine::Node> baseWindow;
    engine::Ref<InsidePageHeaderUI> insideHeaderUI;
    engine::Ref<engine::Node> refleshButton;  // a long press asks the server anew
    engine::Ref<engine::Node> titleContainer, paramContainer, recordTitleContainer;
    engine::Ref<engine::Camera> cam;
    engine::Ref<engine::Node> eventObject;
    engine::Ref<OutOfView> outerView;
    MEMBERS(HeaderManager, SceneRootController, baseWindow, insideHeaderUI, refleshButton, titleContainer,
            paramContainer, recordTitleContainer, cam, eventObject, outerView)

    static HeaderManager* Instance();  // null until a screen has needed it

    InsidePageHeaderUI& GetHeaderUI() const { return *insideHeaderUI; }
    OutOfView& GetOutOfView() const { return *outerView; }

    void LoadData(std::function<void(const HeaderEntity&)> onSuccess = {});
    void Reflesh() { LoadData(); }
    void SetEntitiy(const HeaderEntity& ent) { insideHeaderUI->SetupUI(ent); }
    static void ShowShop(const std::string& targetScene) { HeaderUI::LoadShop(targetScene); }
    // The same as a step of a routine: Busy, and a failure ends it.
    static engine::Routine Reload();
    void SetActive(bool active);  // the footer, too
    void DoAnimation(bool show);
    void ChangeHeaderUIImmidiatory(bool isShortHeader);
    void ChangeHeaderUI(bool isShortHeader);
    // Bars away, screen awake, no sparkles under the finger.
    void ChangeToBattle(bool flg);
    // Whoever is led through the game takes no way of his own.
    void SetupTurorial(bool isEnable);
    void EnableEventSystem(bool isActive) { eventObject->SetActive(isActive); }

    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnLoaded(const std::any& data) override;

    engine::Camera* MainCamera() override { return cam.get(); }
    void Show(bool shown) override { SetActive(shown); }
    float Height() const override { return baseWindow->Size().y; }
    SceneRootController& Root() override { return *this; }

private:
    void FollowScreen();

    bool isShortHeader = true;
    engine::Tween seq, baseHeaderAnim;
};
