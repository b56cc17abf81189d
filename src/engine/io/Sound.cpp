#include "engine/io/Sound.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fcntl.h>
#include <unistd.h>

#include <cmath>
#include <list>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/io/SoundStream.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr int rate = SoundStream::Rate, channels = 2, frameBytes = channels * sizeof(int16_t), voices = 32;

bool audible = false;

// Decoding needs an open mixer, heard or not.
void OpenMixer(const char* driver) {
    static std::mutex lock;
    std::lock_guard guard(lock);
    if (Mix_QuerySpec(nullptr, nullptr, nullptr))
        return;
    if (driver)
        SDL_setenv("SDL_AUDIODRIVER", driver, 1);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) ||
        Mix_OpenAudioDevice(rate, AUDIO_S16SYS, channels, 1024, nullptr, 0))
        return;
    Mix_AllocateChannels(voices);
}

// The system's sound libraries tell the terminal of every device that they don't find.
bool OpenQuietly() {
    const int terminal = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    OpenMixer(nullptr);
    dup2(terminal, STDERR_FILENO);
    close(nowhere);
    close(terminal);
    return Mix_QuerySpec(nullptr, nullptr, nullptr);
}

const Mix_Chunk* ChunkOf(void* chunk) {
    return static_cast<Mix_Chunk*>(chunk);
}

// A streamed sound is silence in a loop, written over just before it is mixed.
void PlayStream(int channel, std::unique_ptr<SoundStream> stream) {
    static Uint8 nothing[1024 * frameBytes];
    static Mix_Chunk silence{0, nothing, sizeof nothing, MIX_MAX_VOLUME};
    const auto fill = [](int, void* samples, int bytes, void* own) {
        static_cast<SoundStream*>(own)->Read({static_cast<int16_t*>(samples), bytes / sizeof(int16_t)});
    };
    const auto end = [](int, void* own) { delete static_cast<SoundStream*>(own); };
    if (Mix_PlayChannel(channel, &silence, -1) == channel &&
        Mix_RegisterEffect(channel, fill, end, stream.get()))
        static_cast<void>(stream.release());  // the channel's, until it is halted
}

}  // namespace

struct Sound::State {
    std::shared_ptr<SoundClip> clip;
    SoundStart start;
    double length = 0;
    double played = 0;
    double faded = 0, fadeLength = 0;  // since the last fade began
    float fadeFrom = 0, fadeTo = 1;
    int channel = -1;
    bool paused = false, stopping = false, ended = false;

    float Fade() const {
        const double part = fadeLength > 0 ? std::min(1.0, faded / fadeLength) : 1;
        return static_cast<float>(fadeFrom + (fadeTo - fadeFrom) * part);
    }
    void ApplyVolume() const {
        if (channel >= 0)
            Mix_Volume(channel, static_cast<int>(std::lround(start.volume * Fade() * MIX_MAX_VOLUME)));
    }
    void End(bool toItsEnd) {
        if (std::exchange(ended, true))
            return;
        if (channel >= 0)
            Mix_HaltChannel(channel);
        channel = -1;
        clip.reset();  // players keep what they played last
        const auto onEnd = std::exchange(start.onEnd, {});
        if (onEnd && toItsEnd)
            onEnd();
    }
};

namespace {

// All that plays in one run of the program.
class Mixer {
public:
    ~Mixer() {
        if (audible)
            Mix_HaltChannel(-1);
    }
    void Add(const std::shared_ptr<Sound::State>& sound) {
        if (!std::exchange(hung, true))
            World::Current().On(Stage::Results, [this] { Advance(); });
        playing.push_back(sound);
    }
    int FreeChannel() const {
        for (int channel = 0; channel < voices; ++channel)
            if (std::none_of(playing.begin(), playing.end(),
                             [&](auto& own) { return own->channel == channel; }))
                return channel;
        return -1;
    }
    void ApplyVolumes() const {
        for (const auto& sound : playing)
            sound->ApplyVolume();
    }

    void Pause(bool paused) const {
        for (const auto& sound : playing)
            if (sound->channel >= 0 && !sound->paused)
                paused ? Mix_Pause(sound->channel) : Mix_Resume(sound->channel);
    }

private:
    void Advance() {
        const auto all = playing;
        for (const auto& sound : all) {
            if (!sound->ended && !sound->paused) {
                sound->played += Time::realDelta;
                sound->faded += Time::realDelta;
                if (sound->fadeLength > 0)
                    sound->ApplyVolume();
                const bool over = !sound->start.loop && sound->played >= sound->length;
                const bool out = sound->stopping && sound->faded >= sound->fadeLength;
                if (over || out) {
                    try {
                        sound->End(over);
                    } catch (const std::exception& error) {
                        LogError(std::string("end of a sound: ") + error.what());
                    }
                }
            }
        }
        playing.remove_if([](const auto& sound) { return sound->ended; });
    }

    std::list<std::shared_ptr<Sound::State>> playing;
    bool hung = false;
};

Global<Mixer> mixer;

}  // namespace

std::shared_ptr<SoundClip> SoundClip::Decode(std::string_view bytes) {
    OpenMixer("dummy");
    std::shared_ptr<SoundClip> clip(new SoundClip());
    clip->chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
    if (!clip->chunk)
        throw DataError(std::string("the sound cannot be decoded: ") + Mix_GetError());
    clip->seconds = static_cast<double>(ChunkOf(clip->chunk)->alen) / frameBytes / rate;
    return clip;
}

std::shared_ptr<SoundClip> SoundClip::Stream(std::string bytes) {
    const auto packed = std::make_shared<const std::string>(std::move(bytes));
    const auto stream = SoundStream::Open(packed, false);
    if (!stream)
        return Decode(*packed);
    std::shared_ptr<SoundClip> clip(new SoundClip());
    clip->packed = packed;
    clip->seconds = stream->Seconds();
    return clip;
}

SoundClip::~SoundClip() {
    if (chunk)
        Mix_FreeChunk(static_cast<Mix_Chunk*>(chunk));
}

float SoundClip::Level(double second) const {
    if (!chunk)
        return 0;
    const auto* samples = reinterpret_cast<const int16_t*>(ChunkOf(chunk)->abuf);
    const auto count = static_cast<int64_t>(ChunkOf(chunk)->alen / sizeof(int16_t));
    const auto middle = static_cast<int64_t>(second * rate) * channels;
    const int64_t from = std::max<int64_t>(0, middle - rate / 50), to = std::min(count, middle + rate / 50);
    double sum = 0;
    for (int64_t i = from; i < to; ++i)
        sum += static_cast<double>(samples[i]) * samples[i];
    return to > from ? static_cast<float>(std::sqrt(sum / static_cast<double>(to - from)) / 32768) : 0;
}

float SoundClip::MeanSwing(double second, int count) const {
    if (!chunk)
        return 0;
    const auto* samples = reinterpret_cast<const int16_t*>(ChunkOf(chunk)->abuf);
    const auto length = static_cast<int64_t>(ChunkOf(chunk)->alen / sizeof(int16_t)) / channels;
    const auto now = static_cast<int64_t>(second * rate);
    double sum = 0;
    for (int64_t i = std::max<int64_t>(0, now - count); i < std::min(now, length); ++i)
        sum += std::abs(samples[i * channels]);
    return static_cast<float>(sum / count / 32768);
}

Sound Sound::Play(std::shared_ptr<SoundClip> clip, SoundStart start) {
    Sound sound;
    sound.state = std::make_shared<State>();
    State& state = *sound.state;
    state.length = clip->Seconds();
    state.clip = std::move(clip);
    state.start = std::move(start);
    state.fadeLength = state.start.fadeIn;
    state.fadeFrom = state.fadeLength > 0 ? 0.0f : 1.0f;
    if (audible) {
        state.channel = mixer->FreeChannel();
        state.ApplyVolume();
        if (state.channel >= 0 && state.clip->packed)
            PlayStream(state.channel, SoundStream::Open(state.clip->packed, state.start.loop));
        else if (state.channel >= 0)
            Mix_PlayChannel(state.channel, static_cast<Mix_Chunk*>(state.clip->chunk),
                            state.start.loop ? -1 : 0);
    }
    mixer->Add(sound.state);
    return sound;
}

bool Sound::IsPlaying() const {
    return state && !state->ended;
}

void Sound::Stop(double fadeOut) {
    if (!IsPlaying())
        return;
    if (fadeOut <= 0 || state->paused)
        return state->End(false);
    state->fadeFrom = state->Fade();
    state->fadeTo = 0;
    state->faded = 0;
    state->fadeLength = fadeOut;
    state->stopping = true;
}

void Sound::Pause(bool paused) {
    if (!IsPlaying() || state->paused == paused)
        return;
    state->paused = paused;
    if (state->channel >= 0)
        paused ? Mix_Pause(state->channel) : Mix_Resume(state->channel);
}

void Sound::PauseAll(bool paused) {
    mixer->Pause(paused);
}

void Sound::SetVolume(float volume) {
    if (!IsPlaying())
        return;
    state->start.volume = volume;
    state->ApplyVolume();
}

double Sound::Position() const {
    if (!state)
        return 0;
    const double length = state->length;
    return state->start.loop && length > 0 ? std::fmod(state->played, length)
                                           : std::min(state->played, length);
}

float Sound::Level() const {
    return IsPlaying() && !state->paused ? state->clip->Level(Position()) : 0;
}

float Sound::MeanSwing(int count) const {
    return IsPlaying() && !state->paused ? state->clip->MeanSwing(Position(), count) : 0;
}

float Sound::Loudness() const {
    return IsPlaying() && !state->paused ? state->start.volume * state->Fade() : 0;
}

bool Sound::OpenDevice() {
    if (!OpenQuietly()) {
        LogWarning("there is no sound device: the game is silent");
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        OpenMixer("dummy");
    }
    const char* driver = SDL_GetCurrentAudioDriver();
    audible = driver && std::string_view(driver) != "dummy";
    return audible;
}

}  // namespace engine
