#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"

namespace engine {

// Many small pictures that fly out, change and fade: a stream, a burst, or both. Ranges ("0.5 1") draw a
// value for each particle; lists ("0 1 0.2") are run through over its life. Distances are the node's own
// units. Switching the node on begins anew.
class Particles : public WorldGraphic {
public:
    std::vector<Sprite> sprites;  // each particle takes one of them
    bool emits = true;            // false: waits for Play
    float rate = 0;               // new ones a second
    int burst = 0;                // at once at the beginning
    float seconds = 0;            // how long the stream lasts; 0: until Stop
    float delay = 0;              // seconds from Play to the beginning
    float ahead = 0;              // begins as if it had run so long already
    bool realTime = false;        // also while the game stands still
    bool loose = false;           // what is out stays behind when the node moves

    Vec2 area;             // where they begin, around the pivot; without it, all over the node's rectangle
    float direction = 90;  // degrees: 0 to the right, 90 up
    float spread = 360;    // degrees, half to each side
    Vec2 life{1, 1};       // seconds
    Vec2 speed{0, 0};      // units a second
    Vec2 size{20, 20};     // of the longer side
    Vec2 angle{0, 0};      // degrees at the beginning
    Vec2 spin{0, 0};       // degrees a second
    Vec2 gravity;          // change of speed in a second
    float drag = 0;        // share of the speed that is lost in a second
    bool aims = false;     // turned to where it flies
    float sway = 0;        // like a falling leaf: so far to both sides
    float flutter = 0;     // turns over, so often a second

    std::vector<float> sizes;   // factors over life
    std::vector<Color> colors;  // over life, times the graphic's color

    MEMBERS(Particles, WorldGraphic, sprites, emits, rate, burst, seconds, delay, ahead, realTime, loose,
            area, direction, spread, life, speed, size, angle, spin, gravity, drag, aims, sway, flutter,
            sizes, colors)
    ACTIONS(Play, Stop, Clear, Burst)

    void Play();  // from the beginning; those in the air fly on
    void Stop();  // no new ones
    void Clear();
    void Burst(int count);
    bool IsEmitting() const { return emitting; }
    bool IsAnyLeft() const { return emitting || !all.empty(); }

    void OnEnable() override;
    void OnLateUpdate() override;
    void Paint(Painter& painter) override;
    uint64_t Look() const override;

private:
    struct Particle {
        Vec2 at, speed;
        float age, life, size, angle, spin, phase;
        uint32_t sprite;
    };

    void Advance(float seconds);
    void Emit(float age);

    std::vector<Particle> all;
    bool emitting = false;
    bool begins = false;
    float waited = 0;
    float elapsed = 0;
    float due = 0;  // parts of the next one
};

}  // namespace engine
