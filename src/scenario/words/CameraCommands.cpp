/*
 * Turns the story words for the camera, its shakes, the curtain and the background blur into calls
 * on the current pane. CameraWords pairs each word with a factory for its command; when the
 * command runs, it reads its fields by position, fills in defaults for those left out and passes
 * the values on. Effects that take time also get a callback made by DoWaitProcess from the word's
 * wait field and the running process, which is how the script is held and later resumed. The field
 * positions are the contract with written stories, so moving an index changes what existing
 * scripts mean.
 */
#include "scenario/words/Vocabulary.h"

// The camera, its shakes, the blur and the curtain.

namespace pemmit::Scenario::Command {
namespace {

struct CameraAllOnCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override { Pane().SetActiveCamera(true); }
};

struct CameraAllOffCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override { Pane().SetActiveCamera(false); }
};

// Fields are x, y, scale, duration, wait. With only 100 and 50 written, the camera is sent to that
// point at scale 1 with duration 0, and wait counts as true.
struct CameraLookAtCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 at = PointAt(args, 0);
        const float scale = args.Float(2, 1), duration = args.Float(3, 0);
        Pane().EffectCtr().LookAtCamera(at.x, at.y, scale, duration,
                                        DoWaitProcess(args.Bool(4, true), process));
    }
};

// Has no scale field, so duration and wait sit one place earlier than in camera_lookat: 2 and 3
// instead of 3 and 4.
struct CameraMoveCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 at = PointAt(args, 0);
        const float duration = args.Float(2, 0);
        Pane().EffectCtr().MoveCamera(at.x, at.y, duration, DoWaitProcess(args.Bool(3, true), process));
    }
};

struct CameraScaleCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float scale = args.Float(0, 1), duration = args.Float(1, 0);
        Pane().EffectCtr().ScaleCamera(scale, duration, DoWaitProcess(args.Bool(2, true), process));
    }
};

struct CameraResetCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 0);
        Pane().EffectCtr().ResetCamera(duration, DoWaitProcess(args.Bool(1, true), process));
    }
};

// Field 0 names the actor, then come scale (2 if left out), duration, wait and the vertical
// offset. Here wait is not the last field: the offset follows it at index 4.
struct FocusCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float scale = args.Float(1, 2), duration = args.Float(2, 0);
        // The default offset is the reciprocal of the configured canvas scale, worked out at each
        // run, so it follows the configuration; at a canvas scale of 2.0 it would be 0.5.
        const float offsetY = args.Float(4, 1 / ScenarioConfig::Instance()->CanvasScale);
        // DoWaitProcess is called only once the actor is found. Asking for the wait before this
        // test could hold the script for an effect that never starts.
        if (auto* actor = Target<Entity::ActorEntity>(args))
            Pane().EffectCtr().FocusActor(actor, duration, scale, offsetY,
                                          DoWaitProcess(args.Bool(3, true), process));
    }
};

struct FocusEndCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 0);
        Pane().EffectCtr().FocusActorEnd(duration, DoWaitProcess(args.Bool(1, true), process));
    }
};

// A shake of fixed length: duration, strength, vibrato, wait. For one that lasts until told to
// stop, shake_on and shake_off work as a pair.
struct ShakeCameraCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 0), strength = args.Float(1, 20);
        const int vibrato = args.Int(2, 10);
        Pane().EffectCtr().ShakeCamera(duration, strength, vibrato,
                                       DoWaitProcess(args.Bool(3, true), process));
    }
};

// Takes no vibrato, so wait is field 2 here but field 3 in shake.
struct ShakeCameraOnCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 0), strength = args.Float(1, 20);
        Pane().EffectCtr().ShakeCameraStart(duration, strength, DoWaitProcess(args.Bool(2, true), process));
    }
};

struct ShakeCameraOffCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 0);
        Pane().EffectCtr().ShakeCameraEnd(duration, DoWaitProcess(args.Bool(1, true), process));
    }
};

// The curtain comes in: it covers the stage.
struct FadeInCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 1);
        Pane().EffectCtr().FadeIn(duration, DoWaitProcess(args.Bool(1, true), process));
    }
};

// Shares its layout with fade_in. In both the duration falls back to 1, where the other timed
// words here fall back to 0.
struct FadeOutCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 1);
        Pane().EffectCtr().FadeOut(duration, DoWaitProcess(args.Bool(1, true), process));
    }
};

// Tests the pane's effectController itself, so without one the word does nothing. It takes no
// fields and never holds the script.
struct BGBlurOnCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override {
        if (const auto& effects = Pane().effectController)
            effects->BGBlurOn();
    }
};

struct BGBlurOffCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override {
        if (const auto& effects = Pane().effectController)
            effects->BGBlurOff();
    }
};

}  // namespace

// The keys are what stories write and need not resemble the type names: camera_zoom makes
// CameraScaleCommand and camera_default makes CameraResetCommand.
Words CameraWords() {
    return {
        {"camera_all_on", Make<CameraAllOnCommand>},
        {"camera_all_off", Make<CameraAllOffCommand>},
        {"camera_lookat", Make<CameraLookAtCommand>},
        {"camera_move", Make<CameraMoveCommand>},
        {"camera_zoom", Make<CameraScaleCommand>},
        {"camera_default", Make<CameraResetCommand>},
        {"focus_on", Make<FocusCommand>},
        {"focus_off", Make<FocusEndCommand>},
        {"shake", Make<ShakeCameraCommand>},
        {"shake_on", Make<ShakeCameraOnCommand>},
        {"shake_off", Make<ShakeCameraOffCommand>},
        {"fade_in", Make<FadeInCommand>},
        {"fade_out", Make<FadeOutCommand>},
        {"bg_blur_on", Make<BGBlurOnCommand>},
        {"bg_blur_off", Make<BGBlurOffCommand>},
    };
}

}  // namespace pemmit::Scenario::Command
