/*
 * Carries the state that a story's words act on: the panes by name, the current pane, aliases,
 * text replacements, the audio manager and the view's controller. Words reach it through one
 * shared accessor, which is handed to them when InitAddCommands makes them. Preload walks the
 * script ahead of its run, resolves aliases and calls the loaders that ResourcesNamedIn found. The
 * pane methods keep the map, the current pane and each pane's Current flag in step. The host has
 * to set audio, controller and current pane before words that use them run.
 */
#include "scenario/words/ScenarioInterpreter.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "scenario/files/DataLoader.h"
#include "scenario/player/AudioManager.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/ScenarioLoader.h"
#include "scenario/player/WindowTextView.h"
#include "scenario/script/TypeFactory.h"
#include "scenario/words/Preload.h"
#include "scenario/words/Vocabulary.h"
#include "scenario/words/WordText.h"

namespace pemmit::Scenario {

using Common::ScenarioPane;

// Holds the interpreter by plain reference while words share ownership of the accessor, so a word
// must not use it after the interpreter is gone.
class ScenarioInterpreter::ScenarioInterpreterAccessor : public InterpreterAccessor,
                                                         public IScenarioInterpreterAccessor {
public:
    explicit ScenarioInterpreterAccessor(ScenarioInterpreter& interpreter)
        : InterpreterAccessor(interpreter), story(interpreter) {}

    ScenarioInterpreter& interpreter() override { return story; }
    ScenarioController& uiCtrl() override { return *story._uiCtrl; }
    Common::IAudioManager& audio() override { return *story._audio; }
    ABControl::AssetManager* assetManager() override { return story._assetManager; }
    ScenarioPane& currentPane() override { return *story.currentPane; }
    // The text is parsed into statements here, so that a word can pass on a loaded file as it is.
    void AppendPreserve(std::string_view src) override {
        Tolvar::SequenceSource statements;
        statements.Load(src);
        story.AppendPreserve(statements);
    }

private:
    ScenarioInterpreter& story;
};

// --- For the host

void ScenarioInterpreter::InitExt() {
    _replaceDict.clear();
    // An audio manager that is already set is kept; the shared instance only fills the gap until
    // the host chooses one.
    if (!_audio)
        ChangeAudioManager(Common::AudioManager::Instance().get());
    if (!Tolvar::TypeFactory::Defined("testclass"))  // a story that was left half way leaves it behind
        Tolvar::TypeFactory::AddTypes<testclass>("testclass");
    InitAddCommands();
}

void ScenarioInterpreter::InitAddCommands() {
    for (const Command::Word& word : Command::AllWords())
        AddCommand(word.name, word.make(accessor()));
}

const std::shared_ptr<IScenarioInterpreterAccessor>& ScenarioInterpreter::accessor() {
    // Made at the first call and reused from then on, so that all words work through the same
    // object.
    if (!_accessor)
        _accessor = std::make_shared<ScenarioInterpreterAccessor>(*this);
    return _accessor;
}

// The new manager is initialized at once, so dest can't be null.
void ScenarioInterpreter::ChangeAudioManager(Common::IAudioManager* dest) {
    _audio = dest;
    _audio->InitializeExt();
}

void ScenarioInterpreter::SetDefaultPane(ScenarioPane* defaultPane) {
    pane[ScenarioConstant::PANE_NAME_DEFAULT] = defaultPane;
    defaultPane->SetupOrder(0);
}

void ScenarioInterpreter::SetCurrentPane(ScenarioPane* chosen) {
    // The flag is cleared before it is set, so choosing the pane that is already current leaves it
    // marked.
    if (currentPane)
        currentPane->Current = false;
    currentPane = chosen;
    currentPane->Current = true;
}

ScenarioPane& ScenarioInterpreter::ReadPane() const {
    const auto waits = [](const engine::Ref<ScenarioPane>& each) {
        return each && each->messageViewText->IsWaiting();
    };
    // Among the other panes the map's order decides, which is by name: if "a" and "b" both wait,
    // "a" is taken. The last return needs a current pane to be set.
    if (!waits(currentPane))
        for (const auto& [name, each] : pane)
            if (waits(each))
                return *each;
    return *currentPane;
}

void ScenarioInterpreter::SetUIController(ScenarioController* ctrl) {
    _uiCtrl = ctrl;
    // The controller is looked up when a step is reported, not when the listener is added, so the
    // log goes to the one that was set last.
    onProcess.Add([this](int ptr) { _uiCtrl->AddDebugLog(ToString(ptr)); });
}

void ScenarioInterpreter::OnInitEndHandle() {
    ScenarioLoader::OnInitEnd();
}

void ScenarioInterpreter::Cleanup() {
    _audio->Cleanup();
    // The map is emptied before the first pane is deleted, so nothing that runs during a deletion
    // can find a pane that is already gone.
    for (const auto& [name, each] : std::exchange(pane, {}))
        if (each)
            each->Delete();
    Tolvar::TypeFactory::ClearTypes();
}

// --- Names and texts

void ScenarioInterpreter::AddAliasResources(std::string_view aliasText) {
    for (const std::string& line : engine::SplitAt(aliasText, '\n')) {
        const std::vector<std::string> fields = engine::SplitAt(line, '\t');
        // A line without a TAB is skipped silently, and fields after the second are ignored: "a",
        // TAB, "b", TAB, "c" makes "a" mean "b".
        if (fields.size() >= 2 && !resourceAlias.try_emplace(fields[0], fields[1]).second)
            engine::LogError("exist alias key: " + fields[0]);
    }
}

std::string ScenarioInterpreter::GetResName(const std::string& name) const {
    const auto alias = resourceAlias.find(name);
    return alias == resourceAlias.end() ? name : alias->second;
}

bool ScenarioInterpreter::InIgnore(const IgnoreList& ignoreList, const std::string& name) {
    return std::ranges::find(ignoreList, name) != ignoreList.end();
}

void ScenarioInterpreter::SetReplaceString(const std::string& key, const std::string& value) {
    // A known key gets its new value in its old place, because ReplaceString depends on the order
    // of the pairs.
    const auto known = std::ranges::find(_replaceDict, key, [](const auto& pair) { return pair.first; });
    if (known != _replaceDict.end())
        known->second = value;
    else
        _replaceDict.emplace_back(key, value);
}

std::string ScenarioInterpreter::ReplaceString(std::string src) const {
    // Each pair works on the result of those before it: with "A" to "B" and then "B" to "C", the
    // text "A" ends as "C". Set the other way round, it would end as "B".
    for (const auto& [key, value] : _replaceDict)
        src = engine::Replaced(std::move(src), key, value);
    return src;
}

void ScenarioInterpreter::Preload(const IgnoreList& ignoreList, const Callback& loadend) {
    // The alias_text statements may not have run yet, so their files are read in a pass of their
    // own. All aliases must be known before the first name is resolved below.
    for (const auto& statement : _source.data)
        if (statement->Command() == "alias_text")
            AddAliasResources(Common::DataLoader::LoadAliasText(WrittenField(*statement, 0), false));

    // Ignored names are resolved like the script's own, so either form works: if "hero" means
    // "ch01", ignoring "hero" or "ch01" skips a statement that names "hero".
    IgnoreList ignored;
    for (const std::string& name : ignoreList)
        ignored.push_back(GetResName(name));
    for (const NamedResource& resource : ResourcesNamedIn(_source))
        if (const std::string name = GetResName(resource.name); !InIgnore(ignored, name))
            resource.load(name, *_audio);

    engine::LogInfo("Resource PreLoaded");
    // An alias_text statement that runs later adds its aliases again. If they were still here,
    // each would be logged as already existing.
    resourceAlias.clear();
    Scenario::Call(loadend);
}

// --- Panes

ScenarioPane* ScenarioInterpreter::FindPane(const std::string& name) const {
    const auto found = pane.find(name);
    return found == pane.end() ? nullptr : found->second.get();
}

ScenarioPane* ScenarioInterpreter::ExpectPane(const std::string& name) const {
    ScenarioPane* const found = FindPane(name);
    if (!found)
        engine::LogError("Pane not found. [name: " + name + "]");
    return found;
}

void ScenarioInterpreter::OnPaneCreateHandle(const std::string& name) {
    // An existing pane stays untouched, since storing a second one under its name would push it
    // out of the map. The new pane doesn't become the current one.
    if (FindPane(name))
        return engine::LogError("Pane exists. [name: " + name + "]");
    pane[name] = ScenarioPane::CreatePane(name, _audio);
}

void ScenarioInterpreter::OnPaneSelectHandle(const std::string& name) {
    if (ScenarioPane* chosen = ExpectPane(name))
        SetCurrentPane(chosen);
}

void ScenarioInterpreter::OnPaneShowHandle(const std::string& name) {
    if (ScenarioPane* shown = ExpectPane(name))
        shown->SetActive(true);
}

void ScenarioInterpreter::OnPaneHideHandle(const std::string& name) {
    if (ScenarioPane* hidden = ExpectPane(name))
        hidden->SetActive(false);
}

void ScenarioInterpreter::OnPaneScaleHandle(const std::string& name, float scale, float duration) {
    if (ScenarioPane* scaled = ExpectPane(name))
        scaled->SetScale(scale, duration);
}

// The default pane is refused with a log, a missing one without. True means that the name is in
// the map, which both callers rely on when they extract it.
bool ScenarioInterpreter::MayRemove(const std::string& name) const {
    if (name != ScenarioConstant::PANE_NAME_DEFAULT)
        return FindPane(name);
    engine::LogError("the default pane can't be deleted or renamed");
    return false;
}

void ScenarioInterpreter::DeletePane(const std::string& name) {
    if (!MayRemove(name))
        return;
    // This reference keeps the pane alive after it has left the map, until its deletion below is
    // done.
    const engine::Ref<ScenarioPane> deleted = pane.extract(name).mapped();
    // The default pane takes over first, so that words don't go on working on a deleted pane.
    if (deleted->Current)
        OnPaneSelectHandle(ScenarioConstant::PANE_NAME_DEFAULT);
    deleted->Delete();
}

void ScenarioInterpreter::RenamePane(const std::string& name, const std::string& newName) {
    // A name in use is refused, as the assignment below would replace its pane. That covers
    // renaming a pane to its own name, which changes nothing.
    if (FindPane(newName) || !MayRemove(name))
        return;
    const engine::Ref<ScenarioPane> renamed = pane.extract(name).mapped();
    renamed->SetName(newName);
    // The current pane is held by reference and not by name, so it stays current when it is
    // renamed.
    pane[newName] = renamed;
}

}  // namespace pemmit::Scenario
