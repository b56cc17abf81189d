/*
 * Plays clips and keeps their time without asking the sound device. Sound::Play fills a State,
 * gives its voice to the loudspeakers if there are some, and adds it to the mixer. In the results
 * stage the mixer moves each running sound on by real time, sends on the volume of a fade and ends
 * what is over, so callbacks come just the same on a silent machine. A sound ends through
 * State::End, called by the mixer or by Stop; after that its voice and clip are gone, so methods
 * that need them check IsPlaying first.
 */
#include "engine/io/Sound.h"

#include <cmath>
#include <limits>
#include <list>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/io/Loudspeakers.h"
#include "engine/io/SoundStream.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr int rate = SoundStream::Rate, channels = 2;

Global<std::unique_ptr<Loudspeakers>> loudspeakers;  // null without a device

}  // namespace

struct Sound::State {
    std::shared_ptr<SoundClip> clip;
    SoundStart start;
    double length = 0;
    double played = 0;
    double faded = 0, fadeLength = 0;  // since the last fade began
    int64_t begun = Time::frame;       // the sound, or its last fade
    float fadeFrom = 0, fadeTo = 1;
    std::shared_ptr<Loudspeakers::Voice> voice = std::make_shared<Loudspeakers::Voice>();
    bool paused = false, stopping = false, ended = false;

    float Fade() const {
        // Fading from 1 to 0 over 2 seconds, after half a second the part is 0.25 and the result
        // 0.75. Without a length, fadeTo holds at once.
        const double part = fadeLength > 0 ? std::min(1.0, faded / fadeLength) : 1;
        return static_cast<float>(fadeFrom + (fadeTo - fadeFrom) * part);
    }
    void ApplyVolume() const { voice->volume = start.volume * Fade(); }
    void BeHeard() const {
        if (!*loudspeakers)
            return;
        if (start.loop)
            voice->heard = 0;  // it begins in the middle of a wave
        // A std::function must be copyable, so the stream sits in a shared_ptr. Each playing has a
        // stream of its own over the shared packed bytes.
        if (clip->packed)
            voice->read = [stream = std::shared_ptr(SoundStream::Open(clip->packed, start.loop))](auto to) {
                return stream->Read(to);
            };
        else
            voice->read = [clip = clip, loop = start.loop, at = size_t{0}](auto to) mutable {
                // The captured clip keeps the samples alive for the device's thread after End has
                // let go of them. A loop wraps at its last sample: 6 samples fill a request for 8
                // as 0 to 5, 0, 1. Without a loop the count falls short at the end, by which the
                // loudspeakers drop the voice.
                size_t count = 0;
                for (; count < to.size() && at < clip->samples.size(); ++count) {
                    to[count] = clip->samples[at++];
                    if (loop && at == clip->samples.size())
                        at = 0;
                }
                return count;
            };
        (*loudspeakers)->Play(voice);
    }
    void End(bool toItsEnd) {
        // Set before anything else, so that a callback which stops this same sound changes
        // nothing.
        if (std::exchange(ended, true))
            return;
        voice->isStopped = !toItsEnd;  // the loudspeakers reach that by themselves, a little later
        voice.reset();
        clip.reset();  // players keep what they played last
        // Both are taken out of the state before one is called, so whatever they hold is released
        // on return, even a handle to this sound.
        const auto onEnd = std::exchange(start.onEnd, {}), onCut = std::exchange(start.onCut, {});
        if (const auto& tell = toItsEnd ? onEnd : onCut)
            tell();
    }
};

namespace {

// All that plays in one run of the program.
class Mixer {
public:
    void Add(const std::shared_ptr<Sound::State>& sound) {
        // The first sound hooks Advance into the frame, once for all that follow.
        if (!std::exchange(hung, true))
            World::Current().On(Stage::Results, [this] { Advance(); });
        playing.push_back(sound);
    }
    void CatchUp(double seconds) { behind += seconds; }

private:
    void Advance() {
        // What CatchUp has reported is used up here, in one step, by the sounds that are running
        // now.
        const double passed = Time::realDelta + std::exchange(behind, 0);
        // A copy, because a callback may play another sound and so change the list. The new one
        // waits for the next frame; one that a callback stops is skipped by the test of ended.
        const auto all = playing;
        for (const auto& sound : all) {
            // These two frames bring time from before it began: the hiccup in which the tap came, and what
            // was loaded after the tap.
            if (!sound->ended && !sound->paused && sound->begun + 1 < Time::frame) {
                // A sound begun in frame 10 first gets here in frame 12.
                sound->played += passed;
                sound->faded += passed;
                if (sound->fadeLength > 0)
                    sound->ApplyVolume();
                const bool over = !sound->start.loop && sound->played >= sound->length;
                const bool out = sound->stopping && sound->faded >= sound->fadeLength;
                if (over || out) {
                    try {
                        // When a fade runs out just as the clip does, reaching the end wins, and
                        // onEnd is told. An exception is caught so that the other sounds still
                        // advance; this one is already marked as ended and is removed below.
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
    double behind = 0;
    bool hung = false;
};

Global<Mixer> mixer;

std::unique_ptr<SoundStream> OpenStream(std::shared_ptr<const std::string> file) {
    auto stream = SoundStream::Open(std::move(file), false);
    if (!stream)
        throw DataError("the sound can't be decoded");
    return stream;
}

}  // namespace

std::shared_ptr<SoundClip> SoundClip::Decode(std::string_view file) {
    // One step is a second, 88,200 samples, and 120 of them are the most.
    constexpr size_t step = rate * channels, most = step * Longest;
    const auto stream = OpenStream(std::make_shared<const std::string>(file));
    std::vector<int16_t> samples;
    for (size_t read = step; read == step;) {
        // Tested before each further second, so no more than 121 seconds are ever unpacked,
        // however long the file claims to be. A read that falls short of a full step ends the
        // loop.
        if (samples.size() > most)
            throw DataError("the sound is too long");
        const size_t known = samples.size();
        samples.resize(known + step);
        read = stream->Read(std::span(samples).subspan(known));
        samples.resize(known + read);
    }
    if (stream->IsDamaged())
        throw DataError("the sound is damaged");
    return Of(std::move(samples));
}

std::shared_ptr<SoundClip> SoundClip::Stream(std::string file) {
    std::shared_ptr<SoundClip> clip(new SoundClip());
    clip->packed = std::make_shared<const std::string>(std::move(file));
    // This stream is opened only to learn the length, and to throw here rather than when the sound
    // is played.
    clip->seconds = OpenStream(clip->packed)->Seconds();
    return clip;
}

std::shared_ptr<SoundClip> SoundClip::Of(std::vector<int16_t> samples) {
    std::shared_ptr<SoundClip> clip(new SoundClip());
    clip->samples = std::move(samples);
    clip->seconds = static_cast<double>(clip->samples.size()) / channels / rate;
    return clip;
}

float SoundClip::Level(double second) const {
    const auto count = std::ssize(samples);
    const auto middle = static_cast<int64_t>(second * rate) * channels;
    // The window reaches 882 samples, or 10 milliseconds, to each side: at second 1 it runs from
    // 87,318 to 89,082. The result is the root of the mean square. Outside the clip, or for a
    // packed one without samples, the window is empty and the level 0.
    const int64_t from = std::max<int64_t>(0, middle - rate / 50), to = std::min(count, middle + rate / 50);
    double sum = 0;
    for (int64_t i = from; i < to; ++i)
        sum += static_cast<double>(samples[i]) * samples[i];
    return to > from ? static_cast<float>(std::sqrt(sum / static_cast<double>(to - from)) / 32768) : 0;
}

float SoundClip::MeanSwing(double second, int count) const {
    const auto length = std::ssize(samples) / channels;
    const auto now = static_cast<int64_t>(second * rate);
    double sum = 0;
    for (int64_t i = std::max<int64_t>(0, now - count); i < std::min(now, length); ++i)
        sum += std::abs(samples[i * channels]);
    // Divided by count, not by the samples found, so missing ones count as silence: 100 pairs into
    // a clip, a count of 400 gives at most a quarter. The count must be above 0.
    return static_cast<float>(sum / count / 32768);
}

Sound Sound::Play(std::shared_ptr<SoundClip> clip, SoundStart start) {
    Sound sound;
    sound.state = std::make_shared<State>();
    State& state = *sound.state;
    // Read before the clip is moved away.
    state.length = clip->Seconds();
    state.clip = std::move(clip);
    state.start = std::move(start);
    state.fadeLength = state.start.fadeIn;
    state.fadeFrom = state.fadeLength > 0 ? 0.0f : 1.0f;
    // Must come before BeHeard: a voice that doesn't loop starts right at the volume it finds,
    // which for a fade-in has to be 0.
    state.ApplyVolume();
    state.BeHeard();
    mixer->Add(sound.state);
    return sound;
}

bool Sound::IsPlaying() const {
    return state && !state->ended;
}

void Sound::Stop(double fadeOut) {
    if (!IsPlaying())
        return;
    // A paused sound gets no time from the mixer, so its fade would not run; it ends at once.
    if (fadeOut <= 0 || state->paused)
        return state->End(false);
    // Taken before the other fields change, since Fade reads them. A sound stopped halfway through
    // its fade-in thus sinks from 0.5 and doesn't jump to full volume first.
    state->fadeFrom = state->Fade();
    state->fadeTo = 0;
    state->faded = 0;
    state->begun = Time::frame;
    state->fadeLength = fadeOut;
    state->stopping = true;
}

void Sound::Pause(bool paused) {
    if (!IsPlaying() || state->paused == paused)
        return;
    state->paused = paused;
    // The mixer heeds the state's flag and the device's thread the voice's, so both must be set.
    state->voice->isPaused = paused;
}

void Sound::PauseAll(bool paused) {
    if (*loudspeakers)
        (*loudspeakers)->PauseAll(paused);
}

void Sound::CatchUp(double seconds) {
    mixer->CatchUp(seconds);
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
    // A loop's played keeps growing: 7.5 seconds into a clip of 3 is position 1.5. Otherwise the
    // last step may overshoot the end, and is cut to it.
    return state->start.loop && length > 0 ? std::fmod(state->played, length)
                                           : std::min(state->played, length);
}

double Sound::Left() const {
    if (!IsPlaying())
        return 0;
    return state->start.loop ? std::numeric_limits<double>::infinity() : state->length - state->played;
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

// Sounds begun before this stay silent to their end, as BeHeard looks for the device only when a
// sound starts.
bool Sound::OpenDevice() {
    *loudspeakers = Loudspeakers::Open();
    if (!*loudspeakers)
        LogWarning("there is no sound device: the game is silent");
    return bool(*loudspeakers);
}

}  // namespace engine
