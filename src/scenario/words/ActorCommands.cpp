/*
 * Carries out the script words that concern actors. ActorWords ties each word to a command, whose
 * Execute reads the arguments by position, with defaults for those left out, and passes the work
 * to the pane or straight to the actor. Commands that take time hand on the callback from
 * DoWaitProcess, which gets the script's wait flag. The words for auto delete and auto mouth touch
 * no actor but set a flag that later steps read.
 */
#include "scenario/script/ScriptText.h"
#include "scenario/words/Vocabulary.h"

// Actors: their places, faces, lips and light.

namespace pemmit::Scenario::Command {
namespace {

using Actor = Entity::Layered2DActorEntity;

// Stage units per slot. Moves and the wings both count with it, while actor_setup hands its slots
// to the pane unconverted.
float SlotWidth() {
    return ScenarioConfig::Instance()->PositionNormalize.x;
}

// So many slots beyond the edge of the stage.
float InTheWings(const std::string& side, float slots) {
    // Places count from the middle, so half the width reaches the edge: on a stage of 1000 with
    // slots of 100, one slot beyond is 600 on the right and -600 on the left.
    const float distance = ScenarioConfig::ScreenSize.x / 2 + slots * SlotWidth();
    // Any word other than "右" means the left.
    return side == "右" ? distance : -distance;
}

// Asks for actors and backgrounds alone, so sprites and stills keep their colour.
void LightAll(const Common::ScenarioPane& pane, engine::Color light) {
    for (Actor* actor : pane.AllEntity<Actor>())
        actor->SetColor(light.r, light.g, light.b, light.a);
    for (Entity::BGEntity* background : pane.AllEntity<Entity::BGEntity>())
        background->SetColor(light.r, light.g, light.b, light.a);
}

// --- Coming and going

struct ActorCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // With nothing after the actor, it gets layer 0, place (0, 0), scale 1 and an empty
        // animation name.
        const EntityParam actor(args);
        Pane().OnActorHandle(GetResourceName(actor.resourceName), actor.instanceName, args.Int(1, 0),
                             args.Float(2, 0), args.Float(3, 0), args.Float(4, 1), args.String(5, ""));
    }
};

struct ActorSetupCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const EntityParam actor(args);
        Pane().OnActorSetupHandle(GetResourceName(actor.resourceName), actor.instanceName,
                                  static_cast<float>(args.Int(1, 0)));
    }
};

class ActorShowCommand : public ScenarioBaseCommand {
public:
    explicit ActorShowCommand(bool show) : show(show) {}
    void Execute(Process& process, const ArgsStack& args) override {
        const EntityParam actor(args);
        const float duration = args.Float(1, 0.4f);
        // Asked first, so that for an unknown actor DoWaitProcess is not called at all.
        if (Find<Actor>(actor.instanceName))
            Pane().OnActorShowHandle(actor.instanceName, show, duration,
                                     DoWaitProcess(args.Bool(2, true), process));
    }

private:
    const bool show;
};

// The duration between the slot and the wait may be left out.
struct ActorMoveCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const EntityParam actor(args);
        // The pane wants stage units: slot -2 with slots of 100 becomes -200.
        const float x = static_cast<float>(args.Int(1, 0)) * SlotWidth();
        const std::optional<float> duration = Tolvar::ParseNumber(args.String(2, ""));
        // After the slot, "0.8, false" parses as a number, so the wait is argument 3; a lone
        // "false" does not, so it is itself the wait and the move takes 0.5.
        const bool wait = args.Bool(duration ? 3 : 2, true);
        Pane().OnActorMoveHandle(actor.instanceName, x, duration.value_or(0.5f),
                                 DoWaitProcess(wait, process));
    }
};

struct ActorEnterCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(1, 1), start = InTheWings(args.String(2, "右"), 1);
        const bool wait = args.Bool(3, true);
        Actor* const actor = Target<Actor>(args);
        if (!actor)
            return;
        // Kept before the actor is put in the wings, since this place is the goal of the move;
        // height and depth stay the same throughout.
        const engine::Vec3 place = actor->GetPosition();
        actor->SetPosition({start, place.y, place.z});
        // Shown only once it stands in the wings, or it would appear at its goal first. No
        // callback here: the move alone reports to the process.
        actor->SetShow(true, 0, nullptr);
        Pane().OnActorMoveHandle(actor->InstanceName, place.x, duration, DoWaitProcess(wait, process));
    }
};

struct ActorExitCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        // One slot further out than an entrance starts. The command moves the actor there and does
        // not itself hide it.
        const float duration = args.Float(1, 1), goal = InTheWings(args.String(2, "右"), 2);
        if (const Actor* actor = Target<Actor>(args))
            Pane().OnActorMoveHandle(actor->InstanceName, goal, duration,
                                     DoWaitProcess(args.Bool(3, true), process));
    }
};

struct ActorScaleCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float scale = args.Float(1, 0), duration = args.Float(2, 0);
        if (Actor* actor = Target<Actor>(args))
            actor->SetScale(scale, scale, duration, ScenarioConstant::DEFAULT_EASE,
                            DoWaitProcess(args.Bool(3, true), process));
    }
};

struct ActorAutoDeleteCommand : ScenarioBaseCommand {
    // Takes argument 0, as no actor is named; without it the flag is turned off.
    void Execute(Process&, const ArgsStack& args) override { Pane().ActorAutoDelete = args.Bool(0, false); }
};

// --- Face and bearing

struct ActorFaceCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (Actor* actor = Target<Actor>(args))
            actor->SetFace(args.String(1, ""));
    }
};

struct ActorEyeCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (Actor* actor = Target<Actor>(args))
            actor->SetEye(args.String(1, ""));
    }
};

// For this and the other timed angles the wait is false unless the script asks for it, unlike
// moves and scaling, where it is true.
struct ActorAngleCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 angle = PointAt(args, 1);
        const float duration = args.Float(3, 0);
        if (Actor* actor = Target<Actor>(args))
            actor->SetAngle(angle.x, angle.y, duration, DoWaitProcess(args.Bool(4, false), process));
    }
};

struct ActorBodyAngleCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float angle = args.Float(1, 0), duration = args.Float(2, 0);
        if (Actor* actor = Target<Actor>(args))
            actor->SetBodyAngle(angle, duration, DoWaitProcess(args.Bool(3, false), process));
    }
};

struct ActorEyeAngleCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float offset = args.Float(1, 0), duration = args.Float(2, 0);
        // The first number of SetEyeAngle carries this offset, the second the angle of
        // actor_eye_abs. Each command passes 0 for the other's number, and actor_eye_off passes 0
        // for both.
        if (Actor* actor = Target<Actor>(args))
            actor->SetEyeAngle(offset, 0, duration, DoWaitProcess(args.Bool(3, false), process));
    }
};

struct ActorEyeAngleAbsCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // Duration 0 and no callback: there is nothing to wait for, so the word takes no such
        // arguments.
        if (Actor* actor = Target<Actor>(args))
            actor->SetEyeAngle(0, args.Float(1, 0), 0, nullptr);
    }
};

struct ActorEyeAngleClearCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (Actor* actor = Target<Actor>(args))
            actor->SetEyeAngle(0, 0, 0, nullptr);
    }
};

// --- Lips

struct ActorMouthCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // Shared by all panes. VoiceData::LipSync needs this flag as well as the line's own, which
        // Setup copies from here: a line set up while it is off does not gain lip sync when it is
        // turned on again.
        ScenarioConfig::Instance()->lipsync = args.Bool(0, true);
    }
};

struct ActorMouthSyncCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // The target is the one whose lips follow; argument 1 names the speaker, on whom the
        // relation is set. Both must be there already, or nothing happens.
        Actor* const follower = Target<Actor>(args);
        Actor* const speaker = Find<Actor>(args.String(1, ""));
        if (follower && speaker)
            speaker->SetLipSyncRelation(follower, args.Float(2, 0));
    }
};

// --- Light

struct ActorSpotlightCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Actor* const actor = Target<Actor>(args);
        if (!actor)
            return;
        // Dims the chosen actor along with the rest, so its full light has to come afterwards.
        // Without a target the return above leaves the light as it was.
        LightAll(Pane(), ScenarioConfig::Instance()->MaskBlackColor);
        actor->SetColor(1, 1, 1, 1);
    }
};

struct ActorSpotlightClearCommand : ScenarioBaseCommand {
    // Sets plain white instead of bringing back former colours, so a tint given by other means
    // goes too.
    void Execute(Process&, const ArgsStack&) override { LightAll(Pane(), {1, 1, 1, 1}); }
};

}  // namespace

// The commands sit in an unnamed namespace, so a new one needs a row here to be reached.
// actor_show and actor_hide share a class and differ only in the bool given to Make.
Words ActorWords() {
    return {
        {"actor", Make<ActorCommand>},
        {"actor_setup", Make<ActorSetupCommand>},
        {"actor_move", Make<ActorMoveCommand>},
        {"actor_enter", Make<ActorEnterCommand>},
        {"actor_exit", Make<ActorExitCommand>},
        {"actor_scale", Make<ActorScaleCommand>},
        {"actor_auto_del", Make<ActorAutoDeleteCommand>},
        {"actor_face", Make<ActorFaceCommand>},
        {"actor_eye", Make<ActorEyeCommand>},
        {"actor_angle", Make<ActorAngleCommand>},
        {"actor_body_angle", Make<ActorBodyAngleCommand>},
        {"actor_eye_add", Make<ActorEyeAngleCommand>},
        {"actor_eye_abs", Make<ActorEyeAngleAbsCommand>},
        {"actor_eye_off", Make<ActorEyeAngleClearCommand>},
        {"actor_auto_mouth", Make<ActorMouthCommand>},
        {"actor_mouth_sync", Make<ActorMouthSyncCommand>},
        {"spot_on", Make<ActorSpotlightCommand>},
        {"spot_off", Make<ActorSpotlightClearCommand>},
        {"actor_show", Make<ActorShowCommand, true>},
        {"actor_hide", Make<ActorShowCommand, false>},
    };
}

}  // namespace pemmit::Scenario::Command
