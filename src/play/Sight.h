#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

// What a person sees on the screen, and what his finger would meet.
namespace play {

// A whole path ("/Canvas/News"), or the last names of one, among which others may stand: "ok",
// "InputNamePopup/ok". Of several that fit, the last one that takes touches counts, else the last one that a
// finger reaches, else the last one. Null when none is visible.
engine::Node* FindVisible(std::string_view path);
// The same, and when none is visible the last hidden one.
engine::Node* FindAny(std::string_view path);

engine::Vec2 MiddleOf(const engine::Node& node);  // on the screen
// What a touch at its middle meets; null when that is nothing.
engine::Node* TopmostAt(const engine::Node& node);
// Nothing lies over its middle, and touches are taken.
bool IsReachable(const engine::Node& node);   // right now
bool TakesTouches(const engine::Node& node);  // it is reachable, and no disabled control

bool Sees(std::string_view words);  // in any text on the screen

struct ControlInSight {
    engine::Node* node;
    std::vector<std::string> texts;  // without marks
};
// How wide and high a control answers around its middle, in canvas units; no more than a thumb needs.
constexpr float Thumb = 90;
engine::Vec2 TouchAreaOf(const engine::Node& control);
// Those that would answer a tap now, in the order of the tree.
std::vector<ControlInSight> ControlsInSight();
// The one that reads so, else one whose text holds the words; null when there is none.
engine::Node* ControlThatReads(std::string_view words);

// One look at the whole tree for each frame, which rules out most searches of that frame.
class Glimpse {
public:
    bool MayFind(std::string_view path);
    bool MaySee(std::string_view words);

private:
    void Look();

    int64_t frame = -1;
    std::string names, texts;  // of all that is active, each between line breaks
};

}  // namespace play
