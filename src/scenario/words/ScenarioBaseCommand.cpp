/*
 * Gives the words of stories their shared ways to read arguments and to hold a process. A first
 * field with a colon is split into a pair of names, runs of number fields become a colour or a
 * point, and a word that has to wait gets a callback that sets its stopped process going again.
 */
#include "scenario/words/ScenarioBaseCommand.h"

#include <tuple>

#include "engine/base/Strings.h"

namespace pemmit::Scenario::Command {
namespace {

// "hero:left:x" gives "hero" and "left", and the third part is dropped. "hero" gives "hero" twice.
std::pair<std::string, std::string> Halves(const std::string& text) {
    const std::vector<std::string> parts = engine::SplitAt(text, ':');
    return {parts[0], parts.size() > 1 ? parts[1] : text};
}

}  // namespace

ScenarioBaseCommand::MessageParam::MessageParam(const std::string& text) {
    std::tie(actorName, displayName) = Halves(text);
}

ScenarioBaseCommand::EntityParam::EntityParam(const ArgsStack& args) {
    std::tie(resourceName, instanceName) = Halves(args.RawString(0));
}

ScenarioBaseCommand::CaptionParam::CaptionParam(const ArgsStack& args) {
    std::tie(instanceName, caption) = Halves(args.RawString(0));
}

Callback ScenarioBaseCommand::DoWaitProcess(bool wait, Process& process) {
    if (!wait)
        return nullptr;
    process.Stop();
    // The callback shares ownership, so the process stays alive for as long as something may still
    // call it.
    return [waiting = process.shared_from_this()] { waiting->Play(); };
}

engine::Color ScenarioBaseCommand::ColorAt(const ArgsStack& args, int first) {
    return {args.Float(first, 0), args.Float(first + 1, 0), args.Float(first + 2, 0),
            args.Float(first + 3, 1)};
}

engine::Vec2 ScenarioBaseCommand::PointAt(const ArgsStack& args, int first) {
    return {args.Float(first, 0), args.Float(first + 1, 0)};
}

}  // namespace pemmit::Scenario::Command
