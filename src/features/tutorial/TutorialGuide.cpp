/*
 * Fills the hooks through which battle, growth, gacha, deck and story code reach the tutorial, so
 * that those features need not know its classes. The hooks are set once, by the initialiser of a
 * constant at the end. When a feature calls one, a tutorial tool is added to the screen's node and
 * shown there, and the caller's action, if there is one, runs on dismissal. Results and battle
 * records come from TutorialData.
 */
#include "battle/kernel/BattleUtil.h"
#include "battle/session/BattleTutorial.h"
#include "engine/base/Json.h"
#include "features/decks/DeckRootController.h"
#include "features/gacha/GachaScreens.h"
#include "features/growth/GrowthTutorial.h"
#include "features/quests/map/StoryTutorial.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/tutorial/TutorialCommonUIObject.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialDialogObject.h"

// Gives the screens on the tutorial's road their pointer, their pages and their answers.

namespace N7::Tutorial {
namespace {

using engine::Node;
using Action = std::function<void()>;

template <class Tool>
Tool& AddTo(Node& screen, Action dismissed = {}) {
    Tool& tool = screen.Add<Tool>();
    // Subscribed before the tool is shown, so that a dismissal cannot be missed. An empty action
    // subscribes nothing, which is how the variants without an answer work.
    if (dismissed)
        tool.AsDismissPopup().Subscribe(&screen, std::move(dismissed));
    return tool;
}

void PointAt(Node& screen, Node& control, Action pressed) {
    AddTo<TutorialCommonUIObject>(screen, std::move(pressed)).Show(&control);
}

void PointAtControl(Node& screen, Node& control) {
    PointAt(screen, control, {});
}

void PointInDialog(Node& screen, Node& button) {
    AddTo<TutorialCommonUIObject>(screen).SetupModalButton(button);
}

void PointAtFooter(Node& screen, TutorialState state, Action pressed) {
    AddTo<TutorialCommonUIObject>(screen, std::move(pressed)).FooterShow(state);
}

void PointAtDoor(Node& screen, TutorialState state) {
    PointAtFooter(screen, state, {});
}

void Explain(Node& screen, TutorialState state, int delayMilliseconds, Action read) {
    AddTo<TutorialDialogObject>(screen, std::move(read)).ShowPopup(state, delayMilliseconds);
}

// The scene must have a root controller, because the result is used without a check.
Node& RootOf(const engine::Scene* scene) {
    return *Scene::SceneTransfer::GetSceneRootController(scene)->node;
}

std::vector<Battle::BattleTutorial::PageData> BattlePages(int state) {
    std::vector<Battle::BattleTutorial::PageData> pages;
    // A state without dialogs gives an empty list. It is looked up first because at() throws for a
    // key that is not there.
    if (const auto& dialogs = TutorialData::DialogUpdate(); dialogs.contains(state))
        for (const PageData& page : dialogs.at(state).pages)
            pages.push_back({page.title, page.image_path, page.description});
    return pages;
}

// A copy of its own for each battle, which changes the records that it is given.
engine::Shared<Entities::ITransactionUpdate> BattleSetUp() {
    const Entities::ITransactionUpdate& canned = TutorialData::Battle();
    // Going through JSON gives a deep copy, so nested records are not shared with the canned ones
    // either.
    return engine::MakeShared<Entities::ITransactionUpdate>(
        engine::FromJson<Entities::ITransactionUpdate>(engine::ToJson(canned)));
}

void GuideBattle() {
    Battle::BattleTutorial::setUp = BattleSetUp;
    Battle::BattleTutorial::pages = BattlePages;
    // The instance is looked up at the time of the call, since this registration runs during
    // static initialisation.
    Battle::BattleTutorial::moveTo = [] { TutorialRootController::Instance()->MoveTo(); };
    TutorialRootController::openBattleSound = [] { Battle::BattleUtil::SetSoundPlay(true); };
}

void GuideCards() {
    Card::GrowthTutorial::guide = {.pointAt = PointAt,
                                   .pointAtFooter = PointAtFooter,
                                   .pointInDialog = PointInDialog,
                                   .explain = Explain,
                                   .enhancementResult = TutorialData::EnhancementResult,
                                   .evolutionResult = TutorialData::EvolutionResult};
    // These hooks, like those of the decks below, take no action for a press, so they get the
    // variants that pass an empty one.
    Gacha::tutorial = {.pointAt = PointAtControl,
                       .pointAtDialogButton = PointInDialog,
                       .pointAtFooter = PointAtDoor,
                       .explain = Explain,
                       .result = TutorialData::GachaResult};
    Deck::DeckRootController::tutorial = {
        .pointAt = PointAtControl, .pointAtFooter = PointAtDoor, .explain = Explain};
}

void GuideStory() {
    // Only the tile is handed over, so the screen that carries the pointer is found through the
    // tile's scene.
    Story::StoryTutorial::pointAt = [](Node& tile) { PointAtControl(RootOf(tile.GetScene()), tile); };
    Story::StoryTutorial::explain = [](TutorialState state, int delayMilliseconds, Action read) {
        // No node is handed over here, so the map is found by its path. Story_Sub must be loaded
        // by then.
        Node& map = RootOf(engine::Scenes::Find(Scene::ScenePathList::Story_Sub));
        Explain(map, state, delayMilliseconds, std::move(read));
    };
}

[[maybe_unused]] const bool registered = [] {
    GuideBattle();
    GuideCards();
    GuideStory();
    return true;
}();

}  // namespace
}  // namespace N7::Tutorial
