#pragma once

#include "engine/controls/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

// A small screen of 1600 x 1080 that real touches reach: canvas units are pixels.
struct TouchScreen {
    engine::World world;
    engine::Node* canvas;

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
            world.Frame(0.02);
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
    // Lets go unless `hold` is set; takes a frame for each 20 pixels.
    void Drag(engine::Vec2 from, engine::Vec2 way) {
        Hold(from, way);
        engine::Input::Release(from + way);
        Frames(1);
    }
    void Hold(engine::Vec2 from, engine::Vec2 way) {
        engine::Input::Press(from);
        Frames(1);
        const int steps = std::max(1, static_cast<int>(way.Length() / 20));
        for (int i = 1; i <= steps; ++i) {
            engine::Input::Move(from + way * (static_cast<float>(i) / steps));
            Frames(1);
        }
    }
};
