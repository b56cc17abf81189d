/*
 * Runs the login bonus check-in and remembers across screens how it stands. Progress marks it as
 * Loading and posts the request; the reply either goes straight to the bonus screen or is stored
 * by user code until ShowWaiting takes it. The status and the time of asking are shared by all
 * calls, so callers can tell whether to ask again.
 */
#include "flow/title/LoginBonusEntity.h"

#include "data/api/APICallBack.h"
#include "data/player/UserGameData.h"
#include "engine/scene/World.h"
#include "screens/FrontScreen.h"
#include "screens/GameDay.h"
#include "screens/Neighbours.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Entities {
namespace {

struct CheckIn {
    LoginBonusEntity::Status status = LoginBonusEntity::Status::Idle;
    DateTime lastestTime;
};
engine::Global<CheckIn> checkIn;

// What a player has not seen yet, by his code.
engine::Global<std::map<std::string, LoginBonusEntity>> waiting;

std::string& Player() {
    return LocalData::UserGameData::Instance().UserCode;
}

void Show(LoginBonusEntity bonus) {
    Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::LoginBonus, {}, std::move(bonus), false);
}

}  // namespace

std::string LoginBonusEntity::ToString() const {
    std::string text = "[LoginBonusEntity] ";
    for (const Data::LoginBonusData& bonus : login_bonuses)
        text += bonus.ToString() + " \n";
    return text;
}

LoginBonusEntity::Status LoginBonusEntity::status() {
    using Scene::GameDay;
    // Only Loaded lapses with the game day; a check-in that is still Loading is reported as such
    // even across the change.
    const bool isOver = GameDay::Of(checkIn->lastestTime).ticks < GameDay::Of(DateTime::Now()).ticks;
    return checkIn->status == Status::Loaded && isOver ? Status::Idle : checkIn->status;
}

bool LoginBonusEntity::RequireCheck() {
    // Counts from the moment Progress was called, also after a failure, because failing resets the
    // status but not the time.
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
        [OnEmptyCallback, asked = Scene::FrontScreen()](LoginBonusEntity& reply) {
            checkIn->status = Status::Loaded;
            const bool isEmpty = reply.login_bonuses.empty();
            // A dialog that is open could not outlive its screen.
            if (!isEmpty && asked.IsStillInFront() && !Scene::Neighbours::Instance().HasDialog())
                return Show(std::move(reply));
            // Filed under the code that the player has when the reply arrives. A newer bonus
            // replaces one that still waits for him.
            if (!isEmpty)
                (*waiting)[Player()] = std::move(reply);
            if (OnEmptyCallback)
                OnEmptyCallback();
        },
        [fail](const APIClient::ErrorInfo& error) {
            Utils::APICallBack::Error(error);
            fail();
        },
        [fail](const APIClient::Retry& retry) {
            // fail() below has set the status to Idle by the time the player chooses to retry, so
            // the retry must set Loading again.
            Utils::APICallBack::Timeout([retry] {
                checkIn->status = Status::Loading;
                retry();
            });
            fail();
        });
}

bool LoginBonusEntity::ShowWaiting() {
    // Taking the entry out of the map means that a stored bonus is shown once.
    auto bonus = waiting->extract(Player());
    if (!bonus)
        return false;
    Show(std::move(bonus.mapped()));
    return true;
}

}  // namespace N7::Entities
