#pragma once

#include "scenario/words/IScenarioInterpreterAccessor.h"

namespace pemmit::Scenario::Command {

using Tolvar::ArgsStack;
using Tolvar::Process;

// A word of stories. It reads all its fields first and begins to wait last: reading may throw, and a process
// that is stopped by then would never go on.
//
//     const float duration = args.Float(0, 1);
//     Pane().EffectCtr().FadeIn(duration, DoWaitProcess(args.Bool(1, true), process));
class ScenarioBaseCommand : public Tolvar::Command::BaseCommand {
public:
    // Each of the three is a first field "a:b"; without a colon both halves are the whole field.
    struct MessageParam {
        explicit MessageParam(const ArgsStack& args) : MessageParam(args.RawString(0, true)) {}
        explicit MessageParam(const std::string& text);
        std::string actorName, displayName;
    };
    struct EntityParam {
        explicit EntityParam(const ArgsStack& args);
        std::string resourceName, instanceName;
    };
    struct CaptionParam {
        explicit CaptionParam(const ArgsStack& args);
        std::string instanceName, caption;
    };

    void Bind(const std::shared_ptr<IScenarioInterpreterAccessor>& accessor) {
        BaseCommand::Bind(accessor);
        _intep = accessor;
    }

protected:
    // Stops the process until what is returned is called. Without `wait` neither happens.
    static Callback DoWaitProcess(bool wait, Process& process);

    std::string GetResourceName(const std::string& resourceName) const {
        return Story().GetResName(resourceName);
    }
    ScenarioInterpreter& Story() const { return _intep->interpreter(); }
    Common::ScenarioPane& Pane() const { return _intep->currentPane(); }
    Common::IAudioManager& Audio() const { return _intep->audio(); }

    // On the current pane, of that kind or one derived from it; else null. An unknown name is logged.
    template <class T = Entity::BaseEntity>
    T* Find(const std::string& alias) const {
        return dynamic_cast<T*>(Pane().FindEntity(alias));
    }
    // The one that the first field names.
    template <class T = Entity::BaseEntity>
    T* Target(const ArgsStack& args) const {
        return Find<T>(args.String(0, ""));
    }
    // Three fields that are 0 and an alpha that is 1 when they are missing.
    static engine::Color ColorAt(const ArgsStack& args, int first);
    static engine::Vec2 PointAt(const ArgsStack& args, int first);

    std::shared_ptr<IScenarioInterpreterAccessor> _intep;
};

}  // namespace pemmit::Scenario::Command
