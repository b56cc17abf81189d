/*
 * Asks for the login bonuses and keeps, in one record for the whole program, how far that request
 * is and when it last began. A reply with bonuses opens their scene, and an empty one hands
 * control back to the caller.
 */
#include "flow/LoginBonusEntity.h"

#include "data/api/APICallBack.h"
#include "engine/World.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Entities {
namespace {

struct CheckIn {
    LoginBonusEntity::Status status = LoginBonusEntity::Status::Idle;
    DateTime lastestTime;
};
engine::Global<CheckIn> checkIn;

}  // namespace

LoginBonusEntity::Status LoginBonusEntity::status() {
    return checkIn->status;
}

// Counted from the start of the last request, whatever came of it: a failure resets the status but
// not the time.
bool LoginBonusEntity::RequireCheck() {
    return (DateTime::Now() - checkIn->lastestTime).TotalMinutes() > 1;
}

void LoginBonusEntity::Progress(const std::function<void()>& OnEmptyCallback) {
    *checkIn = {Status::Loading, DateTime::Now()};
    Post(
        {},
        [OnEmptyCallback](LoginBonusEntity& reply) {
            checkIn->status = Status::Loaded;
            // The callback runs only when there is nothing to show; otherwise the bonus scene
            // takes over.
            if (!reply.login_bonuses.empty())
                Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::LoginBonus, {}, std::move(reply),
                                                      false);
            else if (OnEmptyCallback)
                OnEmptyCallback();
        },
        [](const APIClient::ErrorInfo& error) {
            checkIn->status = Status::Idle;
            Utils::APICallBack::Error(error);
        },
        [](const APIClient::Retry& retry) {
            checkIn->status = Status::Idle;
            Utils::APICallBack::Timeout(retry);
        });
}

}  // namespace N7::Entities
