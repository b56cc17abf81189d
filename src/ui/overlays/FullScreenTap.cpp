/*
 * Keeps one component on a node that outlives scene changes, while the layout that catches the
 * taps is made by each ON and destroyed by OFF. Taps go from the layout's TapCatcher to onTap,
 * which belongs to the component, so listeners may subscribe before ON and stay through several
 * rounds. OFF, IsModal and Canvas do not create the component; the other calls do.
 */
#include "ui/overlays/FullScreenTap.h"

#include "engine/controls/Button.h"
#include "engine/controls/Gestures.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace N7::UI {
namespace {
engine::Global<engine::Ref<FullScreenTap>> instance;
}

COMPONENT(FullScreenTap)

FullScreenTap& FullScreenTap::Instance() {
    if (!*instance) {
        engine::Node& catcher = engine::CreateNode("FullScreenTap");
        engine::Scenes::Keep(&catcher);
        *instance = &catcher.Add<FullScreenTap>();
    }
    return **instance;
}

void FullScreenTap::ON(bool isModal) {
    // Open has to come first: it resets modal through Close and makes the button that SetModal
    // switches.
    Instance().Open();
    SetModal(isModal);
}

void FullScreenTap::ON(engine::Color color, bool isModal) {
    ON(isModal);
    Instance().button->Get<engine::Image>()->color = color;
}

void FullScreenTap::OFF() {
    if (*instance)
        (*instance)->Close();
}

engine::Stream<> FullScreenTap::OnTapObservable() {
    return Instance().onTap;
}

bool FullScreenTap::IsModal() {
    return *instance && (*instance)->modal;
}

void FullScreenTap::SetModal(bool isModal) {
    FullScreenTap& self = Instance();
    self.modal = isModal;
    if (self.button)
        self.button->SetActive(isModal);
}

engine::Canvas* FullScreenTap::Canvas() {
    return *instance && (*instance)->root ? (*instance)->root->GetInChildren<engine::Canvas>() : nullptr;
}

void FullScreenTap::Open() {
    // A second ON replaces the layout, so there are not two that report the same tap.
    Close();
    root = &engine::Instantiate(engine::LoadTemplate("Layouts/Prefabs/Common/FullScreenTap"), node);
    button = root->GetInChildren<engine::Button>(true)->node;
    root->GetInChildren<engine::TapCatcher>()->Tapped().Subscribe(this, [this] { onTap.Send(); });
}

void FullScreenTap::Close() {
    if (root)
        engine::Destroy(root);
    modal = false;
}

}  // namespace N7::UI
