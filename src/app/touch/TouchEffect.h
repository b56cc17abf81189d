#pragma once

#include <functional>
#include <string>

#include "app/Singleton.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"

namespace N7 {

namespace Utils {

// Which sound a control makes, by the name of its node: for controls whose own code plays none.
struct SoundLink {
    engine::OrderedMap<std::string, std::string> nameToSoundLink;
    RECORD(SoundLink, nameToSoundLink)

    static const SoundLink& Instance();
};

}  // namespace Utils

// Sparkles under the finger, above everything else, and the sounds of controls.
class TouchEffect : public pemmit::Utils::SingletonComponent<TouchEffect> {
public:
    bool isActive = true;

    void Initialize();

    void OnCreate() override;
    void OnUpdate() override;

    // Plays a cue of the sound effects; the sound director sets it.
    static inline std::function<void(const std::string& cue)> PlaySE;

private:
    engine::Node& Show(const engine::Node& effect);
    void PutUnderFinger(engine::Node& effect);
    void Begin();
    void Move();
    void EndTrail();
    void End();

    engine::Ref<engine::Node> touchEffect, dragEffectOrigin;  // templates
    engine::Ref<engine::Node> dragEffect;
    engine::Ref<engine::Node> last;  // what was touched
    std::string seToPlay;
};

}  // namespace N7
