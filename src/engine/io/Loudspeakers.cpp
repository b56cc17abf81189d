#include "engine/io/Loudspeakers.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>

#include "engine/io/SoundStream.h"

namespace engine {
namespace {

constexpr int rate = SoundStream::Rate, channels = 2;
constexpr int period = 2048;            // pairs of samples at once: with half of them a busy machine crackles
constexpr float glide = 1.0f / 512;     // by which a volume changes from one pair to the next
constexpr float loudest = 32000;        // of what a sample can hold
constexpr size_t ahead = 256;           // so many samples before a loud moment the level begins to fall
constexpr float recovery = 1.0f / 200;  // by which it rises again in that time
constexpr uint64_t standstill = 500;    // milliseconds without a call of the device

float Peak(std::span<const float> samples) {
    float peak = 0;
    for (const float sample : samples)
        peak = std::max(peak, std::abs(sample));
    return peak;
}

// The system's sound libraries tell the terminal of every device that they don't find.
SDL_AudioDeviceID OpenQuietly(const SDL_AudioSpec& wanted) {
    const int terminal = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    const bool isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    const SDL_AudioDeviceID device = isReady ? SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0) : 0;
    dup2(terminal, STDERR_FILENO);
    close(nowhere);
    close(terminal);
    return device;
}

}  // namespace

Loudspeakers::Loudspeakers() : sum(ahead) {
    SDL_AudioSpec wanted{.freq = rate, .format = AUDIO_S16SYS, .channels = channels, .samples = period};
    wanted.userdata = this;
    wanted.callback = [](void* own, Uint8* bytes, int count) {
        static_cast<Loudspeakers*>(own)->Fill({reinterpret_cast<int16_t*>(bytes), count / sizeof(int16_t)});
    };
    device = OpenQuietly(wanted);
    SDL_PauseAudioDevice(device, 0);
}

std::unique_ptr<Loudspeakers> Loudspeakers::Open() {
    std::unique_ptr<Loudspeakers> opened(new Loudspeakers());
    return opened->device ? std::move(opened) : nullptr;
}

Loudspeakers::~Loudspeakers() {
    PauseAll(true);
    if (device)
        SDL_Delay(2 * 1000 * period / rate);  // until that has been heard
    // From here on it calls no more. To close it would be to wait for a sound server that may hang.
    SDL_PauseAudioDevice(device, 1);
}

void Loudspeakers::Play(std::shared_ptr<Voice> voice) {
    SDL_LockAudioDevice(device);
    voices.push_back(std::move(voice));
    SDL_UnlockAudioDevice(device);
}

// What is summed up now is given a little later: by then the level has fallen, if it must.
void Loudspeakers::Fill(std::span<int16_t> samples) {
    // Nobody else holds what has ended. What did so while the device stood still would be heard all at once.
    const uint64_t before = std::exchange(lastCall, SDL_GetTicks64());
    if (before && lastCall - before > standstill)
        for (const auto& voice : voices)
            if (voice.use_count() == 1)
                voice->isStopped = true;
    sum.resize(ahead + samples.size());
    std::erase_if(voices, [&](auto& voice) { return !AddNext(*voice, std::span(sum).subspan(ahead)); });
    for (size_t at = 0; at < samples.size(); at += ahead) {
        const size_t count = std::min(ahead, samples.size() - at);
        const float before = level, peak = Peak(std::span(sum).subspan(at, count + ahead));
        level = std::min({1.0f, level + recovery, loudest / peak});
        for (size_t i = 0; i < count; ++i) {
            const float now = std::lerp(before, level, static_cast<float>(i) / count);
            samples[at + i] = static_cast<int16_t>(std::lround(sum[at + i] * now));
        }
    }
    sum.erase(sum.begin(), sum.end() - ahead);
}

// Tells whether there will be more.
bool Loudspeakers::AddNext(Voice& voice, std::span<float> to) {
    const bool isSilenced = isPaused || voice.isPaused || voice.isStopped;
    if (isSilenced && voice.heard <= 0)
        return !voice.isStopped;
    const float wanted = isSilenced ? 0.0f : voice.volume.load();
    if (voice.heard < 0)
        voice.heard = wanted;
    // It stands where it falls silent, and may go on from there.
    if (isSilenced)
        to = to.first(std::min<size_t>(to.size(), channels * std::ceil(voice.heard / glide)));
    next.resize(to.size());
    const size_t count = voice.read(next);
    for (size_t i = 0; i < count; ++i) {
        if (i % channels == 0)
            voice.heard += std::clamp(wanted - voice.heard, -glide, glide);
        to[i] += next[i] * voice.heard;
    }
    return count == to.size();
}

}  // namespace engine
