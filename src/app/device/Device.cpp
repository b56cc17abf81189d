/*
 * Builds the texts that describe the device from what the current platform reports, and holds
 * small switches for sleep, the margin picture and the advertising answer. FullName joins the
 * platform's name, the version and the cleaned model.
 */
#include "app/device/Device.h"

#include <algorithm>

#include "app/device/Platform.h"
#include "app/text/Format.h"
#include "engine/scene/Action.h"
#include "engine/scene/World.h"

namespace pemmit::App {

std::string Device::PlatformName(bool appendOsVersion) {
    std::string name = Platform::Current().Name();
    // Other names collapse into one, so "Linux" is reported as "Other".
    if (name != "iOS" && name != "WebGL" && name != "Android")
        name = "Other";
    return appendOsVersion ? Format("{0} {1}", name, OSVersion()) : name;
}

std::string Device::OSVersion() {
    // "Android OS 8.0.0 / API-26 (...)" and "iOS 12.1"
    const std::string name = Platform::Current().Name();
    const std::string system = Platform::Current().OperatingSystem();
    // Starts with one empty word so that back() is valid for the first letter. Android's text is
    // cut at the slash: "Android OS 8.0.0 " gives "Android", "OS", "8.0.0" and an empty word, and
    // index 2 is the version. Without a slash the whole text is split.
    std::vector<std::string> words(1);
    for (const char letter : system.substr(0, name == "Android" ? system.find('/') : std::string::npos))
        if (letter == ' ')
            words.emplace_back();
        else
            words.back() += letter;
    if (name == "iOS")
        return words.back();
    return name == "Android" && words.size() > 2 ? words[2] : "0.0.0";
}

std::string Device::DeviceName() {
    std::string model = Platform::Current().Model();
    // Round brackets and double quotes are swapped for harmless-looking kin: "A (B)" becomes "A
    // [B]".
    std::replace(model.begin(), model.end(), '(', '[');
    std::replace(model.begin(), model.end(), ')', ']');
    std::replace(model.begin(), model.end(), '"', '\'');
    return model;
}

std::string Device::FullName() {
    return Format("{0} {1} {2}", PlatformName(false), OSVersion(), DeviceName());
}

bool Device::IsiPhoneX() {
    const std::string model = Platform::Current().Model();
    return model == "iPhone10,3" || model == "iPhone10,6";
}

}  // namespace pemmit::App

void AdvertisingId::GetAdvertisingId(std::string_view functionName, std::string_view objectName) {
    // The calls are gathered during the walk and run after it. With no matching node or action the
    // list stays empty.
    engine::Action answer;
    engine::VisitAll(false, [&](engine::Node& node) {
        if (node.name != objectName)
            return false;
        for (engine::Component* component : node.Components())
            if (const auto* type = engine::ComponentType::Of(*component);
                type && type->info().FindAction(functionName))
                answer.calls.push_back({component, std::string(functionName), ""});
        return true;
    });
    answer.Run();
}

void SleepSetting::Off() {
    // Off refers to sleeping, hence awake is true.
    Platform::Current().KeepAwake(true);
}

void SleepSetting::On() {
    Platform::Current().KeepAwake(false);
}

void SupportSafeArea::SetBackground(bool isBattle) {
    bgName = isBattle ? "pattern_quorin.png" : "app_bg.png";
}
