#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

namespace N7::Config {

struct SoundConfig {
    enum class Category { BGM, SE, VOICE };

    // How loud a kind of sound is when the player's own volume is full. While that of music is 0, no
    // sound of any kind begins: those asked for wait.
    static void SetVolume(Category category, float volume);
    // Tells of each cue that begins, "VOICE/title_call/start", that plays to its end, ".../end", that is
    // stopped, ".../cut", and that finds no place, ".../refused".
    static void SetEventCallback(std::function<void(const std::string& event)> callbackFunc);
};

}  // namespace N7::Config

namespace N7::Sound {

// The mix of the game, as content/templates/Prefabs/SoundObject.xml sets it. Outlives all screens.
class SoundObject : public engine::Component {
public:
    float bgm = 1, se = 1, voice = 1;
    MEMBERS(SoundObject, Component, bgm, se, voice)

    void OnCreate() override;
    void Mix();  // again, after a developer has changed it
};

struct MenuItem {
    static constexpr const char* SOUND_TEMPLATE = "Prefabs/SoundObject";

    // Null when there is one already.
    static engine::Node* CreateSoundObject();
};

}  // namespace N7::Sound
