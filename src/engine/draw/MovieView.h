#pragma once

#include <memory>
#include <string>

#include "engine/io/MovieStream.h"
#include "engine/io/Sound.h"
#include "engine/scene/Component.h"

namespace engine {

// Plays a movie in the Image or RawImage of its node, with its sound, in real time:
//
//     view.SetFile("opening");
//     view.Prepare();
//     ... once GetStatus() is Ready: view.Play();
class MovieView : public Component {
public:
    enum class Status { Stopped, Preparing, Ready, Playing, Ended, Error };  // a paused one is Playing

    bool loop = false;
    MEMBERS(MovieView, Component, loop)

    // The movie content/movies/NAME, whatever ending the name has. Stops the one before.
    void SetFile(const std::string& name);
    // Reads it in the next frame and shows its first picture. One that can't be read is logged.
    void Prepare();
    void Play();  // only when it is ready
    void Pause(bool pause);
    void Stop();  // the last picture stays; it must be prepared again

    Status GetStatus() const { return status; }
    MovieInfo Info() const { return movie ? movie->Info() : MovieInfo(); }
    int FrameNumber() const { return shown; }

    void OnUpdate() override;
    void OnEnable() override { sound.Pause(isPaused); }
    void OnDisable() override { sound.Pause(true); }
    void OnDestroy() override { sound.Stop(); }

private:
    void Open();
    void Advance();
    void BeginPass();
    void Show(int frame);

    std::string file;
    Status status = Status::Stopped;
    std::shared_ptr<MovieStream> movie;
    std::shared_ptr<SoundClip> soundtrack;
    Sound sound;
    double position = 0;  // seconds
    int shown = -1;
    bool isPaused = false;
};

}  // namespace engine
