/*
 * Carries out the words that work on any stage entity: moving, turning, scaling, colouring,
 * repeating motions, renaming, copying, replacing and deleting. Most commands read their fields,
 * look the entity up from the first one and do nothing if it is not found. Timing and Repeating
 * read the run of trailing fields that such words share, so each command only has to say where
 * that run begins. DoWaitProcess is called inside the check for the entity, so a wrong name does
 * not leave the script waiting for a motion that never started. EntityWords ties the story words
 * to these commands.
 */
#include <algorithm>

#include "engine/base/Log.h"
#include "scenario/words/Vocabulary.h"

// What can be done to anything on the stage.

namespace pemmit::Scenario::Command {
namespace {

using Entity::BaseEntity;

// The last three fields of a word that takes its time.
struct Timing {
    // Reads duration, ease and wait from three neighbouring fields starting at first. For move,
    // first is 3, after the target and two coordinates, so the fields are 3, 4 and 5. The script
    // waits unless told otherwise.
    Timing(const ArgsStack& args, int first, float usualDuration = 0)
        : duration(args.Float(first, usualDuration)),
          ease(args.String(first + 1, ScenarioConstant::DEFAULT_EASE)),
          wait(args.Bool(first + 2, true)) {}

    float duration;
    std::string ease;
    bool wait;
};

// The last five of one that repeats.
struct Repeating {
    // Reads five neighbouring fields: for rotate_anim, where first is 2, they are 2 to 6. Unlike
    // Timing, wait falls back to false, so a story goes on while the motion repeats.
    Repeating(const ArgsStack& args, int first)
        : duration(args.Float(first, 0)),
          rebound(args.Bool(first + 1, true)),
          loop(args.Int(first + 2, 0)),
          ease(args.String(first + 3, ScenarioConstant::DEFAULT_EASE)),
          wait(args.Bool(first + 4, false)) {}

    float duration;
    bool rebound;
    int loop;
    std::string ease;
    bool wait;
};

// --- Once

struct MoveCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 by = PointAt(args, 1);
        const Timing time(args, 3);
        // MovePosition also takes a scale; handing it the entity's current one asks for a move
        // without a change of size. The same holds for SetPosition in pos.
        if (BaseEntity* entity = Target(args))
            entity->MovePosition(by, entity->GetScale(), time.duration, time.ease,
                                 DoWaitProcess(time.wait, process));
    }
};

// Same fields as move, but the point goes to SetPosition as a destination, where move gives
// MovePosition a distance.
struct PosCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 to = PointAt(args, 1);
        const Timing time(args, 3);
        if (BaseEntity* entity = Target(args))
            entity->SetPosition(to, entity->GetScale(), time.duration, time.ease,
                                DoWaitProcess(time.wait, process));
    }
};

struct RotateCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float by = args.Float(1, 0);
        const Timing time(args, 2);
        if (BaseEntity* entity = Target(args))
            entity->SetRotate(by, time.duration, time.ease, DoWaitProcess(time.wait, process));
    }
};

// One value serves both axes, whereas scale_anim reads two, which shifts its later fields by one.
// A scale left out counts as 0, not 1.
struct ScaleCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float scale = args.Float(1, 0);
        const Timing time(args, 2);
        if (BaseEntity* entity = Target(args))
            entity->SetScale(scale, scale, time.duration, time.ease, DoWaitProcess(time.wait, process));
    }
};

struct ColorCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Color color = ColorAt(args, 1);
        // The colour takes fields 1 to 4, so the timing starts at 5. Its duration falls back to 1
        // instead of the usual 0, so a bare colour change is gradual.
        const Timing time(args, 5, 1);
        if (BaseEntity* entity = Target(args))
            entity->SetColor(color.r, color.g, color.b, color.a, time.duration, time.ease,
                             DoWaitProcess(time.wait, process));
    }
};

// Each coordinate is held within 0 to 1: a written pivot of 1.5 and -0.2 becomes 1 and 0. There
// are no timing fields and the script is not held.
struct SetPivotCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const engine::Vec2 pivot = PointAt(args, 1);
        if (BaseEntity* entity = Target(args))
            entity->SetPivot(std::clamp(pivot.x, 0.0f, 1.0f), std::clamp(pivot.y, 0.0f, 1.0f));
    }
};

// Field 2 is compared with 1 as a number: left out it counts as 1 and gives true, while 0, 2 or
// any other value gives false.
struct AnimationCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (BaseEntity* entity = Target(args))
            entity->SetAnimation(GetResourceName(args.String(1, "")), args.Int(2, 1) == 1);
    }
};

// --- Again and again

struct MoveAnimationCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 by = PointAt(args, 1);
        const Repeating time(args, 3);
        if (BaseEntity* entity = Target(args))
            entity->MovePositionAnimation(by, time.duration, time.ease, time.rebound, time.loop,
                                          DoWaitProcess(time.wait, process));
    }
};

struct RotateAnimationCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float by = args.Float(1, 0);
        const Repeating time(args, 2);
        if (BaseEntity* entity = Target(args))
            entity->SetRotateAnimation(by, time.duration, time.ease, time.rebound, time.loop,
                                       DoWaitProcess(time.wait, process));
    }
};

struct ScaleAnimationCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 scale = PointAt(args, 1);
        const Repeating time(args, 3);
        if (BaseEntity* entity = Target(args))
            entity->SetScaleAnimation(scale.x, scale.y, time.duration, time.ease, time.rebound, time.loop,
                                      DoWaitProcess(time.wait, process));
    }
};

// Needs only the target. The three stop words each end their own kind of repeating motion,
// matching move_anim, rotate_anim and scale_anim.
struct StopMoveAnimationCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (BaseEntity* entity = Target(args))
            entity->StopMoveAnimation();
    }
};

struct StopRotateAnimationCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (BaseEntity* entity = Target(args))
            entity->StopRotateAnimation();
    }
};

struct StopScaleAnimationCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (BaseEntity* entity = Target(args))
            entity->StopScaleAnimation();
    }
};

// --- Names and copies

struct RenameCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const std::string alias = args.String(0, "");
        if (Find(alias))
            Pane().RenameEntity(alias, args.String(1, ""));
    }
};

// The copy may go to another pane than the source: the source is found by alias, the destination
// by pane name, falling back to the default pane. Unlike most words here, this one logs what it
// could not find.
struct CloneCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const std::string alias = args.String(0, ""), newAlias = args.String(1, "");
        const std::string paneName = args.String(2, ScenarioConstant::PANE_NAME_DEFAULT);
        BaseEntity* const source = Find(alias);
        if (!source)
            return engine::LogError("Not Find Entity: " + alias);
        Common::ScenarioPane* const pane = Story().FindPane(paneName);
        if (!pane)
            return engine::LogError("Not Find Pane: " + paneName);
        // Read only after the source is known to exist, because the default takes the source's own
        // order, and that default is evaluated even when the field is written.
        const int order = args.Int(3, source->GetOrder());
        // The third argument is the resource to build from; passing the source's own Name gives a
        // copy of the same picture, where replace passes a new one.
        if (BaseEntity* copy = pane->CloneEntity(source, newAlias, source->Name))
            copy->SetOrder(order);
    }
};

// Swaps an entity for one made from another resource under the same alias, cross-fading between
// them. For alias hero, the old entity becomes _REPLACE_hero, the new one is cloned from it as
// hero, and the old one leaves when the fade is over. Later words that say hero therefore reach
// the new entity at once, even during the fade.
struct ReplaceCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const std::string resource = GetResourceName(args.String(0, "")), alias = args.String(1, "");
        const float duration = args.Float(2, 0);
        const bool wait = args.Bool(3, true);
        BaseEntity* const old = Find(alias);
        if (!old)
            return;
        // What an earlier cross-fade is still taking away makes room.
        const std::string oldAlias = "_REPLACE_" + alias;
        if (Pane().container.ContainsEntity(oldAlias))
            Pane().DeleteEntity(Find(oldAlias));
        // Must come before the clone, which takes over the alias. The pointer old stays in use
        // under the new name as the model for the copy and as the source of the fade.
        Pane().RenameEntity(alias, oldAlias);
        BaseEntity* const next = Pane().CloneEntity(old, alias, resource);
        if (!next)
            return;
        Pane().HandOver(old, next);
        // LeavingAfter wraps the script's callback, so the end of the fade both removes the old
        // entity and lets a waiting story go on.
        old->DoCrossFade(next, duration, Pane().LeavingAfter(*old, DoWaitProcess(wait, process)));
    }
};

struct DeleteCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Pane().DeleteEntity(Find(EntityParam(args).resourceName));
    }
};

}  // namespace

// The stop words are separate entries and not a flag on the repeating ones, so a story ends a
// motion by naming its kind and the target.
Words EntityWords() {
    return {
        {"move", Make<MoveCommand>},
        {"pos", Make<PosCommand>},
        {"rotate", Make<RotateCommand>},
        {"scale", Make<ScaleCommand>},
        {"color", Make<ColorCommand>},
        {"pivot", Make<SetPivotCommand>},
        {"anim", Make<AnimationCommand>},
        {"move_anim", Make<MoveAnimationCommand>},
        {"rotate_anim", Make<RotateAnimationCommand>},
        {"scale_anim", Make<ScaleAnimationCommand>},
        {"move_anim_stop", Make<StopMoveAnimationCommand>},
        {"rotate_anim_stop", Make<StopRotateAnimationCommand>},
        {"scale_anim_stop", Make<StopScaleAnimationCommand>},
        {"rename", Make<RenameCommand>},
        {"clone", Make<CloneCommand>},
        {"replace", Make<ReplaceCommand>},
        {"del", Make<DeleteCommand>},
    };
}

}  // namespace pemmit::Scenario::Command
