#pragma once

#include <map>

#include "scenario/script/Interpreter.h"
#include "scenario/stage/ScenarioPane.h"

namespace pemmit::ABControl {
class AssetManager;
}

namespace pemmit::Scenario {

class IScenarioInterpreterAccessor;
class ScenarioController;

using AliasMap = std::map<std::string, std::string>;
using IgnoreList = std::vector<std::string>;

// Runs a story: the language, with the panes, the sound and the view that its words act on. The host calls,
// in this order: Init, SetAssetManager, ChangeAudioManager, SetDefaultPane, SetCurrentPane, LoadText,
// SetUIController, Run, Cleanup. The words stand in docs/story-language.md.
class ScenarioInterpreter : public Tolvar::Interpreter {
public:
    void InitExt() override;
    void SetAssetManager(ABControl::AssetManager* manager) { _assetManager = manager; }
    void ChangeAudioManager(Common::IAudioManager* dest);
    void SetDefaultPane(Common::ScenarioPane* defaultPane);
    void SetCurrentPane(Common::ScenarioPane* chosen);
    void SetUIController(ScenarioController* ctrl);
    // Silences the story and deletes its panes.
    void Cleanup();

    Common::IAudioManager* Audio() const { return _audio; }
    const engine::Ref<Common::ScenarioPane>& CurrentPane() const { return currentPane; }
    // The one whose line waits for the reader, the current one first; that one as well when none does.
    Common::ScenarioPane& ReadPane() const;
    const std::shared_ptr<IScenarioInterpreterAccessor>& accessor();

    // --- Names and texts
    // Lines of an alias, a TAB and a resource, not trimmed. The first meaning of an alias stays.
    void AddAliasResources(std::string_view aliasText);
    // The name itself when it is no alias. What an alias means is not looked up again.
    std::string GetResName(const std::string& name) const;
    static bool InIgnore(const IgnoreList& ignoreList, const std::string& name);
    // Pairs are applied to messages in the order in which they were first set.
    void SetReplaceString(const std::string& key, const std::string& value);
    std::string ReplaceString(std::string src) const;

    // Loads what the script's statements name outright, before it returns, and forgets all aliases.
    void Preload(const IgnoreList& ignoreList, const Callback& loadend);

    // --- Panes
    Common::ScenarioPane* FindPane(const std::string& name) const;  // null when there is none
    void OnPaneCreateHandle(const std::string& name);
    void OnPaneSelectHandle(const std::string& name);
    void OnPaneShowHandle(const std::string& name);
    void OnPaneHideHandle(const std::string& name);
    void OnPaneScaleHandle(const std::string& name, float scale, float duration);
    // Both refuse the default pane: it is where a script returns to.
    void DeletePane(const std::string& name);
    void RenamePane(const std::string& name, const std::string& newName);

    void OnInitEndHandle();

private:
    class ScenarioInterpreterAccessor;

    void InitAddCommands();
    Common::ScenarioPane* ExpectPane(const std::string& name) const;  // a missing one is logged
    bool MayRemove(const std::string& name) const;

    engine::Ref<Common::ScenarioPane> currentPane;
    std::map<std::string, engine::Ref<Common::ScenarioPane>> pane;
    AliasMap resourceAlias;
    std::vector<std::pair<std::string, std::string>> _replaceDict;
    std::shared_ptr<IScenarioInterpreterAccessor> _accessor;
    Common::IAudioManager* _audio = nullptr;
    ABControl::AssetManager* _assetManager = nullptr;
    engine::Ref<ScenarioController> _uiCtrl;
};

}  // namespace pemmit::Scenario
