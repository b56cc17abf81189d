/*
 * Puts backgrounds, sprites, stills and effect templates on the current pane, moves them and takes
 * them away. The showing words split their first field with EntityParam into a resource name and
 * an instance name, resolve the resource and call the pane's handler for that kind. The hiding
 * words find the entity again by name and kind, and either delete it at once or fade it out first.
 * Moves and other timed words receive a callback from DoWaitProcess that lets the script go on.
 * PictureWords connects the story words to these commands.
 */
#include "scenario/words/Vocabulary.h"

// Backgrounds, sprites, stills and templates.

namespace pemmit::Scenario::Command {
namespace {

// Fades out what its first field names, if that is a Kind, and deletes it.
template <class Kind>
struct FadeAwayCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(1, 0);
        // The lookup is limited to Kind, so sprite_hide given the name of an animation template
        // finds nothing and returns, without holding the script.
        Kind* const entity = Find<Kind>(EntityParam(args).instanceName);
        if (!entity)
            return;
        // Without a duration there is nothing to fade, so the entity goes at once and no wait is
        // set up, whatever the wait field says.
        if (duration <= 0)
            return Pane().DeleteEntity(entity);
        // The fade starts from the present alpha, so a picture at 0.4 goes from 0.4 to 0 without
        // first jumping to full. LeavingAfter joins the deletion to the script's callback, so both
        // follow the end of the fade.
        entity->DoFade(entity->GetAlpha(), 0, duration,
                       Pane().LeavingAfter(*entity, DoWaitProcess(args.Bool(2, true), process)));
    }
};
using SpriteHideCommand = FadeAwayCommand<Entity::SpriteEntity>;
using HideAnimationTemplatecommand = FadeAwayCommand<Entity::AnimationTemplateEntity>;
using HideTransTemplateCommand = FadeAwayCommand<Entity::TransAnimationEntity>;

// --- Pictures

struct AliasBGCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const EntityParam picture(args);
        Pane().OnBGHandle(GetResourceName(picture.resourceName), picture.instanceName, 0, args.Float(1, 0),
                          args.Float(2, 0), args.Float(3, 1));
    }
};

struct BGHideCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override { Pane().OnBGHideHandle(args.String(0, "")); }
};

// Names no target: the distance starts at field 0, followed by scale, duration and wait.
struct BGMoveCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 by = PointAt(args, 0);
        const float scale = args.Float(2, 1), duration = args.Float(3, 0);
        Pane().OnBGMoveHandle(by.x, by.y, scale, duration, DoWaitProcess(args.Bool(4, true), process));
    }
};

// Fields are name, layer, x, y, scale, duration, alpha and wait. A sprite written with its name
// alone gets layer 0, scale 1, duration 0 and alpha 1, with wait counted as true.
struct SpriteCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const EntityParam picture(args);
        const int layer = args.Int(1, 0);
        const engine::Vec2 at = PointAt(args, 2);
        const float scale = args.Float(4, 1), duration = args.Float(5, 0), alpha = args.Float(6, 1);
        Pane().OnSpriteHandle(GetResourceName(picture.resourceName), picture.instanceName, layer, at.x, at.y,
                              scale, duration, alpha, DoWaitProcess(args.Bool(7, true), process));
    }
};

struct StillCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const EntityParam picture(args);
        Pane().OnStillHandle(GetResourceName(picture.resourceName), picture.instanceName, args.Int(1, 0),
                             args.Float(2, 0), args.Float(3, 0), args.Float(4, 1));
    }
};

// Looks only among stills, so the name of another kind of entity does not match. There is no fade
// and so no duration or wait field.
struct StillDeleteCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Pane().DeleteEntity(Target<Entity::StillEntity>(args));
    }
};

struct StillMoveCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Vec2 by = PointAt(args, 1);
        // Both fall back to 1. Unlike the general move word, which passes the entity's current
        // scale, leaving the scale out here asks for 1, so a still shown at 2 has to be given 2
        // again to keep its size.
        const float scale = args.Float(3, 1), duration = args.Float(4, 1);
        // The easing is fixed, so there is no field for it and wait follows the duration directly.
        // The wait is set up only if the still is found.
        if (auto* still = Target<Entity::StillEntity>(args))
            still->MovePosition(by, scale, duration, ScenarioConstant::DEFAULT_EASE,
                                DoWaitProcess(args.Bool(5, true), process));
    }
};

// --- Templates. No word waits for their own animation.

struct ShowAnimationTemplateCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const EntityParam effect(args);
        const engine::Vec2 at = PointAt(args, 1);
        const float scale = args.Float(3, 1);
        Pane().OnAnimationTemplateHandle(GetResourceName(effect.resourceName), effect.instanceName, at.x,
                                         at.y, scale, DoWaitProcess(args.Bool(4, true), process));
    }
};

// Takes a whole number in field 1 in place of a position and scale, which puts wait at index 2,
// not 4 as in the other two template words.
struct ShowTransAnimationCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const EntityParam effect(args);
        const int character = args.Int(1, 0);
        Pane().OnTransAnimationHandle(GetResourceName(effect.resourceName), effect.instanceName, character,
                                      DoWaitProcess(args.Bool(2, true), process));
    }
};

struct ShowBgEffectTemplateCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const EntityParam effect(args);
        const engine::Vec2 at = PointAt(args, 1);
        const float scale = args.Float(3, 1);
        Pane().OnBgEffectTemplateHandle(GetResourceName(effect.resourceName), effect.instanceName, at.x, at.y,
                                        scale, DoWaitProcess(args.Bool(4, true), process));
    }
};

// Deletes without a fade, so the duration and wait fields that the other template hiding words
// accept have no effect here.
struct HideBgEffectTemplateCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Pane().DeleteEntity(Find<Entity::BgEffectTemplateEntity>(EntityParam(args).instanceName));
    }
};

}  // namespace

// The sprite, animation and transform hiding words all run FadeAwayCommand and differ only in the
// entity kind it is instantiated with, so a change to that template reaches all three.
Words PictureWords() {
    return {
        {"bg", Make<AliasBGCommand>},
        {"bg_hide", Make<BGHideCommand>},
        {"bg_move", Make<BGMoveCommand>},
        {"sprite", Make<SpriteCommand>},
        {"still", Make<StillCommand>},
        {"still_off", Make<StillDeleteCommand>},
        {"still_move", Make<StillMoveCommand>},
        {"animation_prefab", Make<ShowAnimationTemplateCommand>},
        {"transform_prefab", Make<ShowTransAnimationCommand>},
        {"bg_effect_prefab", Make<ShowBgEffectTemplateCommand>},
        {"bg_effect_prefab_hide", Make<HideBgEffectTemplateCommand>},
        {"sprite_hide", Make<SpriteHideCommand>},
        {"animation_prefab_hide", Make<HideAnimationTemplatecommand>},
        {"transform_prefab_hide", Make<HideTransTemplateCommand>},
    };
}

}  // namespace pemmit::Scenario::Command
