/*
 * Sends rewards from where they dropped to where they count and runs the follow-up on arrival.
 * Experience becomes an orb that a routine steers towards the pair frame by frame; skill points
 * and boxes only get a picture and a timer set to its length. All pictures go through one shared
 * view, made at first use, so the field must exist by then.
 */
#include "battle/items/Drops.h"

#include "battle/field/FieldManager.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/plain/PlainDropView.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

using namespace Surroundings;
using engine::Ref;
using engine::Vec2;

namespace {

constexpr int Silver = 1, Gold = 2;
// Sparks are timed by this place and not by the gauge's true one, which differs from screen to screen.
constexpr Vec2 GaugePlace{-3, -4.6f};
constexpr float SparkSecondsPerUnit = 0.1f;

engine::Global<Ref<IDropView>> view;

// From 1 on: one more for each limit that the points exceed.
int SizeOf(float point, std::initializer_list<float> limits) {
    // The comparison is strict: with limits 40, 100, 200 and 400, 100 points give 2 and 101 give
    // 3.
    return 1 + static_cast<int>(std::ranges::count_if(limits, [&](float limit) { return point > limit; }));
}

engine::Routine FollowPair(Ref<engine::Node> orb, Ref<PlayerPair> pair, std::function<void()> arrived) {
    constexpr Vec2 Feet{0, -1.7f};
    constexpr float Speed = 10, Near = 0.1f;
    co_await engine::Seconds(IDropView::ExpPopTime);
    // A pair that dies during the flight only ends the chase: the orb is still destroyed and
    // arrived still runs.
    while (pair && !pair->IsDead()) {
        const Vec2 here = orb->WorldPosition().XY();
        const Vec2 way = pair->charaFront->Position() + Feet - here;
        // Also keeps a length of zero out of the division below.
        if (way.Length() <= Near)
            break;
        const float step = (engine::Time::delta + Speed) * engine::Time::delta;
        // The cap at 1 stops the orb at the feet instead of beyond them.
        orb->SetWorldPosition(here + way * std::min(1.0f, step / way.Length()));
        if (step >= way.Length())
            break;
        co_await engine::NextFrame();
    }
    Drops::View().ExpArrives(*orb);
    engine::Destroy(orb);
    arrived();
}

void FlyExp(float point, PlayerPair& pair, Vec2 from, std::function<void()> arrived) {
    FieldManager& field = *FieldManager::Instance();
    engine::Node& orb = engine::CreateNode("ExpDrop", field.battleObjectsParent.get());
    orb.SetWorldPosition(from);
    Drops::View().ShowExp(orb, SizeOf(point, {40, 100, 200, 400}));
    field.Start(FollowPair(&orb, &pair, std::move(arrived)));
}

void FlySp(float point, Vec2 from, std::function<void()> arrived) {
    // From (0, 0) the way is about 5.49 units, which takes about 0.55 seconds.
    const float seconds = (GaugePlace - from).Length() * SparkSecondsPerUnit;
    Drops::View().ShowSp(from, SizeOf(point, {1, 3, 10}), seconds);
    engine::After(seconds, &Controller(), std::move(arrived));
}

}  // namespace

void Drops::ViewDropExpPoint(float point, DropExpType expType, int pairId, Vec2 from,
                             std::function<void()> animeEndFunc) {
    // Calling an empty std::function throws, so a do-nothing one takes its place.
    if (!animeEndFunc)
        animeEndFunc = [] {};
    if (expType == DropExpType::NONE)
        return animeEndFunc();
    PlayerPair* pair = Players().FindPair(pairId);
    if (!pair)
        engine::LogDebug("Target Pair Dead:pairId=" + std::to_string(pairId));
    else if (expType == DropExpType::EXP)
        FlyExp(point, *pair, from, std::move(animeEndFunc));
    else
        FlySp(point, from, std::move(animeEndFunc));
}

void Drops::ViewDropBox(int64_t dropBoxType, Vec2 from) {
    if (dropBoxType != Silver && dropBoxType != Gold)
        return;
    View().ShowBox(from, dropBoxType == Gold);
    // The type is captured by value, since the timer can fire after this function has returned.
    engine::After(IDropView::BoxPopTime + IDropView::BoxFlightTime, &Controller(),
                  [dropBoxType] { Controller().AddBox(dropBoxType); });
}

IDropView& Drops::View() {
    // Later calls reuse the view as long as the reference still holds one.
    if (*view)
        return **view;
    engine::Node* field = FieldManager::Instance()->battleObjectsParent.get();
    if (const engine::Node* real = UsePlainViews() ? nullptr : engine::FindTemplate(IDropView::Template))
        *view = engine::Instantiate(*real, field).Get<IDropView>();
    else
        *view = &engine::CreateNode("Drops", field).Add<PlainDropView>();
    return **view;
}

}  // namespace Battle
