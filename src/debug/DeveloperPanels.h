/*
 * Declares components that keep references to controls and some start values, which MEMBERS lists
 * by field name. LoginMenu alone has a method, and that one removes its node; the others are plain
 * holders. A field that is renamed or removed here must be changed in its MEMBERS list as well.
 */
#pragma once

#include <string>
#include <vector>

#include "data/api/BaseEntity.h"
#include "data/player/UserGameData.h"
#include "engine/controls/Button.h"
#include "engine/controls/Dropdown.h"
#include "engine/controls/InputField.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/lists/ToggleTab.h"

// Developers' panels that a layout may carry. They hold its settings and do nothing with them.

namespace N7::Devtools {

// Takes itself out of scenes that players see. On no screen yet.
class LoginMenu : public engine::Component {
public:
    // A constant of the class, not a field, so it has no place in MEMBERS.
    static constexpr const char* defaultUuid =
        "developer0000000000000000000000000000000000000000000000000000001";

    engine::Ref<engine::Dropdown> serverList, sceneList;
    engine::Ref<engine::InputField> uuidField, firstSceneField;
    engine::Ref<engine::Button> loginButton, signupButton, openDevBtn, devSceneBtn, testBtn,
        popupFlagClearBtn;
    engine::Ref<engine::Toggle> logBtn, gcBtn;
    engine::Ref<engine::Text> console, userIdField;
    engine::Ref<engine::Node> debugTool, UUIDScrollRect, buttonTemplate;
    bool autoLoginAtStat = false;
    // The names stand in another order than the fields above. userGameData is left out, so it
    // isn't among the listed settings.
    MEMBERS(LoginMenu, Component, serverList, uuidField, firstSceneField, loginButton, signupButton,
            sceneList, console, debugTool, openDevBtn, devSceneBtn, testBtn, logBtn, gcBtn, autoLoginAtStat,
            userIdField, UUIDScrollRect, buttonTemplate, popupFlagClearBtn)

    engine::Shared<LocalData::UserGameData> userGameData;

    // Destroys the whole node, with the other components on it, not just this one.
    void OnCreate() override;
};

// On no screen yet.
class APIDevtool : public engine::Component {
public:
    engine::Ref<engine::Button> sendButton, loginButton;
    engine::Ref<engine::Dropdown> apiList;
    engine::Ref<engine::InputField> console, customInput;
    engine::Ref<ToggleTab> tabbers;
    engine::Ref<ModalComponent> basePopup;
    int32_t selectIndex = 0;
    std::string userId, postPutData;
    // GET holds unless the layout sets another type.
    Entities::APIType type = Entities::APIType::GET;
    // Here all fields are listed, the plain values as well as the references.
    MEMBERS(APIDevtool, Component, sendButton, loginButton, apiList, console, selectIndex, userId, tabbers,
            customInput, basePopup, type, postPutData)
};

}  // namespace N7::Devtools

// On no screen yet.
class OutGameDebug : public engine::Component {
public:
    engine::Ref<engine::Node> buttonParent;
    engine::Ref<engine::Button> buttonTemplate;
    engine::Ref<engine::Text> fps;
    // Both counters start at zero, but being in MEMBERS they count as settings too.
    float nextTime = 0;
    int32_t frameCount = 0;
    MEMBERS(OutGameDebug, Component, buttonParent, buttonTemplate, fps, nextTime, frameCount)
};

// On no screen yet.
class SoundDebug : public engine::Component {
public:
    engine::Ref<engine::Node> atom, src;  // the root of the sound, and one source of it
    bool IsShowUI = false;
    engine::Vec2 scrollPosition;
    std::string soundName;
    int32_t graphicQuality = 0;
    // Six names, so an index into them runs from 0, "Fastest", to 5, "Fantastic".
    std::vector<std::string> graphicQualityName{"Fastest", "Fast",      "Simple",
                                                "Good",    "Beautiful", "Fantastic"};
    // Only a default: path is in MEMBERS like the fields above.
    std::string path = "/idbfs/verdane/v_list/game_r_v.json";
    MEMBERS(SoundDebug, Component, atom, IsShowUI, scrollPosition, soundName, src, graphicQuality,
            graphicQualityName, path)
};
