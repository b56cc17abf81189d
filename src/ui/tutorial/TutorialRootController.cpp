#include "ui/tutorial/TutorialRootController.h"

#include "app/device/AdSdkManager.h"
#include "data/api/ScreenServices.h"
#include "screens/BackKeyManager.h"

namespace N7::Tutorial {
namespace {

[[maybe_unused]] const bool servesCalls = [] {
    Utils::ScreenServices::Current().isTutee = &TutorialRootController::Tutee;
    return true;
}();

}  // namespace

void TutorialRootController::ProcessGetState(Entity::Success onComplete, Entity::Failed errorCallback,
                                             Entity::Timeout timeoutCallback) {
    Entity::Get(
        [this, onComplete = std::move(onComplete)](Entity& reply) {
            Setup(reply.tutee);
            currentState = startState = static_cast<TutorialState>(reply.progress);
            onComplete(reply);
        },
        std::move(errorCallback), std::move(timeoutCallback));
}

void TutorialRootController::ProcessUpdateState(TutorialState state, Entity::Success onComplete,
                                                Entity::Failed errorCallback,
                                                Entity::Timeout timeoutCallback) {
    if (!tutee)
        return;
    currentState = state;
    Entity::Put(
        Entity::Request{static_cast<int32_t>(state)},
        [this, onComplete = std::move(onComplete)](Entity& reply) {
            Setup(reply.tutee);
            AdSdkManager::SendTutorialProgress(currentState);
            if (onComplete)
                onComplete(reply);
        },
        std::move(errorCallback), std::move(timeoutCallback));
}

void TutorialRootController::Setup(bool isTutee) {
    tutee = isTutee;
    Utils::BackKeyManager::Instance()->BlockBackKey = isTutee;
}

}  // namespace N7::Tutorial
