/*
 * Passes the game's reminders through one shared implementation to the current platform. The
 * static functions of LocalNotification fill in a slot where none was chosen, then call the
 * instance, which flattens the values for the device.
 */
#include "app/device/LocalNotification.h"

#include "app/time/DateTime.h"

namespace N7Native {
namespace {

LocalNotificationBase& Instance() {
    // The one place that picks the implementation; every static call below goes through it.
    static LocalNotificationAndroid instance;
    return instance;
}

}  // namespace

void LocalNotificationAndroid::Initialize() {
    Platform::Current().InitializeNotifications();
}

bool LocalNotificationAndroid::IsPermitted() {
    return Platform::Current().AreNotificationsPermitted();
}

int LocalNotificationAndroid::Register(const UserInfo& userInfo, int delayTime, int slotIndex) {
    // Each key is followed directly by its value, the order in which ScheduleNotification reads
    // them.
    std::vector<std::string> keysAndValues;
    for (const auto& [key, value] : userInfo) {
        keysAndValues.push_back(key);
        keysAndValues.push_back(value);
    }
    return Platform::Current().ScheduleNotification(keysAndValues, delayTime, slotIndex);
}

void LocalNotificationAndroid::Cancel(int slotIndex) {
    Platform::Current().CancelNotification(slotIndex);
}

void LocalNotification::Initialize() {
    Instance().Initialize();
}

bool LocalNotification::IsPermitted() {
    return Instance().IsPermitted();
}

int LocalNotification::Register(const UserInfo& userInfo, int delayTime, int slotIndex) {
    // Takes the low 32 bits of the due time's ticks, so the number may be negative. Callers need
    // the returned slot to cancel later.
    if (slotIndex == -1)
        slotIndex = static_cast<int32_t>(DateTime::Now().AddSeconds(delayTime).ticks);
    return Instance().Register(userInfo, delayTime, slotIndex);
}

int LocalNotification::Register(const std::string& title, const std::string& message, int delayTime,
                                int slotIndex) {
    // The other overload resolves slot -1.
    return Register({{TITLE, title}, {MESSAGE, message}}, delayTime, slotIndex);
}

void LocalNotification::Cancel(int slotIndex) {
    Instance().Cancel(slotIndex);
}

void Application::CreateNotificationChannel(const std::string& channelID, const std::string& channelName) {
    Platform::Current().CreateNotificationChannel(channelID, channelName);
}

void Application::OpenAppSetting() {
    Platform::Current().OpenNotificationSettings();
}

}  // namespace N7Native
