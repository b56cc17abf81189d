#pragma once

#include <vector>

#include "scenario/words/ScenarioBaseCommand.h"

namespace pemmit::Scenario::Command {

// A word that stories have beyond those of the language. A new one goes into the list at the end of its
// family's file, into docs/story-language.md and into the developers' story.
struct Word {
    using Accessor = std::shared_ptr<IScenarioInterpreterAccessor>;

    const char* name;
    std::unique_ptr<ScenarioBaseCommand> (*make)(const Accessor& accessor);
};
using Words = std::vector<Word>;

template <class T, auto... Settings>
std::unique_ptr<ScenarioBaseCommand> Make(const Word::Accessor& accessor) {
    auto command = std::make_unique<T>(Settings...);
    command->Bind(accessor);
    return command;
}

Words MessageWords();
Words SoundWords();
Words SystemWords();
Words ActorWords();
Words EntityWords();
Words CameraWords();
Words PictureWords();

Words AllWords();

}  // namespace pemmit::Scenario::Command
