#pragma once

#include <functional>

#include "data/api/Gacha.h"
#include "ui/tutorial/TutorialRootController.h"

// What the screens of draws share.
namespace N7::Gacha {

// The tutorial registers how it points and explains, and what its draw gives; `screen` is a root node.
struct TutorialGuide {
    using State = Tutorial::TutorialState;
    std::function<void(engine::Node&screen, engine::Node&control)> pointAt, pointAtDialogButton;
    std::function<void(engine::Node& screen, State state)> pointAtFooter;
    std::function<void(engine::Node& screen, State state, int delayMilliseconds, std::function<void()> read)>
        explain;
    std::function<GachaTransactionUpdateEntity()> result;
};
inline TutorialGuide tutorial;

// Going back from the screen that is being loaded leads to the draws, and from there home.
void LeadBackThroughGachaTop();

// Up and down without end.
void Float(engine::Node& figure);

}  // namespace N7::Gacha
