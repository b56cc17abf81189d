#pragma once

#include "app/DateTime.h"
#include "app/ReactiveVariable.h"
#include "app/Singleton.h"
#include "data/player/UserSetting.h"

namespace N7::Entities {
struct UserInfoEntity;
}

// The player of this device: what screens show of him all the time, and his settings.
class UserManager : public pemmit::Utils::SingletonComponent<UserManager> {
public:
    struct UserData {
        ReactiveVariable<std::string> Username, UserId, Message;
        ReactiveVariable<int32_t> PlayerLevel;
        DateTime UpdateTimeStamp;  // when the player was last seen, for screens that notice a new day
    };
    static UserData& IData() { return Instance()->data; }

    void UpdateData(const N7::Entities::UserInfoEntity& info);

    // The settings, read from their file on first use. Changes last when SaveCache has written them.
    static UserSetting& Cache();
    static void RestoreCache() { Cache(); }
    static void SaveCache();
    // Back to the defaults: another player begins.
    static void ClearCache();

private:
    void Restore();

    UserData data;
    UserSetting setting;
    bool restored = false;
};
