/*
 * Turns the even course of time, a part from 0 to 1, into the part of the way that a movement has
 * covered. Eased() splits an ease's number into a curve and one of three forms, and takes the
 * second and third by mirroring what In() gives. EaseOf() finds an ease by its name and falls back
 * to number 0.
 */
#include <cmath>

#include "engine/motion/Tween.h"

namespace engine {
namespace {

constexpr float overshoot = 1.70158f, turn = 6.2831853f;

// Falls onto 1 and bounces off it, in four arcs that meet at 1: at p = 1 / 2.75 the first gives
// 7.5625 / 2.75² = 1.
float Bounce(float p) {
    constexpr float steep = 7.5625f, width = 2.75f;
    const auto arc = [p](float middle, float floor) {
        return steep * (p - middle / width) * (p - middle / width) + floor;
    };
    if (p < 1 / width)
        return arc(0, 0);
    if (p < 2 / width)
        return arc(1.5f, 0.75f);
    if (p < 2.5f / width)
        return arc(2.25f, 0.9375f);
    return arc(2.625f, 0.984375f);
}

float Elastic(float p, float period) {
    // Shifts the wave so that it is exactly 1 at p = 1.
    const float shift = period / turn * std::asin(1 / overshoot);
    return -overshoot * std::exp2(10 * (p - 1)) * std::sin((p - 1 - shift) * turn / period);
}

float Back(float p, float reach) {
    return p * p * ((reach + 1) * p - reach);
}

// The eases come in threes: in, out, in and out. All follow from the first form.
enum class Curve { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };

float In(Curve curve, float p, bool half) {
    switch (curve) {
        case Curve::Sine:
            return 1 - std::cos(p * turn / 4);
        case Curve::Quad:
            return p * p;
        case Curve::Cubic:
            return p * p * p;
        case Curve::Quart:
            return p * p * p * p;
        case Curve::Quint:
            return p * p * p * p * p;
        case Curve::Expo:
            return std::exp2(10 * (p - 1));
        case Curve::Circ:
            return 1 - std::sqrt(1 - p * p);
        case Curve::Elastic:
            return Elastic(p, half ? 0.45f : 0.3f);
        case Curve::Back:
            return Back(p, half ? overshoot * 1.525f : overshoot);
        case Curve::Bounce:
            return 1 - Bounce(1 - p);
    }
    return p;
}

}  // namespace

// Returning the ends early also keeps them exact: Expo alone would give 2^-10 at 0.
float Eased(Ease ease, float p) {
    // Beyond its ends a movement goes on straight: a sequence's own ease may lead there.
    if (ease == Ease::Linear || p <= 0 || p >= 1)
        return p;
    // Linear is 0 and stands outside the threes. OutBack is 26, so number is 25: curve 8, Back,
    // form 1, out.
    const int number = static_cast<int>(ease) - 1;
    const auto curve = static_cast<Curve>(number / 3);
    switch (number % 3) {
        case 0:
            return In(curve, p, false);
        case 1:
            return 1 - In(curve, 1 - p, false);
        default:
            // InOutQuad at 0.75 takes In(0.5) = 0.25, which gives 1 - 0.125 = 0.875.
            return p < 0.5f ? In(curve, 2 * p, true) / 2 : 1 - In(curve, 2 - 2 * p, true) / 2;
    }
}

Ease EaseOf(std::string_view name) {
    return static_cast<Ease>(NamesOf(Ease()).Value(name).value_or(0));
}

}  // namespace engine
