#pragma once

#include <string>

#include "app/device/Platform.h"

namespace N7Native {

using UserInfo = Platform::Values;

// How a platform reminds the player while the game is closed. This base schedules nothing.
class LocalNotificationBase {
public:
    virtual ~LocalNotificationBase() = default;
    virtual void Initialize() {}
    virtual bool IsPermitted() { return true; }
    virtual int Register(const UserInfo&, int /*delayTime*/, int slotIndex) { return slotIndex; }
    virtual void Cancel(int /*slotIndex*/) {}
};

// Hands everything to the device (Platform.h).
class LocalNotificationAndroid : public LocalNotificationBase {
public:
    void Initialize() override;
    bool IsPermitted() override;
    int Register(const UserInfo& userInfo, int delayTime, int slotIndex) override;
    void Cancel(int slotIndex) override;
};

class LocalNotificationIgnore : public LocalNotificationBase {
public:
    bool IsPermitted() override { return false; }
};

struct LocalNotification {
    static constexpr const char *CHANNEL_ID = "CHANNEL_ID", *TICKER = "TICKER", *TITLE = "TITLE",
                                *MESSAGE = "MESSAGE", *GROUP = "GROUP", *FLAGS = "FLAGS",
                                *PRIORITY = "PRIORITY";
    static constexpr const char *PRIORITY_DEFAULT = "DEFAULT", *PRIORITY_LOW = "LOW", *PRIORITY_MIN = "MIN",
                                *PRIORITY_HIGH = "HIGH", *PRIORITY_MAX = "MAX";
    static constexpr const char* FLAG_FIRE_ANY_TIME = "FLAG_FIRE_ANY_TIME";

    static void Initialize();
    static bool IsPermitted();
    // A notification so many seconds from now. Slot -1 takes one of its own each time.
    static int Register(const UserInfo& userInfo, int delayTime, int slotIndex);
    static int Register(const std::string& title, const std::string& message, int delayTime, int slotIndex);
    static void Cancel(int slotIndex);
};

struct Application {
    static void CreateNotificationChannel(const std::string& channelID, const std::string& channelName);
    static void OpenAppSetting();
};

}  // namespace N7Native
