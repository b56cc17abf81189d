#pragma once

#include <string>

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
