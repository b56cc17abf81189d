#include "ui/widgets/WindowResizer.h"

#include "engine/scene/Node.h"
#include "engine/scene/World.h"
#include "screens/Neighbours.h"

namespace N7::Utils {

COMPONENT(WindowResizer)

namespace {

// Screens without the bars leave room for those of the last one that had them.
struct Bars {
    float top = 0, bottom = 0;
};
engine::Global<Bars> cached;

}  // namespace

void WindowResizer::OnStart() {
    const auto& around = Scene::Neighbours::Instance();
    if (around.header)
        cached->top = around.header->Height();
    if (around.footer)
        cached->bottom = around.footer->Height();
    TopDisplacement = cached->top;
    BottomDisplacement = cached->bottom;
    engine::Anchoring place = node->GetAnchoring();
    place.size.y -= TopDisplacement + BottomDisplacement;
    place.at.y -= (TopDisplacement - BottomDisplacement) / 2;
    node->SetAnchoring(place);
}

}  // namespace N7::Utils
