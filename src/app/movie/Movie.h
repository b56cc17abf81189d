#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "app/Singleton.h"

// Puts a movie on a node. What kind of player that is depends on the factory's creator:
//
//     PlayerBase& player = Factory::AddMovieComponent(*screen);
//     player.MovieName = "opening";
//     player.Play();

namespace pemmit::Movie {

enum class PlaySize { ObjectSize, FitMovie, ExpandByScreen, ShrinkByScreen };
ENUM_NAMES(PlaySize, ObjectSize, FitMovie, ExpandByScreen, ShrinkByScreen)

// What a kind of player can't do is a warning.
class PlayerBase : public engine::Component {
public:
    std::string MovieName;
    bool AutoPlay = false;  // as soon as it is ready
    bool Loop = false;
    PlaySize Size = PlaySize::ObjectSize;  // counts when it begins to play
    MEMBERS(PlayerBase, Component, MovieName, AutoPlay, Loop, Size)

    virtual bool IsReady();
    virtual void Play() { Lacks("Play"); }
    virtual void Stop() { Lacks("Stop"); }
    virtual void Pause() { Lacks("Pause"); }
    virtual void Resume() { Lacks("Resume"); }
    virtual void FitMovieSize() { Lacks("FitMovieSize"); }
    virtual void ExpandByScreen() { Lacks("ExpandByScreen"); }
    virtual void ShrinkByScreen() { Lacks("ShrinkByScreen"); }

private:
    static void Lacks(const std::string& operation);
};

struct CreatorBase {
    virtual ~CreatorBase() = default;
    virtual PlayerBase& AddMovieComponent(engine::Node& target) = 0;
};

// Plays over the whole screen, until the end or a touch.
class Player : public PlayerBase {
public:
    MEMBERS(Player, PlayerBase)
    void Play() override;
};

struct Creator : CreatorBase {
    PlayerBase& AddMovieComponent(engine::Node& target) override { return target.Add<Player>(); }
};

class Factory : public Utils::Singleton<Factory> {
public:
    // For the rest of the run.
    static void ChangeCreator(std::shared_ptr<CreatorBase> cr) { Instance().creator = std::move(cr); }
    static PlayerBase& AddMovieComponent(engine::Node& target) {
        return Instance().creator->AddMovieComponent(target);
    }

private:
    std::shared_ptr<CreatorBase> creator = std::make_shared<Creator>();
};

}  // namespace pemmit::Movie
