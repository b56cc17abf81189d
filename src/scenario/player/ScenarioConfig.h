#pragma once

#include <string>

#include "app/Singleton.h"
#include "engine/base/Math.h"

namespace pemmit::Scenario {

struct ScenarioConstant {
    static constexpr const char* PANE_NAME_DEFAULT = "__DEFAULT_PANE__";
    static constexpr int PANE_ORDER_OFFSET = 3;  // camera depths from one layer of panes to the next
    static constexpr int PANE_ORDER_BASE = 80;   // depth of the background camera of layer 0
    static constexpr const char* DEFAULT_EASE = "linear";
};

// The settings of the player of stories. They last from one story to the next.
class ScenarioConfig : public Utils::SingletonComponent<ScenarioConfig> {
public:
    static constexpr engine::Vec2 ScreenSize{1920, 1080};
    static constexpr const char* AssetBundleBasePath = "AssetBundle/";
    static constexpr const char* AssetBundlePrefixAndroid = "Android";
    static constexpr const char* AssetBundlePrefixIOS = "iOS";

    engine::Vec2 PositionNormalize{ScreenSize.x / 6, ScreenSize.y / 6};  // from one actor's slot to the next
    float intervalForCharacterDisplay = 0.05f;                           // seconds
    float intervalForAutoWait = 1;  // seconds from a whole line to the next one in auto mode
    bool auto_ = false;
    bool dorama = false;                                // auto mode without the message window
    engine::Color MaskBlackColor{0.6f, 0.6f, 0.6f, 1};  // of all that is outside the spotlight
    bool lipsync = true;
    std::string detaultNameFont, detaultMessageFont;  // empty: those of the layout
    float messageLineSpacing = 1;
    float CanvasScale = 1;  // of the view's canvas, measured when it is first shown
    std::string ScenarioViewTemplatePath = "pemmit/Prefab/ScenarioView";

    // For the developers' host only.
    std::string AssetBundleUrl = "http://127.0.0.1:8000/";
    std::string AssetBundleJson = "asset_bundle.json";
    bool IsSimulation = true;
};

}  // namespace pemmit::Scenario
