#include "data/player/UserManager.h"

#include "data/api/Account.h"

void UserManager::UpdateData(const N7::Entities::UserInfoEntity& info) {
    data.Username = info.user.nickname;
    data.UserId = info.user.id;
    data.PlayerLevel = info.user.level;
    data.Message = info.user.comment;
}

void UserManager::Restore() {
    if (std::exchange(restored, true))
        return;
    setting = UserSetting::LoadPref();
    if (!setting.Inited)
        setting.MakeDefault();
    data.Username = setting.nickName;
}

UserSetting& UserManager::Cache() {
    const auto manager = Instance();
    manager->Restore();
    return manager->setting;
}

void UserManager::SaveCache() {
    UserSetting& setting = Cache();
    setting.nickName = *IData().Username;
    setting.SavePref();
}

void UserManager::ClearCache() {
    UserSetting::ClearPref();
    Instance()->restored = false;
    Instance()->Restore();
}
