#pragma once

#include <deque>
#include <map>
#include <random>
#include <string>

#include "play/Sight.h"
#include "play/Steps.h"

namespace play {

// Plays as an impatient child would: taps whatever can be reached, the least tried first, drags, holds,
// presses the back key, leaves the game and comes back. Its moves follow from the number of frames.
//     RoughHand(client, steps, RoughHand::Line::Failing).Play(20'000);
class RoughHand {
public:
    // On a failing line calls are now and then refused, lost, cut off or answered with nonsense.
    enum class Line { Sound, Failing };

    RoughHand(Client& client, Steps& steps, Line line);
    ~RoughHand();

    // Throws StepError, with the last moves, at a logged error, where nothing takes a touch for minutes, and
    // when the device has lost its player.
    void Play(int64_t frames);
    std::string Summary() const;  // where it has been

private:
    void Move(const std::vector<ControlInSight>& controls);
    void TapControl(const std::vector<ControlInSight>& controls);
    void Type();
    void Drag();
    void BreakNextCall();
    void Check(const std::vector<ControlInSight>& controls);
    [[noreturn]] void Fail(const std::string& why) const;
    void Note(const std::string& move);
    int Below(int end);
    engine::Vec2 AnyPixel();

    Client& client;
    Steps& steps;
    const Line line;
    std::mt19937_64 dice;
    std::map<std::string, int> tries;   // by the control's path
    std::map<std::string, int> visits;  // moves by scene
    std::deque<std::string> lastMoves;
    std::string player;     // whose device this is
    double lastChoice = 0;  // when something could be touched
};

}  // namespace play
