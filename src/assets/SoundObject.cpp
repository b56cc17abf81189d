/*
 * Hands the three volumes of a scene component to the Conductor when the component is created, and
 * lets a menu command put one such object into the scene.
 */
#include "assets/SoundObject.h"

#include "assets/Conductor.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using N7::Config::SoundConfig;

COMPONENT(N7::Sound::SoundObject)

void SoundConfig::SetVolume(Category category, float volume) {
    Sound::Conductor::SetCategoryVolume(category, volume);
}

namespace N7::Sound {

void SoundObject::OnCreate() {
    engine::Scenes::Keep(node);
    Mix();
}

void SoundObject::Mix() {
    SoundConfig::SetVolume(SoundConfig::Category::BGM, bgm);
    SoundConfig::SetVolume(SoundConfig::Category::SE, se);
    SoundConfig::SetVolume(SoundConfig::Category::VOICE, voice);
}

engine::Node* MenuItem::CreateSoundObject() {
    // The name set below is the one this lookup asks for; a second object would set the same
    // volumes again.
    if (engine::FindNode("/SoundObject")) {
        engine::LogWarning("SoundObject already exists.");
        return nullptr;
    }
    engine::Node& made = engine::Instantiate(engine::LoadTemplate(SOUND_TEMPLATE));
    made.name = "SoundObject";
    return &made;
}

}  // namespace N7::Sound
