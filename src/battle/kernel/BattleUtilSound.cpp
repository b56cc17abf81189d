/*
 * Decides whether a battle sound may be heard and hands those that may to the Conductor. Effects
 * and voices first ask the shared gate; the Rx methods and PlayLoudCry then ask a throttle, which
 * remembers when each cue last passed. Stopping sounds and playing music ask neither.
 */
#include <unordered_map>

#include "assets/Conductor.h"
#include "battle/kernel/BattleUtil.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "ui/tutorial/TutorialRootController.h"

namespace Battle {

using N7::Sound::Conductor;

namespace {

// Lets a cue through, and then not again for some frames.
class Throttle {
public:
    // A cue that passes in frame 100 is refused up to and including frame 120 and passes again in
    // 121. Refusals do not renew the mark, so a cue requested in every frame is still heard at
    // intervals.
    bool Passes(const std::string& cue) {
        const auto [last, isFirst] = lastFrame.try_emplace(cue, engine::Time::frame);
        if (!isFirst && engine::Time::frame - last->second <= quietFrames)
            return false;
        last->second = engine::Time::frame;
        return true;
    }

private:
    static constexpr int quietFrames = 20;
    std::unordered_map<std::string, int64_t> lastFrame;
};

// Effects and voices are throttled apart, so an effect does not hold back a voice with the same
// cue name.
struct Gate {
    bool open = true;
    Throttle sound, voice;
};
engine::Global<Gate> gate;

// Exists for its initialiser, which gives the tutorial its way to open the gate.
[[maybe_unused]] const bool registered = [] {
    N7::Tutorial::TutorialRootController::openBattleSound = [] { BattleUtil::SetSoundPlay(true); };
    return true;
}();

}  // namespace

bool BattleUtil::IsSoundPlay() {
    return gate->open;
}

void BattleUtil::SetSoundPlay(bool open) {
    gate->open = open;
}

void BattleUtil::PlaySound(const std::string& name, PlayEnd onCallBack) {
    PlayLoopSound(name, false, std::move(onCallBack));
}

// Behind a closed gate the callback is dropped without being called, so nothing may depend on it
// for progress.
int BattleUtil::PlayLoopSound(const std::string& name, bool loop, PlayEnd onCallBack) {
    if (!gate->open)
        return -1;
    Conductor::MakeRoomForSE();
    return Conductor::PlaySE(name, loop, std::move(onCallBack));
}

void BattleUtil::StopSound(int index) {
    // Lets callers pass back the -1 of a sound that never started.
    if (index >= 0)
        Conductor::StopSE(index);
}

void BattleUtil::PlayVoice(const std::string& name, bool clearVoice) {
    if (!gate->open && !clearVoice)
        return;
    // Comes after the gate, so that refused words do not silence those already playing.
    Conductor::StopAllVOICE();
    Conductor::PlayVOICE(name, [](const std::string&) {});  // awaited: no cry takes its place
}

void BattleUtil::PlaySoundRx(const std::string& name) {
    // The gate is asked first: a cue refused by it leaves no mark in the throttle.
    if (gate->open && gate->sound.Passes(name))
        PlaySound(name);
}

void BattleUtil::PlayVoiceRx(const std::string& name) {
    if (gate->open && gate->voice.Passes(name))
        Conductor::PlayVOICE(name);
}

void BattleUtil::PlayLoudCry(const std::string& name) {
    // Shares its throttle with PlayVoiceRx, so either can hold back the same cue in the other.
    if (!gate->open || !gate->voice.Passes(name))
        return;
    Conductor::MakeRoomForVOICE();
    Conductor::PlayVOICE(name);
}

void BattleUtil::StopAllVoice() {
    Conductor::StopAllVOICE();
}

void BattleUtil::StopAllSE() {
    Conductor::StopAllSE();
}

void BattleUtil::PlayBgm(const std::string& name, int crossFadeTime) {
    Conductor::PlayBGM(name, crossFadeTime);
}

void BattleUtil::StopBgm(int fadeOutTime) {
    Conductor::StopBGM(fadeOutTime);
}

}  // namespace Battle
