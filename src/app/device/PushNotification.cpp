/*
 * Stores the registration token in the preferences when the platform delivers one, so it can still
 * be read in later runs.
 */
#include "app/device/PushNotification.h"

#include "app/device/Platform.h"
#include "engine/base/Preferences.h"

namespace {
constexpr std::string_view TokenKey = "RegistrationToken";
}

void PushNotification::Register() {
    // Replaces a handler set before.
    Platform::Current().onPushToken = &PushNotification::OnTokenReceived;
}

void PushNotification::OnTokenReceived(const std::string& token) {
    engine::Preferences::Set(TokenKey, token);
}

std::string PushNotification::GetToken() {
    return engine::Preferences::Get(TokenKey);
}
