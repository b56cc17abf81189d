/*
 * Hangs copies of effect templates on orbs, items and the view's own node, and flies sparks and
 * boxes to the HUD. The look of an orb or item is its child at first; once that is taken, the look
 * moves under this view so that it can finish by itself. Sparks and boxes belong to the view from
 * the start, and their tweens and timers end them. The scene controller and its HUD must exist
 * before a spark or box is shown.
 */
#include "battle/views/effects/DropView.h"

#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleResource.h"
#include "battle/views/IHudView.h"
#include "battle/views/effects/EffectLifetime.h"
#include "battle/views/effects/Effects.h"
#include "engine/motion/Animator.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(DanExpDropController)
COMPONENT(SkillExpDropController)
COMPONENT(BattleItemController)
COMPONENT(DropView)

namespace {

constexpr const char* SilverBox = "Effects/Prefabs/Battle_Common_Common_001";
constexpr const char* GoldBox = "Effects/Prefabs/Battle_Common_Common_002";
constexpr const char* Orb = "Effects/Prefabs/Battle_Common_Common_003";
constexpr const char* Sparks = "Effects/Prefabs/Battle_Common_Common_004";
constexpr int OverTheHud = 400;

IHudView& Hud() {
    return *BattleMainSceneController::GameController()->battleUI;
}

// With three entries, sizes 0 and 1 give index 0, size 2 gives 1 and size 7 gives 2. The list must
// not be empty, as 0 - 1 wraps round.
size_t IndexOf(int size, size_t count) {
    return std::min<size_t>(std::max(size, 1), count) - 1;
}

void FadeAfterReal(double seconds, Node& effect) {
    AfterReal(seconds, &effect, [&effect] { effect.Get<EffectDestroyer2>()->Destroy(); });
}

}  // namespace

void DanExpDropController::Initialize(int size) {
    // Multiplies the present size, so a second call would scale the ball again.
    ball->size = ball->size * sizeFactors.at(IndexOf(size, sizeFactors.size()));
}

void SkillExpDropController::Initialize(int size) {
    for (size_t i = 0; i < roots.size(); ++i)
        roots[i]->SetActive(i == IndexOf(size, roots.size()));
}

void BattleItemController::OnDisappear() {
    node->Get<Animator>()->SetTrigger("disappears");
}

void BattleItemController::Destroy() {
    engine::Destroy(node);
}

void DropView::ShowExp(Node& orb, int size) {
    Effects::Show(Orb, orb.WorldPosition().XY(), &orb).Get<DanExpDropController>()->Initialize(size);
}

// Only its trail stays.
void DropView::ExpArrives(Node& orb) {
    // Relies on ShowExp having put the look below this orb.
    DanExpDropController& look = *orb.GetInChildren<DanExpDropController>();
    look.node->SetParent(node);
    look.ball->Clear();
    look.node->Get<EffectDestroyer2>()->Destroy();
}

void DropView::ShowSp(Vec2 from, int size, float seconds) {
    Node& sparks = Effects::Show(Sparks, from, node);
    sparks.Get<SkillExpDropController>()->Initialize(size);
    Effects::Sort(sparks, SortingLayer::UI, OverTheHud);
    // The target is read once, at the start. After arrival the sparks stop emitting at 0.3 seconds
    // and begin their end at 1.7.
    MoveWorldTo(&sparks, Hud().GetCurrentSAPosition(), seconds).With(Ease::InQuint).OnComplete([&sparks] {
        AfterReal(0.3, &sparks, [&sparks] { Effects::StopParticles(sparks); });
        FadeAfterReal(1.7, sparks);
    });
}

void DropView::ShowBox(Vec2 from, bool gold) {
    const Vec2 counter = Hud().ShowTreasureBox(gold);
    Node& box = Effects::Show(gold ? GoldBox : SilverBox, from, node);
    // The box pops in its own layer first; only then is it sorted over the HUD, and it flies and
    // scales at the same time.
    Sequence(&box)
        .Interval(BoxPopTime)
        .Append([&box] { Effects::Sort(box, SortingLayer::UI, OverTheHud); })
        .Append(MoveWorldTo(&box, counter, BoxFlightTime).With(Ease::InQuint))
        .Join(ScaleTo(&box, 1, BoxFlightTime).With(Ease::InQuint))
        .OnComplete([&box] { FadeAfterReal(0.5, box); });
}

void DropView::ShowItem(Node& item, const char* effectTemplate) {
    Effects::Show(effectTemplate, item.WorldPosition().XY(), &item);
}

void DropView::ShowItemTaken(Node& item, Node& pair) {
    BattleItemController& look = *item.GetInChildren<BattleItemController>();
    look.node->SetParent(node);
    look.OnDisappear();
    Effects::Show(BattleResource::TEMPLATE_EFFECT_EXP_GET, pair.WorldPosition().XY() + Vec2{0, 0.5f}, &pair);
}

}  // namespace Battle
