#pragma once

#include "engine/controls/Swipe.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

// A small screen of 1600 x 1080 that real touches reach: canvas units are pixels.
struct TouchScreen {
    engine::World world;
    engine::Node* canvas;
    double frame = 0.02, report = engine::Swipe::usual;  // seconds; see Swipe.h

    explicit TouchScreen(const std::string& inside) {
        const auto original = engine::Layout::ReadTemplate(
            "<template><node name=\"Canvas\"><EventSystem/><Canvas/>" + inside + "</node></template>",
            "t.xml");
        canvas = &engine::Instantiate(*original);
        canvas->name = "Canvas";
        Frames(1);
    }

    engine::Node& At(std::string_view path) const { return *canvas->Child(path); }
    template <class T>
    T& Get(std::string_view path) const {
        return *At(path).Get<T>();
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i)
            world.Frame(frame);
    }
    static engine::Vec2 PointOf(const engine::Node& node) {
        return engine::LocalToScreen(node, node.LocalRect().Center());
    }

    void Tap(std::string_view path) { Tap(PointOf(At(path))); }
    void Tap(engine::Vec2 point) {
        engine::Input::Press(point);
        Frames(1);
        engine::Input::Release(point);
        Frames(1);
    }
    // As fast as 1000 pixels in a second; the finger still moves as it lets go.
    void Drag(engine::Vec2 from, engine::Vec2 way) {
        engine::Swipe swipe(from, from + way, way.Length() / 1000, report);
        while (swipe.Report(frame))
            Frames(1);
    }
    // The same way, but the finger rests there, and stays.
    void Hold(engine::Vec2 from, engine::Vec2 way) {
        const double seconds = way.Length() / 1000;
        engine::Swipe swipe(from, from + way, seconds, report, 60);
        for (double passed = 0; passed < seconds + 2 * frame; passed += frame) {
            swipe.Report(frame);
            Frames(1);
        }
    }
};
