#pragma once

#include <string>

// The registration token under which the game's servers can reach this device.
struct PushNotification {
    static void Register();
    static void OnTokenReceived(const std::string& token);  // from any thread
    static std::string GetToken();                          // empty until one has come
    static void ClearRemoteNotifications() {}               // the device clears what was opened by itself
};
