/*
 * Takes one spoken line from Setup through Play to its end. Play registers the voice and starts it
 * once the audio manager calls back; Ending makes the callback that settles the flags and
 * unregisters the voice. Callbacks hold a weak pointer and the take they were made for, so one
 * that comes late leaves the flags of a newer line alone.
 */
#include "scenario/stage/VoiceData.h"

#include "scenario/player/ScenarioConfig.h"

namespace pemmit::Scenario::Common {

VoiceData::VoiceData(IAudioManager* audio) : audio(audio), lipsync(ScenarioConfig::Instance()->lipsync) {}

void VoiceData::Setup(const std::string& newName, float newVolume, float newDuration, bool loops) {
    // Before the new take and name, so that the ending still matches the old line and closes it.
    Stop(0);
    ++take;
    name = newName;
    volume = newVolume;
    duration = newDuration;
    loop = loops;
    played = playing = finished = false;
    stopOtherPlay = true;
    lipsync = ScenarioConfig::Instance()->lipsync;
}

// loop is not copied and stays false, so a looping line does not loop in its replay.
VoicePtr VoiceData::Clone() const {
    const auto copy = std::make_shared<VoiceData>(audio);
    copy->name = name;
    copy->playingName = playingName;
    copy->volume = volume;
    copy->duration = duration;
    copy->stopOtherPlay = stopOtherPlay;
    return copy;
}

void VoiceData::Play() {
    // Comes before the check of the name: a line without a voice silences the others too.
    if (stopOtherPlay)
        audio->StopAllVoice();
    if (name.empty()) {
        finished = true;  // or auto mode would wait for it
        return;
    }
    ++take;
    played = playing = true;
    finished = false;
    playingName = name;
    audio->RegistVoice(name, [weak = weak_from_this(), mine = take] {
        const VoicePtr line = weak.lock();
        // The line may have been dropped, set up anew or stopped while the voice was loading.
        if (!line || line->take != mine || !line->playing)
            return;
        line->audio->PlayVoice(line->name, line->volume, line->duration, line->loop,
                               [ended = line->Ending(line->name)](const std::string&) { ended(); });
    });
}

void VoiceData::LoadAndPlay() {
    audio->RegistVoice(name, [weak = weak_from_this()] {
        if (const VoicePtr line = weak.lock())
            line->Play();
    });
}

Callback VoiceData::Ending(const std::string& voice) {
    return [weak = weak_from_this(), mine = take, audio = audio, voice] {
        const VoicePtr line = weak.lock();
        if (line && line->take == mine) {
            line->playing = false;
            line->finished = true;
            line->playingName.clear();  // or a later Stop would cut off the backlog's replay of it
        }
        // If "a" is started again while its first take fades out, the late ending of that take
        // must not unregister the voice now in use.
        const bool playsAgain = line && line->playing && line->playingName == voice;
        if (!playsAgain)
            audio->UnRegistVoice(voice);
    };
}

void VoiceData::Stop(float fade) {
    const std::string voice = std::exchange(playingName, {});
    if (voice.empty())
        return;
    // With a fade, playing stays true until the audio manager calls back; without one, the flags
    // are settled before Stop returns.
    if (fade != 0)
        audio->StopVoice(voice, fade, Ending(voice));
    else
        Ending(voice)();
}

void VoiceData::StopAllVoice() {
    audio->StopAllVoice();
}

bool VoiceData::LipSync() const {
    return lipsync && ScenarioConfig::Instance()->lipsync;
}

float VoiceData::GetCurrentVolume() const {
    return playing ? audio->GetCurrentVoiceVolume(name) : 0;
}

}  // namespace pemmit::Scenario::Common
