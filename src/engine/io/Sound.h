#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A sound, shared by all that play it.
class SoundClip {
public:
    static constexpr int Longest = 120;  // seconds that Decode takes: a small file can unpack to gigabytes

    // Both take an Ogg file as SoundStream reads it, and throw DataError for anything else. Decode may be
    // called from a worker thread.
    static std::shared_ptr<SoundClip> Decode(std::string_view file);
    // For long sounds: the file stays packed, and is decoded while it plays. It has no level.
    static std::shared_ptr<SoundClip> Stream(std::string file);
    // Samples for the left and the right ear in turns, 44,100 pairs a second.
    static std::shared_ptr<SoundClip> Of(std::vector<int16_t> samples);

    double Seconds() const { return seconds; }
    // The loudness around a moment, 0 to 1: what moving lips follow.
    float Level(double second) const;
    // How far so many samples of the first channel before a moment are from silence, on average; 0 to 1.
    float MeanSwing(double second, int count) const;

private:
    friend class Sound;
    SoundClip() = default;
    std::vector<int16_t> samples;
    std::shared_ptr<const std::string> packed;
    double seconds = 0;
};

struct SoundStart {
    float volume = 1;
    bool loop = false;
    double fadeIn = 0;            // seconds
    std::function<void()> onEnd;  // when it has played to its end; not when it was stopped
    std::function<void()> onCut;  // when it was stopped, and has faded out
};

// One sound that plays. Its time is the program's real time, so that a machine without a sound device hears
// nothing and misses nothing.
class Sound {
public:
    static Sound Play(std::shared_ptr<SoundClip> clip, SoundStart start = {});

    bool IsPlaying() const;  // also while paused
    void Stop(double fadeOut = 0);
    void Pause(bool paused);
    void SetVolume(float volume);
    double Position() const;           // in the clip; loops begin again at 0
    double Left() const;               // seconds until its end, which a loop never reaches
    float Level() const;               // of the clip at this moment, whatever the volume; 0 while paused
    float MeanSwing(int count) const;  // likewise
    float Loudness() const;            // its volume with the fade that is under way; 0 unless it sounds

    // While the program's time stands still, so do its sounds.
    static void PauseAll(bool paused);
    // So many seconds have been heard that the program's time leaves out.
    static void CatchUp(double seconds);

    // False when there is no device: everything then plays silently.
    static bool OpenDevice();

    struct State;

private:
    std::shared_ptr<State> state;
};

}  // namespace engine
