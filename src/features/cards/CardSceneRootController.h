#pragma once

#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::Card {

// The menu behind the door to the cards. It fetches them anew, so that all screens it leads to agree with the
// server.
class CardSceneRootController : public GlobalNavSceneRootController, public Scene::ICacheable {
public:
    engine::Ref<engine::Node> buttonBase;  // holds the buttons; the tutorial counts on their order
    engine::Ref<engine::Node> storyAlbumBadge;
    MEMBERS(CardSceneRootController, GlobalNavSceneRootController, buttonBase, storyAlbumBadge)
    ACTIONS(ChangeToDeck)

    void ChangeToDeck();

    std::string OwnScene() const override;
    // `data` may name the page to open with.
    void OnLoaded(const std::any& data) override;
    void StartTutorial(const Tutorial::TutorialSendData& data) override;
    Scene::CacheObject Cache() override;
    std::any Place() override { return GetPageStacksAndHistory(); }
    void OnRestore(const Scene::CacheObject& own) override { cache = own; }

private:
    engine::Routine GoOnToDeck();

    Scene::CacheObject cache;
};

}  // namespace N7::Card
