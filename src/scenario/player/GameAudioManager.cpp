/*
 * Passes a story's sound requests on to the Conductor, with times turned from seconds into
 * milliseconds. Voices are also entered here under a running number, and the entry is removed at
 * the moment its end is told. Whichever comes first, the Conductor's report or a stop, takes the
 * entry, and the other finds nothing.
 */
#include "scenario/player/GameAudioManager.h"

#include <cmath>

#include "assets/Conductor.h"
#include "scenario/files/Names.h"

using N7::Sound::Conductor;
using pemmit::Scenario::Call;
using pemmit::Scenario::Common::WithoutLineEnd;

namespace N7::Scenario {
namespace {

constexpr float longestFade = 3600;

// 0.25 gives 250; zero and negative times give 0. The cap of 3600 seconds keeps the product well
// within an int.
int Milliseconds(float seconds) {
    return seconds > 0 ? static_cast<int>(std::lround(std::min(seconds, longestFade) * 1000)) : 0;
}

}  // namespace

void AudioManager::OnCreate() {
    Conductor::Initialize();
}

void AudioManager::InitializeExt() {
    Sound::MenuItem::CreateSoundObject();
}

void AudioManager::Cleanup() {
    Conductor::StopBGM(0);
    StopAllSE();
    StopAllVoice();
}

// --- Music and effects

void AudioManager::PlayBGM(const std::string& name, float) {
    Conductor::PlayBGM(WithoutLineEnd(name), 0);
}

void AudioManager::StopBGM(float duration) {
    Conductor::StopBGM(Milliseconds(duration));
}

void AudioManager::PauseBGM(float duration) {
    Conductor::PauseBGM(Milliseconds(duration));
}

void AudioManager::ResumeBGM(float duration) {
    Conductor::ResumeBGM(Milliseconds(duration));
}

void AudioManager::PlaySE(const std::string& name, float, float duration, bool loop, Ended endCallback) {
    Conductor::PlaySE(WithoutLineEnd(name), loop, std::move(endCallback), Milliseconds(duration));
}

void AudioManager::StopSE(const std::string& name, float duration) {
    Conductor::StopSE(WithoutLineEnd(name), Milliseconds(duration));
}

void AudioManager::StopAllSE() {
    Conductor::StopAllSE();
}

// --- Voices. The director never tells of one that was stopped, so that is done here.

void AudioManager::PlayVoice(const std::string& name, float, float, bool, Ended endCallback) {
    const int number = ++lastVoice;
    // Entered before the Conductor is called, so that a report made during that call already finds
    // it. The number tells apart two voices of the same name.
    voices[number] = {name, std::move(endCallback)};
    Conductor::PlayVOICE(name,
                         engine::WhenAlive(this, [this, number](const std::string&) { EndVoice(number); }));
}

void AudioManager::EndVoice(int number) {
    // Taken out before the callback runs, which may itself start or stop voices.
    const auto voice = voices.extract(number);
    if (voice && voice.mapped().ended)
        voice.mapped().ended(voice.mapped().name);
}

float AudioManager::GetCurrentVoiceVolume(const std::string& name) {
    const float level = Conductor::VoiceLevel(name);
    // A level of 5 gives 0.69, and 10 or more gives 1. Up to 1 the logarithm would be zero or
    // negative, so the result is 0.
    return level > 1 ? std::min(std::floor(100 * std::log10(level)) / 100, 1.0f) : 0;
}

// The duration is not used. The voice's own end callback runs before this one.
void AudioManager::StopVoice(const std::string& name, float, Callback endCallback) {
    UnRegistVoice(name);
    Call(endCallback);
}

void AudioManager::StopAllVoice() {
    Conductor::StopAllVOICE();
    // The map is emptied first, so voices that a callback starts are neither walked over here nor
    // forgotten.
    for (const auto& [number, voice] : std::exchange(voices, {}))
        if (voice.ended)
            voice.ended(voice.name);
}

void AudioManager::UnRegistVoice(const std::string& filename) {
    // The map is ordered by number, so of several voices with this name the oldest is found.
    const auto voice = std::ranges::find(voices, filename, [](const auto& each) { return each.second.name; });
    if (voice == voices.end())
        return;
    Conductor::StopVOICE(filename);
    EndVoice(voice->first);
}

// --- All cues are playable as they are.

void AudioManager::RegistBGM(const std::string&, Callback onRegistered) {
    Call(onRegistered);
}

void AudioManager::RegistSE(const std::string&, Callback onRegistered) {
    Call(onRegistered);
}

void AudioManager::RegistVoice(const std::string&, Callback onRegistered) {
    Call(onRegistered);
}

}  // namespace N7::Scenario
