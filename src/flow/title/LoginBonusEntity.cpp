#include "flow/title/LoginBonusEntity.h"

#include "data/api/APICallBack.h"
#include "engine/scene/World.h"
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

std::string LoginBonusEntity::ToString() const {
    std::string text = "[LoginBonusEntity] ";
    for (const Data::LoginBonusData& bonus : login_bonuses)
        text += bonus.ToString() + " \n";
    return text;
}

LoginBonusEntity::Status LoginBonusEntity::status() {
    return checkIn->status;
}

bool LoginBonusEntity::RequireCheck() {
    return (DateTime::Now() - checkIn->lastestTime).TotalMinutes() > 1;
}

void LoginBonusEntity::Progress(const std::function<void()>& OnEmptyCallback,
                                const std::function<void()>& OnFailed) {
    *checkIn = {Status::Loading, DateTime::Now()};
    const auto fail = [OnFailed] {
        checkIn->status = Status::Idle;
        if (OnFailed)
            OnFailed();
    };
    Post(
        {},
        [OnEmptyCallback](LoginBonusEntity& reply) {
            checkIn->status = Status::Loaded;
            if (!reply.login_bonuses.empty())
                Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::LoginBonus, {}, std::move(reply),
                                                      false);
            else if (OnEmptyCallback)
                OnEmptyCallback();
        },
        [fail](const APIClient::ErrorInfo& error) {
            Utils::APICallBack::Error(error);
            fail();
        },
        [fail](const APIClient::Retry& retry) {
            Utils::APICallBack::Timeout(retry);
            fail();
        });
}

}  // namespace N7::Entities
