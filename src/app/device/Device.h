#pragma once

#include <string>
#include <string_view>

namespace pemmit::App {

// How the game describes the device to its servers.
struct Device {
    static std::string PlatformName(bool appendOsVersion);  // "Android", or "Android 8.0.0"
    static std::string OSVersion();
    static std::string DeviceName();
    static std::string FullName();
    static bool IsiPhoneX();
};

}  // namespace pemmit::App

// No identifier for advertisers is ever asked for: the answer is an empty one.
struct AdvertisingId {
    // Calls the action of that name on the first node called so.
    static void GetAdvertisingId(std::string_view functionName, std::string_view objectName);
};

// Whether the screen may go dark while nobody touches it.
struct SleepSetting {
    static void Off();
    static void On();
};

// The picture for the margins outside the screen's safe area.
struct SupportSafeArea {
    static inline std::string bgName;
    static void SetBackground(bool isBattle);
};
