#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "features/common/SwipeController.h"
#include "features/home/BadgeDisplayController.h"
#include "features/home/BannerChanger.h"
#include "features/home/BuffDialogController.h"
#include "features/home/MissionButton.h"
#include "screens/GlobalNavSceneRootController.h"
#include "ui/dialogs/ModalObject.h"
#include "ui/overlays/UILoading.h"

// The hub of the game: the player's party greets him, and banners and badges lead on. The first visit after
// the title also brings the notices, the news, a campaign's link and an interrupted battle.
class HomeSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<N7::Home::MissionButton> missionBtn;
    engine::Ref<engine::Node> uiShow;        // there while the controls are not
    engine::Ref<engine::Node> guiContainer;  // the controls
    engine::Ref<engine::Node> presentBadge, missionBadge, clubBadge;
    engine::Ref<engine::Node> tobbleBanner, mascot;  // on the days of his visits: the word, and he himself
    engine::Ref<BadgeDisplayController> exchangeBadgeDisplayController;
    engine::Ref<N7::Utils::BannerChanger> bannerChanger;
    engine::Ref<N7::Home::SwipeController> charaImage;
    engine::Ref<N7::Utils::UILoading> loading;
    engine::Ref<N7::Home::BuffDialogController> buffDialogController;
    MEMBERS(HomeSceneRootController, GlobalNavSceneRootController,
            required(missionBtn, uiShow, guiContainer, presentBadge, missionBadge, clubBadge, tobbleBanner,
                     mascot, exchangeBadgeDisplayController, bannerChanger, charaImage, loading,
                     buffDialogController))
    ACTIONS(PresentBox, Mission, News, ExchangeBooth, Shop, SwitchUI, Battle, OpenBuff, InitEnhancementItem)

    // For the screens that lie over home and change what waits: they get this as their data. The buffs
    // are read again too, since a present may have been one.
    void ProcessBadge(std::function<void()> onComplete = {});
    void UpdateBadge(const N7::Entities::BadgeEntity& res);
    void SwitchUI(bool active);
    void SetTapActive(bool active);  // of header and footer too

    void PresentBox();
    void Mission();
    void News();
    void ExchangeBooth();
    void Shop();
    void Battle();               // to a trial scene that the game is not shipped with
    void OpenBuff();             // only sounds: the buffs' own button opens their list
    void InitEnhancementItem();  // loads them unless they are in the cache

    void OnCreate() override;
    void OnStart() override;
    void OnLoaded(const std::any& data) override;
    void StartTutorial(const N7::Tutorial::TutorialSendData& data) override;
    void OnUnload(TRANSITION_TYPE kind) override;
    void OnDestroy() override;
    void ApiErrorCallback(const ErrorInfo& error) override;
    void ApiTimeoutCallback(const std::function<void()>& retry) override;

private:
    bool IsAtHome() const;
    void CheckLoginBonus();
    engine::Routine SetupWithoutCheckIn();
    void Setup();
    void OpenOver(const std::string& scene);
    void CloseNews();

    engine::Routine LoadEntity(bool isFirst);
    engine::Routine LoadHeader();
    engine::Routine LoadBadge();
    engine::Routine LoadInventory();
    engine::Routine LoadBannersAndBuffs();
    engine::Routine LoadBuffs();
    void OnInventoryLoaded();
    void ShowBanners(const N7::Entities::BannerEntity& banners);
    engine::Routine CatchUp();
    engine::Routine LoadWhatIsMissing();
    engine::Routine AskForPaidBattle();
    void AskAgainForPaidBattle();
    void CheckPaidBattle(std::function<void(const ErrorInfo&)> failed,
                         std::function<void(const std::function<void()>&)> late);
    engine::Routine WatchDay();
    engine::Routine Welcome();
    engine::Routine ShowNews();

    bool isSetUp = false, hasParty = false, hasBanners = false;
    bool isBattleUnknown = false;  // the last check for a paid one has failed
    Modal newsModal;
    bool isPlayFirstVoice = false;
    bool isLinkPending = false;  // it is looked at when the news close
};

namespace N7::Room {

// The door to the room leads home as well. On no screen yet.
class RoomSceneRootController : public GlobalNavSceneRootController {
public:
    MEMBERS(RoomSceneRootController, GlobalNavSceneRootController)
};

}  // namespace N7::Room
