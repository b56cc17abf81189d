#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Streams.h"

namespace engine {
class Canvas;
}

namespace N7::UI {

// Hears of every touch on the screen while a presentation runs. A modal one lets none of them through to what
// lies behind.
class FullScreenTap : public engine::Component {
public:
    MEMBERS(FullScreenTap, Component)

    static void ON(bool isModal);
    static void ON(engine::Color color, bool isModal);
    static void OFF();
    static engine::Stream<> OnTapObservable();

    static bool IsModal();
    static void SetModal(bool isModal);
    static engine::Canvas* Canvas();  // null while it is off

private:
    static FullScreenTap& Instance();
    void Open();
    void Close();

    engine::Ref<engine::Node> root;  // there while it is on
    engine::Ref<engine::Node> button;
    bool modal = false;
    engine::Subject<> onTap;
};

}  // namespace N7::UI
