#pragma once

#include "data/api/Gacha.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "screens/GlobalNavSceneRootController.h"
#include "ui/overlays/UILoading.h"

namespace N7::Gacha {

// Lists what a draw gave, and has its duplicates combined. Its data is a GachaResultData.
class GachaResultController : public GlobalNavSceneRootController {
public:
    engine::Ref<engine::Node> gachaResultCardThumbnailContainer;
    engine::Template slot;  // holds a thumbnail, and the badge of what is new
    engine::Ref<engine::Text> resultInfo;
    engine::Ref<Utils::UILoading> loading;
    MEMBERS(GachaResultController, GlobalNavSceneRootController,
            required(gachaResultCardThumbnailContainer, slot, resultInfo, loading))
    ACTIONS(ReturnGachaTop)

    void ReturnGachaTop();

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    void StartTutorial(const Tutorial::TutorialSendData&) override;
    void OnUnload(TRANSITION_TYPE transType) override;

private:
    void OpenGachaTop();
    void SetThumbnailData(const GachaResultData& data);
    engine::Node* AddSlot(bool isNew);
    void CreateCard(const AnimationItemData& item);
    static engine::Shared<Data::CardData> AsOwned(const engine::Shared<Data::CardData>& drawn);
    void CreateAccessory(const Data::AccessoryData& accessory, bool isNew);
    engine::Routine RefreshCards();

    int64_t gachaId = 0;
};

}  // namespace N7::Gacha
