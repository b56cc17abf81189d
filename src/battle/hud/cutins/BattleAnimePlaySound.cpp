#include "battle/hud/cutins/BattleAnimePlaySound.h"

#include "battle/kernel/BattleUtil.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(BattleAnimePlaySound)

void BattleAnimePlaySound::OnEnable() {
    // What a dialog is made of is switched on twice before it is seen.
    if (const int64_t before = std::exchange(enabledAt, engine::Time::frame);
        IsOnEnable && before != enabledAt)
        Play();
}

void BattleAnimePlaySound::Play() {
    for (const SoundSet& sound : soundList)
        engine::After(sound.Delay, nullptr, [name = sound.SoundName] { BattleUtil::PlaySoundRx(name); });
}

void BattleAnimePlaySound::PlayDirect(const std::string& soundName) {
    BattleUtil::PlaySoundRx(soundName);
}

}  // namespace Battle
