#include "battle/hud/cutins/BattleAnimePlaySound.h"

#include "battle/kernel/BattleUtil.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(BattleAnimePlaySound)

void BattleAnimePlaySound::OnEnable() {
    if (IsOnEnable)
        Play();
}

void BattleAnimePlaySound::Play() {
    for (const SoundSet& sound : soundList)
        engine::After(sound.Delay, nullptr, [name = sound.SoundName] { BattleUtil::PlaySound(name); });
}

void BattleAnimePlaySound::PlayDirect(const std::string& soundName) {
    BattleUtil::PlaySound(soundName);
}

}  // namespace Battle
