#pragma once

#include "scenario/words/ScenarioInterpreter.h"

namespace pemmit::Scenario {

// What the words of a story may use. Panes, aliases and preloading are the interpreter's own operations.
class IScenarioInterpreterAccessor : public virtual Tolvar::IInterpreterAccessor {
public:
    ScenarioInterpreter& interpreter() override = 0;
    virtual ScenarioController& uiCtrl() = 0;
    virtual Common::IAudioManager& audio() = 0;
    virtual ABControl::AssetManager* assetManager() = 0;  // the game's own host has none
    virtual Common::ScenarioPane& currentPane() = 0;
    // Adds the functions and values of a text to the running script.
    virtual void AppendPreserve(std::string_view src) = 0;
};

}  // namespace pemmit::Scenario
