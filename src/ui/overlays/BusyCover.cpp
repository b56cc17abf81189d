/*
 * Looks once a frame, in LateUpdate, whether Neighbours is busy, and shows or hides a half-dark
 * cover on a canvas of its own. The cover is built at the first Hold and afterwards just switched
 * on and off. Apart from that, a static initializer gives ScreenServices two functions: liftCovers
 * takes away the loading cover and the input block, and liftLocks does the same and also ends busy
 * states, the full screen tap and the locks of the back key.
 */
#include "app/Config.h"
#include "data/api/Busy.h"
#include "data/api/ScreenServices.h"
#include "engine/draw/Canvas.h"
#include "screens/BackKeyLock.h"
#include "screens/BackKeyManager.h"
#include "ui/dialogs/ModalController.h"
#include "ui/overlays/BlockInputManager.h"
#include "ui/overlays/FullScreenTap.h"
#include "ui/overlays/LoadingManager.h"
#include "ui/overlays/UILoading.h"

using N7::Scene::Neighbours;

namespace {

constexpr int aboveDialogs = 30000;

// What the player meets while the game is Busy.
class BusyCover : public pemmit::Utils::SingletonComponent<BusyCover> {
public:
    MEMBERS(BusyCover, Component)

    void OnCreate() override {
        node->name = "Busy";
        auto& canvas = node->Add<engine::Canvas>();
        canvas.mode = engine::CanvasMode::Overlay;
        canvas.sortingLayer = engine::SortingLayer::UIFront;
        canvas.order = aboveDialogs;
        canvas.scaling = engine::CanvasScaling::Expand;
        canvas.reference = N7::Config::SystemConfig::Resolution;
        canvas.Fit();
    }

    void Hold() {
        if (!cover)
            cover = &N7::Utils::UILoading::CoverScreen(*node);
        const auto& loading = Neighbours::Instance().loading;
        // Asked anew each busy frame: if the LoadingManager shows its cover meanwhile, this one
        // gives way, and it returns when the other is hidden while the game is still busy.
        cover->node->SetActive(!loading || !loading->IsShown());  // one sign is enough
    }
    void Lift() {
        if (cover)
            cover->node->SetActive(false);
    }

private:
    engine::Ref<N7::Utils::UILoading> cover;
};
COMPONENT(BusyCover)

// Once in a frame, so that the cover stays down from one call of a chain to the next.
const engine::EachWorld follow(engine::Stage::LateUpdate, [] {
    if (Neighbours::Instance().IsBusy())
        BusyCover::Instance()->Hold();
    else if (BusyCover::Initialized())
        BusyCover::Instance()->Lift();
});

[[maybe_unused]] const bool registered = [] {
    auto& services = N7::Utils::ScreenServices::Current();
    services.liftCovers = [] {
        if (const auto& loading = Neighbours::Instance().loading)
            loading->Hide();
        // Instance would load the layer only for Hide to destroy it.
        if (BlockInputManager::Exists())
            BlockInputManager::Instance().Hide();
    };
    services.liftLocks = [&services] {
        Busy::LiftAll();
        services.liftCovers();
        N7::UI::FullScreenTap::OFF();
        N7::Utils::BackKeyLock::LiftAll();
        N7::Utils::BackKeyManager::Instance()->BlockBackKey = false;
        if (ModalController::Initialized())
            ModalController::Instance()->IsCompleteBlockBackKeyNoChange = false;
    };
    return true;
}();

}  // namespace
