/*
 * Plays registered clips through a fixed set of slots: one for music, and an array each for
 * effects and voices. A sound is looked up by name in its table, put into a slot and brought to
 * its volume by a fade, which runs as a routine over the frames. A voice also keeps a list of
 * callbacks that wait for its end; as long as that list has entries, the voice counts as live. Its
 * end, natural or forced, passes through EndVoice, which empties the list.
 */
#include "scenario/player/AudioManager.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "scenario/files/DataLoader.h"

namespace pemmit::Scenario::Common {
namespace {

constexpr int measuredSamples = 512;
constexpr float sensitivity = 10;
constexpr float lastVoiceLoudnessInfluence = 0.5f;

// A slot whose voice has not told of its end yet is not free.
template <class Slots>
auto* FreeSlot(Slots& slots) {
    const auto free = std::ranges::find_if(
        slots, [](const auto& slot) { return !slot.source.IsPlaying() && !slot.endCheckCB; });
    return free == slots.end() ? nullptr : &*free;
}

}  // namespace

// Stopping first also cancels the old fade, which would otherwise go on changing the volume of the
// new sound.
void AudioManager::Slot::Play(const std::string& sound, AudioClip clip, float startVolume, bool loop) {
    Stop();
    name = sound;
    volume = startVolume;
    voiceLoudness = 0;
    source = engine::Sound::Play(std::move(clip), {.volume = volume, .loop = loop});
}

void AudioManager::Slot::SetVolume(float wanted) {
    volume = wanted;
    source.SetVolume(volume);
}

// Name and waiting callbacks stay as they are; for a voice, EndVoice deals with those.
void AudioManager::Slot::Stop() {
    engine::Stop(fade);
    source.Stop();
}

void AudioManager::StartFade(Slot& slot, float time, float to, Callback end) {
    // A cancelled fade never reaches its end callback. So music that is resumed during the fade of
    // a pause is not paused afterwards.
    Stop(slot.fade);
    slot.fade = Start(Fade(&slot, time, to, std::move(end)));
}

engine::Routine AudioManager::Fade(Slot* slot, float time, float to, Callback end) {
    const float from = slot->volume;
    const double began = engine::Time::real;
    // The test for 0 lets the body run at least once, so even a time of 0 sets the volume and
    // waits a frame before `end` is called. From 0.8 to 0 in 2 seconds, the volume after 0.5
    // seconds is 0.6.
    for (double elapsed = 0; elapsed == 0 || elapsed <= time; elapsed = engine::Time::real - began) {
        slot->SetVolume(time > 0 ? std::lerp(from, to, static_cast<float>(elapsed / time)) : to);
        co_await engine::NextFrame();
    }
    // The last step of the loop mostly falls short of the full time, so the target is set exactly
    // here.
    slot->SetVolume(to);
    Call(end);
}

void AudioManager::Cleanup() {
    StopBGM(0);
    StopAllSE();
    StopAllVoice();
    for (Clips* table : {&resourceBGM, &resourceSE, &resourceVoice})
        table->clear();
}

// --- Music

void AudioManager::PlayBGM(const std::string& name, float volume) {
    // The old music ends even if the new name turns out not to be registered.
    bgm.Stop();
    const auto clip = resourceBGM.find(name);
    if (clip == resourceBGM.end())
        return engine::LogError("Unloaded BGM Resource: " + name);
    defaultBGMVolume = volume;
    bgm.Play(name, clip->second, volume, true);
}

void AudioManager::StopBGM(float duration) {
    StartFade(bgm, duration, 0, [this] { bgm.source.Stop(); });
}

void AudioManager::PauseBGM(float duration) {
    StartFade(bgm, duration, 0, [this] { bgm.source.Pause(true); });
}

void AudioManager::ResumeBGM(float duration) {
    // Silence comes before the pause is lifted, so that the music doesn't sound at its old volume
    // before the fade begins.
    bgm.SetVolume(0);
    bgm.source.Pause(false);
    StartFade(bgm, duration, defaultBGMVolume);
}

// --- Effects

void AudioManager::PlaySE(const std::string& name, float volume, float duration, bool loop,
                          Ended endCallback) {
    const auto clip = resourceSE.find(name);
    if (clip == resourceSE.end())
        return engine::LogError("Unloaded SE Resource: " + name);
    Slot* slot = FreeSlot(seSlot);
    if (!slot)
        return engine::LogError("Not Found Empty SE Slot: " + name);
    slot->Play(name, clip->second, 0, loop);
    // This timer belongs to the clip's length and not to the slot: StopSE doesn't cancel it.
    if (endCallback)
        engine::AfterReal(clip->second->Seconds(), this, [endCallback, name] { endCallback(name); });
    StartFade(*slot, duration, volume);
}

void AudioManager::StopSE(const std::string& name, float duration) {
    for (Slot& slot : seSlot)
        if (slot.name == name && slot.source.IsPlaying())
            return StartFade(slot, duration, 0, [&slot] { slot.source.Stop(); });
}

void AudioManager::StopAllSE() {
    for (Slot& slot : seSlot)
        slot.Stop();
}

// --- Voices

void AudioManager::PlayVoice(const std::string& name, float volume, float duration, bool loop,
                             Ended endCallback) {
    const Callback ended = [endCallback, name] {
        if (endCallback)
            endCallback(name);
    };
    const auto clip = resourceVoice.find(name);
    Slot* slot = FreeSlot(voiceSlot);
    if (clip == resourceVoice.end() || !slot) {
        engine::LogError(
            (clip == resourceVoice.end() ? "Unloaded Voice Resource: " : "Not Found Empty Voice Slot: ") +
            name);
        return engine::AfterReal(0, this, ended);
    }
    // Must be looked up before the new voice enters its slot, or the search could find the new
    // one.
    const Slot* earlier = VoiceNamed(name);
    const bool isDuplicate = earlier && earlier->fade;
    slot->Play(name, clip->second, 0, loop);
    // Filled even without an endCallback, because VoiceNamed takes a slot with an empty list for
    // unused.
    slot->waiting = {ended};
    // A looping voice without a callback gets no timer and plays until it is stopped. With one, it
    // ends after a single pass.
    if (!loop || endCallback)
        slot->endCheckCB = Start(EndVoiceAfter(slot, clip->second->Seconds()));
    if (isDuplicate)
        engine::LogWarning("Duplicate PlayVoice Call: [" + name + "]");
    else
        StartFade(*slot, duration, volume);
}

engine::Routine AudioManager::EndVoiceAfter(Slot* slot, double seconds) {
    co_await engine::NextFrame();  // this one may have taken long before the voice began
    co_await engine::RealSeconds(seconds);
    EndVoice(*slot);
}

// Timer and list are cleared before anyone is told, so a callback may start a voice in this very
// slot, and no callback is told twice.
void AudioManager::EndVoice(Slot& slot) {
    slot.Stop();
    Stop(std::exchange(slot.endCheckCB, {}));
    for (const Callback& tell : std::exchange(slot.waiting, {}))
        Call(tell);
}

AudioManager::Slot* AudioManager::VoiceNamed(const std::string& name) {
    for (Slot& slot : voiceSlot)
        if (slot.name == name && !slot.waiting.empty())
            return &slot;
    return nullptr;
}

float AudioManager::GetCurrentVoiceVolume(const std::string& name) {
    Slot* slot = VoiceNamed(name);
    if (!slot || !slot->source.IsPlaying())
        return 0;
    // Half of the last result stays in the new one: a swing of 0.06 gives 0.6, and after 0.2 the
    // result is 0.4. Each call moves the remembered value, so the smoothing depends on how often
    // this is asked.
    const float smoothed = std::lerp(slot->source.MeanSwing(measuredSamples) * sensitivity,
                                     slot->voiceLoudness, lastVoiceLoudnessInfluence);
    return slot->voiceLoudness = std::clamp(smoothed, 0.0f, 1.0f);
}

void AudioManager::StopVoice(const std::string& name, float duration, Callback endCallback) {
    Slot* slot = VoiceNamed(name);
    if (!slot)
        return Call(endCallback);
    // The callback joins those already waiting, so a second stop during a fade loses none of them.
    slot->waiting.push_back(std::move(endCallback));
    if (duration > 0)
        StartFade(*slot, duration, 0, [this, slot] { EndVoice(*slot); });
    else
        EndVoice(*slot);
}

// Goes through UnRegistVoice, so the clips of these voices are dropped too and must be registered
// again before they can play.
void AudioManager::StopAllVoice() {
    for (Slot& slot : voiceSlot)
        if (!slot.waiting.empty())
            UnRegistVoice(slot.name);
}

// --- Clips

void AudioManager::Regist(Clips& table, const std::string& filename, AudioClip clip,
                          const Callback& onRegistered) {
    // An empty clip is not stored, so playing it later logs an error. A name already in the table
    // keeps its first clip.
    if (clip)
        table.try_emplace(filename, std::move(clip));
    Call(onRegistered);
}

void AudioManager::RegistBGM(const std::string& filename, Callback onRegistered) {
    Regist(resourceBGM, filename, DataLoader::LoadBGM(filename, false), onRegistered);
}

void AudioManager::RegistSE(const std::string& filename, Callback onRegistered) {
    Regist(resourceSE, filename, DataLoader::LoadSE(filename, false), onRegistered);
}

void AudioManager::RegistVoice(const std::string& filename, Callback onRegistered) {
    Regist(resourceVoice, filename, DataLoader::LoadVoice(filename, false), onRegistered);
}

void AudioManager::UnRegistVoice(const std::string& filename) {
    resourceVoice.erase(filename);
    if (Slot* slot = VoiceNamed(filename))
        EndVoice(*slot);
}

}  // namespace pemmit::Scenario::Common
