#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/controls/Swipe.h"
#include "play/Client.h"

namespace engine {
class Node;
}

namespace play {

// A step that did not hold; the text says why.
class StepError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Plays a hidden client as a person would: touches, keys, waiting, looking. Points are pixels of its picture,
// from the upper left corner; nodes are named as Sight.h says. The same steps stand in script files, one on a
// line.
class Steps {
public:
    static constexpr double patience = 30;  // seconds of game time

    explicit Steps(Client& client) : client(client) {}

    // Only where the time itself matters: what takes a while has a condition to wait for.
    void Wait(double seconds);
    // Gives its time to what must not happen, or not again.
    void Linger(double seconds) { Wait(seconds); }
    // So long many controls take no second tap.
    void OutwaitDoubleTap() { Wait(1); }

    void Tap(float x, float y);
    void Tap(std::string_view path);
    void Hold(std::string_view path, double seconds);
    // Lets go while it still moves, as a flick does, or rests at the end for some seconds first.
    void Drag(float fromX, float fromY, float toX, float toY, double seconds, double rest = 0);
    void Type(std::string_view text);
    void Back();
    void Until(const std::function<bool()>& condition, double seconds = patience);
    void Until(std::string_view path, double seconds = patience);  // there and visible
    void UntilGone(std::string_view path, double seconds = patience);
    void UntilReachable(std::string_view path);  // nothing lies over its middle any more
    void UntilReads(std::string_view path, std::string_view text, double seconds = patience);  // see Expect
    // The screen has come to rest: for a moment no call, scene, tween, clip or list has been under way.
    void UntilCalm(double seconds = patience);
    // Makes the move twice a second until the condition holds.
    void Repeat(const std::function<void()>& move, const std::function<bool()>& until,
                double seconds = patience);
    void TapUntil(float x, float y, const std::function<bool()>& condition, double seconds = patience);
    void Expect(std::string_view path, std::string_view text);  // some text at or below the node
    // Until the local server has had such a call since this was last asked: "POST /sessions".
    void Server(const std::string& call, double seconds = patience);
    // Waits until a control that shows these words can be reached and stands still, and taps it.
    void Press(std::string_view words, double seconds = patience);
    void See(std::string_view words, double seconds = patience);     // until a visible text holds them
    void Scene(const std::string& name, double seconds = patience);  // until it is loaded, and has arrived
    void Later(double seconds);    // moves the clocks of device and server on, at once
    void OwnEverything();          // from the title on: see Riches.h
    std::string Controls() const;  // what can be tapped now, a line each, with paths and texts
    // From the title to the home screen, for a settled player.
    void GoHome();
    void Shot(const std::string& file);

    // From now on each tap comes twice, so many seconds apart; 0 ends it.
    double secondTap = 0;
    // How long a frame lasts, and how often the finger or mouse tells where it is: see Swipe.h.
    double frame = 1.0 / 60, report = engine::Swipe::usual;

    // One line of a script; empty lines and comments (#) do nothing.
    void Run(std::string_view line);
    // A whole file, as Script.h plays it.
    int RunFile(const std::string& file);

private:
    engine::Node& Visible(std::string_view path) const;
    void Touch(float x, float y, double seconds);

    void UntilStill(const std::function<engine::Node*()>& find, double seconds);

    Client& client;
};

}  // namespace play
