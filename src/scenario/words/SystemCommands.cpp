/*
 * Lets a script manage its panes, load further files and switch parts of the reader's view. Most
 * commands only read their fields and pass them to the interpreter, which keeps the panes and
 * aliases and logs most refusals; the rest go to a pane, an entity, the asset manager or the
 * view's controller. None of them stops the process, so the next statement can follow as soon as a
 * command returns. SystemWords lists the names under which they are added.
 */
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "scenario/files/DataLoader.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/words/Vocabulary.h"

// Panes, loading and the reader's buttons.

namespace pemmit::Scenario::Command {
namespace {

using Common::DataLoader;

// --- Panes. They appear and vanish at once: a transition or a layer behind the name counts for nothing.

struct PaneCreateCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // Only the half before the colon counts: "side:3" creates the pane "side".
        Story().OnPaneCreateHandle(EntityParam(args).resourceName);
    }
};

struct PaneSelectCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Story().OnPaneSelectHandle(EntityParam(args).resourceName);
    }
};

struct PaneShowCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Story().OnPaneShowHandle(EntityParam(args).resourceName);
    }
};

struct PaneHideCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // Without a field it is the default pane that is hidden.
        Story().OnPaneHideHandle(args.String(0, ScenarioConstant::PANE_NAME_DEFAULT));
    }
};

struct PaneScaleCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // The pane is looked up here first, so an unknown name is passed over without the log that
        // OnPaneScaleHandle would write. Missing fields mean scale 1 and duration 0.
        if (const std::string name = args.String(0, ""); Story().FindPane(name))
            Story().OnPaneScaleHandle(name, args.Float(1, 1), args.Float(2, 0));
    }
};

struct PaneDelCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Story().DeletePane(EntityParam(args).resourceName);
    }
};

struct PaneRenameCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const std::string name = args.String(0, "");
        // When the second field is missing the new name equals the old one, and RenamePane leaves
        // the pane as it is.
        Story().RenamePane(name, args.String(1, name));
    }
};

struct PaneLayerCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (Common::ScenarioPane* pane = Story().FindPane(args.String(0, "")))
            pane->SetupOrder(args.Int(1, 0));
    }
};

struct LayerCommand : ScenarioBaseCommand {
    // Looks on the current pane only, so an entity of another pane is reached after a pane_select.
    void Execute(Process&, const ArgsStack& args) override {
        if (auto* entity = Target(args))
            entity->SetOrder(args.Int(1, 0));
    }
};

// --- Loading. All of it is over when the word returns.

struct IncludeCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // Goes through the accessor because that takes plain text and parses it; the interpreter's
        // own method takes statements.
        _intep->AppendPreserve(DataLoader::LoadDefineText(args.String(0, ""), false));
    }
};

struct AliasTextCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // The aliases hold until the next auto_load, which forgets them all. An alias that is
        // already known keeps its first meaning.
        Story().AddAliasResources(DataLoader::LoadAliasText(args.String(0, ""), false));
    }
};

struct AutoLoadCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const std::string ignored = DataLoader::LoadIgnoreText(args.String(0, ""), false);
        // An empty text gives an empty list and isn't split. No callback is passed, as the loading
        // is over when Preload returns. It goes through the whole script, also the statements
        // before this one, and afterwards only an alias_text that runs later brings aliases back.
        Story().Preload(ignored.empty() ? IgnoreList() : engine::SplitAt(ignored, '\n'), nullptr);
    }
};

struct ABLoadCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const std::string name = args.String(0, "");
        // A host may run stories without an asset manager. The word then loads nothing and leaves
        // a warning, and the story goes on.
        if (ABControl::AssetManager* bundles = _intep->assetManager())
            bundles->LoadBundle(name);
        else
            engine::LogWarning("asset_load without an asset manager: " + name);
    }
};

struct ABUnLoadCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // Without an asset manager no bundle was loaded by asset_load, so there is nothing to
        // unload or to warn about.
        if (ABControl::AssetManager* bundles = _intep->assetManager())
            bundles->UnLoadBundle(args.String(0, ""));
    }
};

// --- The host

struct InitEndCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override { Story().OnInitEndHandle(); }
};

struct UIShowCommand : ScenarioBaseCommand {
    // Needs the controller that the host hands over in SetUIController, as do the two commands
    // below.
    void Execute(Process&, const ArgsStack&) override { _intep->uiCtrl().SetActiveUIMenu(true); }
};

struct UIHideCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override { _intep->uiCtrl().SetActiveUIMenu(false); }
};

struct UIDebugShowCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override { _intep->uiCtrl().OnShowDebugLogWindow(); }
};

}  // namespace

// The names are what scripts write. Preload looks for "alias_text" by that very name, so a change
// here has to be made there too.
Words SystemWords() {
    return {
        {"pane_create", Make<PaneCreateCommand>},
        {"pane_select", Make<PaneSelectCommand>},
        {"pane_show", Make<PaneShowCommand>},
        {"pane_hide", Make<PaneHideCommand>},
        {"pane_scale", Make<PaneScaleCommand>},
        {"pane_del", Make<PaneDelCommand>},
        {"pane_rename", Make<PaneRenameCommand>},
        {"pane_layer", Make<PaneLayerCommand>},
        {"layer", Make<LayerCommand>},
        {"include", Make<IncludeCommand>},
        {"alias_text", Make<AliasTextCommand>},
        {"auto_load", Make<AutoLoadCommand>},
        {"asset_load", Make<ABLoadCommand>},
        {"asset_unload", Make<ABUnLoadCommand>},
        {"init_end", Make<InitEndCommand>},
        {"ui_show", Make<UIShowCommand>},
        {"ui_hide", Make<UIHideCommand>},
        {"debug_log_show", Make<UIDebugShowCommand>},
    };
}

}  // namespace pemmit::Scenario::Command
