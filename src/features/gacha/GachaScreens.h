#pragma once

#include <functional>

#include "data/api/Gacha.h"
#include "ui/tutorial/TutorialRootController.h"

// What the screens of draws share.
namespace N7::Gacha {

// Going back from the screen that is being loaded leads to the draws, and from there home.
void LeadBackThroughGachaTop();

// Up and down without end.
void Float(engine::Node& figure);

}  // namespace N7::Gacha
