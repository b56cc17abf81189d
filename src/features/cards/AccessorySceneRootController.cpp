/*
 * Lists the player's charms and raises the level of the one whose dialog is open. Load fetches the
 * charms, fills the grid and then follows changes of the store. A tap waits for the dialog's
 * opening, which sets detail and offered; the button then starts ProcessEnhancement, which brings
 * the result to the store, the coins, the list and the dialog. The dialog can close during a wait,
 * so detail is checked again afterwards.
 */
#include "features/cards/AccessorySceneRootController.h"

#include "assets/SoundUtil.h"
#include "data/api/Ask.h"
#include "data/api/Cards.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "data/rules/RandomUtil.h"
#include "engine/draw/Canvas.h"
#include "features/cards/AccesoryEffectController.h"
#include "features/common/ModalUtil.h"
#include "screens/ScenePathList.h"
#include "ui/figures/EffectCreator.h"
#include "ui/overlays/EffectOnStage.h"
#include "ui/overlays/FullScreenTap.h"

using namespace N7;
using Data::DataStore;
using Utils::ModalUtil;

COMPONENT(AccessorySceneRootController)

namespace {

// While one lives, the open dialog leads to no other charm.
struct NoPaging {
    NoPaging() { ModalUtil::NowEnhancement(true); }
    NoPaging(const NoPaging&) = delete;
    ~NoPaging() { ModalUtil::NowEnhancement(false); }
};

std::vector<engine::Shared<Data::AccessoryData>> OwnedCharms() {
    std::vector<engine::Shared<Data::AccessoryData>> owned;
    if (const auto charms = DataStore::AccessoryData())
        for (const auto& [id, charm] : *charms)
            owned.push_back(charm);
    return owned;
}

}  // namespace

std::string AccessorySceneRootController::OwnScene() const {
    return Scene::ScenePathList::Accessory;
}

void AccessorySceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    const auto open = [this](const auto& touch) { ShowEnchanceDialog(touch.data); };
    thumbListCtr->AsTapThumbnailObservable().Subscribe(this, open);
    thumbListCtr->AsLongHoldObserver().Subscribe(this, open);
    if (CheckUpdateDate())
        Start(Load());
}

engine::Routine AccessorySceneRootController::Load() {
    {
        const Busy busy;
        co_await Renew(Data::PlayerList::Accessories);
    }
    ShowGridOrNotice();
    thumbListCtr->SetData(OwnedCharms(), Data::Element::All);
    thumbListCtr->ReturnTo(placeBefore);
    // The shop may lie over this screen.
    DataStore::Changes(Data::PlayerList::Accessories).AtEndOfFrame().Subscribe(this, [this] {
        ShowGridOrNotice();
        // SetData would put sorting and filters back to their start, so it is not used for a mere
        // change of the charms.
        thumbListCtr->Exchange(OwnedCharms());
    });
}

void AccessorySceneRootController::ShowGridOrNotice() {
    const bool hasAny = !OwnedCharms().empty();
    nothingYet->SetActive(!hasAny);
    thumbListCtr->View().scrollRect->node->SetActive(hasAny);
}

void AccessorySceneRootController::ShowEnchanceDialog(const Accessory& accessory) {
    // The former subscription ends first, so that one opening isn't handled twice. The new one
    // must stand before AccessoryOpen is called below, or the opening could be missed.
    accessoryInit.End();
    accessoryInit = ModalUtil::AsAccessoryInitObservable().Subscribe(
        this, [this](const ModalUtil::AccessoryInit& opened) {
            detail = (*opened.parts)["base"]->FetchComponent<AccessoryDetailView>();
            // Throttling drops the second of two quick taps, which would otherwise send another
            // request.
            detail->submitButton->Clicked().ThrottleFirst(1).Subscribe(
                this, [this] { Start(ProcessEnhancement(offered)); });
            // Has to come before the coin subscription, whose handler reads offered.
            Offer(opened.accessory);
            UserManager::IData().GameCoinPoint.Subscribe(
                detail, engine::WhenAlive(this, [this](int32_t) { Offer(offered); }));
        });
    ModalUtil::AccessoryOpen(accessory, false, ModalUtil::DisplayMode::List, thumbListCtr->SortedData());
}

void AccessorySceneRootController::Offer(const Accessory& accessory) {
    engine::Button& submit = *detail->submitButton;
    // Exactly the price is enough: with money 500 the button can work at 500 coins and not at 499.
    submit.interactable =
        accessory->CanEnhancement() && *UserManager::IData().GameCoinPoint >= accessory->money;
    offered = accessory;
}

// The target is taken by value: it keeps the old charm alive over the waits, while offered may
// move on and the store gets a new object.
engine::Routine AccessorySceneRootController::ProcessEnhancement(Accessory target) {
    using Enhancement = Entities::AccessoryEnhancementResultEntity;
    // Paging stays locked until the routine ends, the early co_return included.
    const NoPaging noPaging;
    const auto res = co_await AskPut<Enhancement>(Enhancement::Request{target->id, {target->level + 1}});
    const Data::AccessoryData& risen = *res.accessory;
    (*DataStore::AccessoryData())[risen.id] = res.accessory;
    auto& player = UserManager::IData();
    // The price is that of the charm before its rise, not of the one in the reply: 1000 coins less
    // money 300 leaves 700.
    player.GameCoinPoint = *player.GameCoinPoint - target->money;
    player.BraveCoinPoint = *player.BraveCoinPoint + res.brave_coin;
    if (detail)
        co_await ShowEffect();
    // Has to follow the write to the store, where the list looks up the current charm by id.
    thumbListCtr->Refresh();
    if (!detail)
        co_return;
    detail->SetData(risen, true, target.get());
    Offer(res.accessory);
}

// Until the player taps.
engine::Routine AccessorySceneRootController::ShowEffect() {
    auto& effect = *EffectCreator::Create<AccesoryEffectController>(
        "Effects/Prefabs/Edit_Home_ElementPowerUp_001", detail->node);
    effect.SDcharacterID = Utils::RandomUtil::BaseCharacterID();
    effect.characterVoiceId = Sound::SoundUtil::GetAccessoryEnhacementVoice(effect.SDcharacterID);
    detail->ShowEffect();
    // Held across the wait, so it lasts until the tap and ends with the routine.
    const UI::EffectOnStage onStage(effect.node);
    co_await UI::FullScreenTap::OnTapObservable();
}
