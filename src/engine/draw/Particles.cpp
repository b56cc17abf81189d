/*
 * Simulates and paints small flying pictures. Play only sets flags; the next OnLateUpdate waits
 * out the delay, emits the burst, runs ahead if asked to, and from then on calls Advance each
 * frame while there is something to move or emit. Advance moves and removes old particles before
 * Emit adds new ones, which get their age at birth instead. Loose particles are kept in world
 * space, the others in the node's space, and Paint brings both to the node's space.
 */
#include "engine/draw/Particles.h"

#include <random>

#include "engine/base/Time.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr float radians = 0.01745329252f;
constexpr size_t most = 5000;  // of one graphic
constexpr float longestAhead = 60;

// Not the game's own source of chance: what flies through the air must not change how a battle ends.
Global<std::minstd_rand> chance;

float Draw(Vec2 range) {
    constexpr auto whole = static_cast<float>(std::minstd_rand::max());
    return Lerp(range.x, range.y, static_cast<float>((*chance)()) / whole);
}

template <class T>
T Over(const std::vector<T>& values, float part, T none) {
    if (values.empty())
        return none;
    // The values are spread evenly over life: for 0, 1, 0.2 at part 0.75 the place is 1.5, halfway
    // from 1 to 0.2, so 0.6. The limits on the index make the last value hold at the end.
    const float place = part * static_cast<float>(values.size() - 1);
    const size_t from = std::min(static_cast<size_t>(place), values.size() - 1);
    return Lerp(values[from], values[std::min(from + 1, values.size() - 1)],
                place - static_cast<float>(from));
}

}  // namespace

COMPONENT(Particles)

void Particles::OnEnable() {
    all.clear();
    emitting = false;
    if (emits)
        Play();
}

void Particles::Play() {
    emitting = begins = true;
    waited = elapsed = due = 0;
}

void Particles::Stop() {
    emitting = false;
}

void Particles::Clear() {
    all.clear();
}

void Particles::Burst(int count) {
    for (int i = std::min(count, static_cast<int>(most)); i > 0; --i)
        Emit(0);
}

void Particles::Emit(float age) {
    // At the limit new particles are dropped; those in the air are kept.
    if (all.size() >= most)
        return;
    const Rect own = node->LocalRect();
    const Rect from = area == Vec2{} ? own : Rect{own.Center() - area * 0.5f, area};
    const float way = (direction + Draw({-spread / 2, spread / 2})) * radians;
    const Vec2 velocity = Vec2(std::cos(way), std::sin(way)) * Draw(speed);
    // A particle born earlier within the frame has already flown for `age` seconds, so it starts
    // that much further on.
    Vec2 at = from.min + from.size * Vec2{Draw({0, 1}), Draw({0, 1})} + velocity * age;
    Vec2 moving = velocity;
    if (loose) {
        const Affine map = node->WorldMap();
        at = (map * Vec3(at)).XY();
        moving = map.Direction(velocity).XY();
    }
    const auto picture = sprites.empty() ? 0 : static_cast<uint32_t>((*chance)() % sprites.size());
    // The least life of 0.01 keeps age / life in Paint from dividing by zero.
    all.push_back({at, moving, age, std::max(Draw(life), 0.01f), Draw(size), Draw(angle), Draw(spin),
                   Draw({0, 1}), picture});
}

void Particles::OnLateUpdate() {
    const float passed = realTime ? Time::realDelta : Time::delta;
    if (begins && waited < delay) {
        waited += passed;
        // Stop during the delay cancels the beginning, so no burst follows.
        begins = emitting;
        return;
    }
    // Only now: whoever made the node has placed it meanwhile.
    if (std::exchange(begins, false)) {
        Burst(burst);
        // In steps as short as frames, since gravity and drag go by steps.
        for (float run = 0; run < std::min(ahead, longestAhead); run += 0.05f)
            Advance(0.05f);
    }
    if (emitting || !all.empty())
        Advance(passed);
}

void Particles::Advance(float passed) {
    const Vec2 pull = (loose ? node->WorldMap().Direction(Vec3(gravity)).XY() : gravity) * passed;
    // Exponential, so the loss doesn't depend on the frame rate: two steps of 0.05 keep as much as
    // one of 0.1.
    const float kept = std::exp(-drag * passed);
    for (Particle& each : all) {
        each.age += passed;
        each.speed = each.speed * kept + pull;
        each.at += each.speed * passed;
        each.angle += each.spin * passed;
    }
    std::erase_if(all, [](const Particle& each) { return each.age >= each.life; });
    if (!emitting)
        return;
    const float before = elapsed;
    elapsed += passed;
    // Only the time inside the stream counts: with seconds 1, a frame from 0.9 to 1.15 streams for
    // 0.1.
    const float streaming = seconds > 0 ? std::min(elapsed, seconds) - std::min(before, seconds) : passed;
    // Spread over the frame, else fast streams come in rows.
    const float first = (1 - due) / std::max(rate, 1e-6f);
    // In this order what is no number becomes 0.
    due = std::min(std::max(0.0f, due + rate * streaming), static_cast<float>(most));
    const int count = static_cast<int>(due);
    // Ages run from the oldest to the newest. With due 0.5, rate 10 and 0.25 seconds, first is
    // 0.05 and three are due, aged 0.2, 0.1 and 0. At rate 0 the count is 0, so nothing is divided
    // by it.
    for (int i = 0; i < count; ++i)
        Emit(std::max(streaming - first - static_cast<float>(i) / rate, 0.0f));
    due -= std::floor(due);
    // Without a time limit, a rate of 0 ends it right after the burst, so that IsAnyLeft turns
    // false once the last particle is gone.
    if (seconds > 0 ? elapsed >= seconds : rate <= 0)
        emitting = false;
}

uint64_t Particles::Look() const {
    // Differs from frame to frame while particles are in the air, and stays 0 when there are none.
    return all.empty() ? 0 : static_cast<uint64_t>(Time::frame);
}

void Particles::Paint(Painter& painter) {
    const Affine home = loose ? node->WorldMap().Inverse() : Affine();
    for (const Particle& each : all) {
        const float part = each.age / each.life;
        const Sprite* sprite = sprites.empty() ? nullptr : &sprites[each.sprite % sprites.size()];
        const Vec2 shape = sprite && *sprite ? sprite->Size() : Vec2(1, 1);
        // The longer side gets the drawn size: a sprite of 200 x 100 at size 20 has halves of 10
        // and 5.
        Vec2 half = shape * (each.size * Over(sizes, part, 1.0f) / std::max(shape.x, shape.y) / 2);
        // Never quite on edge, where a picture would vanish.
        if (flutter > 0) {
            const float side = std::cos((each.age * flutter + each.phase) * 360 * radians);
            half.y *= side < 0 ? std::min(side, -0.45f) : std::max(side, 0.45f);
        }
        Vec2 at = loose ? (home * Vec3(each.at)).XY() : each.at;
        // Added only when painting, so the swing, one in three seconds, never feeds back into the
        // flight.
        at.x += sway * std::sin((each.age / 3 + each.phase) * 360 * radians);
        const Vec2 flight = loose ? home.Direction(Vec3(each.speed)).XY() : each.speed;
        const float turn = (aims ? std::atan2(flight.y, flight.x) : 0) + each.angle * radians;
        const Vec2 x = Vec2(std::cos(turn), std::sin(turn)) * half.x;
        const Vec2 y = Vec2(-std::sin(turn), std::cos(turn)) * half.y;
        const Color tint = color * Over(colors, part, Color());
        const Painter::Corner corners[] = {{at - x + y, {0, 0}, tint},
                                           {at + x + y, {1, 0}, tint},
                                           {at + x - y, {1, 1}, tint},
                                           {at - x - y, {0, 1}, tint}};
        painter.Polygon(sprite && *sprite ? (*sprite)->picture : nullptr, corners);
    }
}

}  // namespace engine
