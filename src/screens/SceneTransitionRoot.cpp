/*
 * Slides a screen's node in from a side or out to one, and looks up a screen's number by name.
 * SceneIn and SceneOut turn the kind into a unit direction, scale it by the move distances and
 * start one tween along the axis that is not zero. A kind meant for the other way gives no
 * direction, and then nothing moves: SceneIn runs the callback at once, SceneOut drops it, so its
 * caller must look at the result.
 */
#include "screens/SceneTransitionRoot.h"

#include "engine/draw/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

COMPONENT(SceneTransitionRoot)

namespace {

// Rows are found by name and their numbers need not be gapless: 25 belongs to no row.
constexpr std::pair<std::string_view, int> sceneIndex[] = {
    {"StartScene", 0},
    {"SplashScene", 1},
    {"DownloadScene", 2},
    {"LoginBonusScene", 3},
    {"Footer", 4},
    {"Header", 5},
    {"HomeScene", 6},
    {"Mission", 7},
    {"StoryScene", 8},
    {"CardScene", 9},
    {"EvolutionAnimationScene", 10},
    {"CardEnhancementScene", 11},
    {"CardEvolutionScene", 12},
    {"CardScene_Deck", 13},
    {"CardListScene", 14},
    {"ItemListScene", 15},
    {"RoomScene", 16},
    {"ClubWorking", 17},
    {"StoryAlbumScene", 18},
    {"AccessoryScene", 19},
    {"GachaScene", 20},
    {"GachaAnimation", 21},
    {"GachaResult", 22},
    {"ShopScene", 23},
    {"ShopAccountingItemScene", 24},
    {"MenuScene", 26},
    {"BattleDeckSelectDummyScene", 27},
    {"BattleResultWinDummyScene", 28},
    {"BattleMainScene", 29},
    {"BattleResultLoseDummyScene", 30},
    {"BattleNetworkStartScene", 31},
    {"BattlePrepareScene", 32},
    {"BattleResult", 33},
    {"FriendScene", 34},
    {"DevtoolsScene", 35},
    {"BraveSystemScene", 36},
    {"DebugBattleStoryScene", 37},
};

// The side a kind comes from or goes to; none for kinds of the other sort.
std::optional<engine::Vec2> SideIn(TRANSITION_TYPE kind) {
    // Up is positive y, so BOTTOM_TO_CENTER gives -1 and starts 1200 below its place with the
    // default distance.
    switch (kind) {
        case TRANSITION_TYPE::RIGHT_TO_CENTER:
            return {{1, 0}};
        case TRANSITION_TYPE::LEFT_TO_CENTER:
            return {{-1, 0}};
        case TRANSITION_TYPE::BOTTOM_TO_CENTER:
            return {{0, -1}};
        case TRANSITION_TYPE::UP_TO_CENTER:
            return {{0, 1}};
        default:
            return {};
    }
}

std::optional<engine::Vec2> SideOut(TRANSITION_TYPE kind) {
    switch (kind) {
        case TRANSITION_TYPE::CENTER_TO_RIGHT:
            return {{1, 0}};
        case TRANSITION_TYPE::CENTER_TO_LEFT:
            return {{-1, 0}};
        case TRANSITION_TYPE::CENTER_TO_BOTTOM:
            return {{0, -1}};
        case TRANSITION_TYPE::CENTER_TO_UP:
            return {{0, 1}};
        default:
            return {};
    }
}

}  // namespace

bool SceneTransitionRoot::SceneIn(TRANSITION_TYPE kind, const Callback& callback) {
    const auto side = SideIn(kind);
    if (!side) {
        callback();
        return false;
    }
    // The place at the moment of the call counts as the place of rest, so the node must stand
    // there already. With RIGHT_TO_CENTER and rest.x = 0 it jumps to 2100 and slides back to 0.
    const engine::Vec3 rest = node->Position();
    node->SetPosition(rest + *side * engine::Vec2(BASE_X_MOVE, BASE_Y_MOVE));
    (side->x != 0 ? MoveXTo(node, rest.x, BASE_TRANSITION) : MoveYTo(node, rest.y, BASE_TRANSITION))
        .OnComplete(callback);
    return true;
}

// The goal is measured from 0, not from where the node stands: CENTER_TO_LEFT ends at x = -2100
// whatever x was before.
bool SceneTransitionRoot::SceneOut(TRANSITION_TYPE kind, const Callback& callback) {
    const auto side = SideOut(kind);
    if (!side)
        return false;
    node->GetOrAdd<engine::CanvasGroup>().blocksTouches = false;  // nothing opens on a screen that goes
    (side->x != 0 ? MoveXTo(node, side->x * BASE_X_MOVE, BASE_TRANSITION)
                  : MoveYTo(node, side->y * BASE_Y_MOVE, BASE_TRANSITION))
        .OnComplete(callback);
    return true;
}

std::optional<int> SceneBuildIndex::SceneIndex(std::string_view name) {
    for (const auto& [own, index] : sceneIndex)
        if (own == name)
            return index;
    return {};
}
