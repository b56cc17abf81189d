/*
 * Makes the battle's skill view on first use, from the template or as the plain twin, and hands
 * out that same one afterwards.
 */
#include "battle/views/ISkillView.h"

#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/PlainViews.h"
#include "battle/views/plain/PlainSkillView.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {
namespace {

Global<Ref<ISkillView>> instance;

ISkillView* Make(Node& controller) {
    Node* original = UsePlainViews() ? nullptr : FindTemplate("Prefabs/Battle/BattleMain/SkillView");
    if (!original)
        return &controller.Add<PlainSkillView>();
    return Instantiate(*original, &controller).Get<ISkillView>();
}

}  // namespace

ISkillView& ISkillView::Instance() {
    // Needs the battle's controller to exist already, since the new view hangs below its node.
    if (!*instance)
        *instance = Make(*BattleMainSceneController::GameController()->node);
    return **instance;
}

}  // namespace Battle
