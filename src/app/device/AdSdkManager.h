#pragma once

#include "app/device/Platform.h"
#include "engine/scene/Component.h"

namespace N7 {

namespace Tutorial {
enum class TutorialState : int32_t;
}

// Reports the player's milestones to the attribution service.
class AdSdkManager : public engine::Component {
public:
    // Makes the manager and starts the service, the first time only; reports the login each time.
    static void Create();

    static void SendLogin();
    static void SendStartup();
    static void SendTutorialProgress(Tutorial::TutorialState state);
    static void SendQuestProgress(int64_t chapter, int64_t episode);
    static void SendLevelAchieved(int level);  // every fifth level
    static void SendStaminaConsumption();
    static void SendEnhancement();
    static void SendEvolution();
    static void SendConversionData() {}  // the service collects it by itself

    // The service calls these by name on the node "AdSdkManager".
    void OnConversionData(const std::string& data);
    void OnConversionDataFailed(const std::string& error);
    void OnAppOpenAttribution(const std::string& data);
    void OnAppOpenAttributionFailed(const std::string& error);

    void OnCreate() override;

    bool isDebug = false;
    MEMBERS(AdSdkManager, Component, isDebug)
    ACTIONS(OnConversionData, OnConversionDataFailed, OnAppOpenAttribution, OnAppOpenAttributionFailed)
};

}  // namespace N7
