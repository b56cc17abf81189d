#include "features/home/HomeSceneRootController.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/SoundUtil.h"
#include "data/api/Account.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

COMPONENT(HomeSceneRootController)

using N7::Entities::UserInfoEntity;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

void HomeSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    N7::Sound::SoundUtil::AddCommonCueSheet();
    N7::Sound::SoundUtil::AddDlSystemVoiceCueSheet();
    N7::Sound::Conductor::PlayBGM("bgm_home", 1000);
    greetingText = greeting->text;
    UserManager::IData().Username.Subscribe(this, [this](const std::string& name) { Greet(name); });
    UserInfoEntity::Get(
        UserInfoEntity::Request{N7::LocalData::UserGameData::Instance().UserCode},
        [](const UserInfoEntity& reply) {
            UserManager::Instance()->UpdateData(reply);
            UserManager::SaveCache();
        },
        engine::WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); }),
        engine::WhenAlive(this, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); }));
}

void HomeSceneRootController::Greet(const std::string& name) {
    playerName->text = name;
    greeting->node->Parent()->SetActive(!name.empty());
    greeting->text = Format(greetingText, name);
}

void HomeSceneRootController::BackToTitle() {
    SceneTransfer::LoadSceneSingle(ScenePathList::Start);
}
