#pragma once

#include <functional>

#include "ui/tutorial/TutorialRootController.h"

namespace N7::Tutorial {

// How a screen leads a tutee:
//
//     Tutorial::Explain(*node, TutorialState::GachaResult, 500,
//                       [this] { Tutorial::PointAt(*node, TutorialState::Deck); });
//
// `screen` is its root node. `then` runs once, when he has done what he was told, if the screen is still
// there.

// At the one control that he is to press. It may be part of a dialog, also of one that is being built.
void PointAt(engine::Node& screen, engine::Node& control, std::function<void()> then = {});
// The same, with the arrow at a part of the control.
void PointAt(engine::Node& screen, engine::Node& control, engine::Node& part);
// At the door of the footer that leads to that step.
void PointAt(engine::Node& screen, TutorialState door, std::function<void()> then = {});
// Shows the pages of that step.
void Explain(engine::Node& screen, TutorialState step, int delayMilliseconds, std::function<void()> then);

}  // namespace N7::Tutorial
