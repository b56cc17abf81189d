/*
 * Turns the player's milestones into named events and hands them to the current platform's Track.
 * Create makes the one manager node and starts the tracking before it sends the login. The
 * reporting methods are static and go straight to the platform, so they don't look at that node;
 * it exists for the service's callbacks, which write to the debug log.
 */
#include "app/device/AdSdkManager.h"

#include "app/Config.h"
#include "app/Deployment.h"
#include "app/text/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace N7 {

COMPONENT(AdSdkManager)

namespace {

engine::Global<engine::Ref<AdSdkManager>> instance;

void Send(const std::string& event, const Platform::Values& parameters = {}) {
    Platform::Current().Track(event, parameters);
}

}  // namespace

void AdSdkManager::Create() {
    // A filled reference skips the setup, so tracking starts once while each call still reports a
    // login.
    if (!*instance) {
        engine::Node& node = engine::Instantiate(engine::LoadTemplate("Prefabs/AdSdkManager"));
        node.name = "AdSdkManager";
        *instance = node.Get<AdSdkManager>();
        Platform::Current().StartTracking(Deployment::Current().attributionKey, Config::AppConfig::iOSAppId,
                                          (*instance)->isDebug);
    }
    SendLogin();
}

void AdSdkManager::OnCreate() {
    // The node has to outlive the scene it was made in, or the callbacks would lose their
    // receiver.
    engine::Scenes::Keep(node);
}

void AdSdkManager::OnConversionData(const std::string& data) {
    engine::LogDebug("AdSdkManager: OnConversionData");
    // The payload itself is logged only in debug mode; otherwise just the fact that it came.
    if (isDebug)
        engine::LogDebug(data);
}

void AdSdkManager::OnConversionDataFailed(const std::string& error) {
    engine::LogDebug("AdSdkManager: OnConversionDataFailed");
    if (isDebug)
        engine::LogDebug(error);
}

void AdSdkManager::OnAppOpenAttribution(const std::string&) {
    engine::LogDebug("AdSdkManager: OnAppOpenAttribution");
}

void AdSdkManager::OnAppOpenAttributionFailed(const std::string&) {
    engine::LogDebug("AdSdkManager: OnAppOpenAttributionFailed");
}

void AdSdkManager::SendLogin() {
    Send("login");
}

void AdSdkManager::SendStartup() {
    Send("start_up", {{"start_up", "start_up"}});
}

void AdSdkManager::SendTutorialProgress(Tutorial::TutorialState state) {
    // Only these exact states are reported: 421 sends "50", while 422 sends nothing.
    constexpr std::pair<int32_t, const char*> reported[] = {{300, "0"}, {421, "50"}, {1000, "100"}};
    for (const auto& [progress, percent] : reported)
        if (progress == static_cast<int32_t>(state))
            Send("tutorial", {{"progress_value", percent}});
}

void AdSdkManager::SendQuestProgress(int64_t chapter, int64_t episode) {
    Send("quest_completion", {{"cleared_quest", Format("{0}-{1}", chapter, episode)}});
}

void AdSdkManager::SendLevelAchieved(int level) {
    // Level 10 is sent, 11 is not; 0 would pass too.
    if (level % 5 == 0)
        Send("level_achieved", {{"level", std::to_string(level)}});
}

void AdSdkManager::SendStaminaConsumption() {
    Send("stamina_consumption");
}

void AdSdkManager::SendEnhancement() {
    Send("enhancement");
}

void AdSdkManager::SendEvolution() {
    Send("evolution");
}

}  // namespace N7
