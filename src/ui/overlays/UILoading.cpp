/*
 * Shows a loading sign over a node and, while it is there, disables the node's control and hides
 * the items in controllingItem. The sign is built from two templates at the first SetLoading and
 * reused after that.
 */
#include "ui/overlays/UILoading.h"

#include "engine/controls/Control.h"
#include "engine/draw/Image.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace N7::Utils {

COMPONENT(UILoading)

UILoading& UILoading::CoverScreen(engine::Node& canvas) {
    engine::Node& cover = engine::CreateNode("Cover", &canvas);
    cover.FillParent();
    auto& loading = cover.Add<UILoading>();
    // Must be set before SetLoading, since CreateItem reads the shade just once, when it builds
    // the sign.
    loading.shade = {0, 0, 0, 0.5f};
    loading.SetLoading(true);
    return loading;
}

void UILoading::SetLoading(bool show) {
    if (auto* control = node->Get<engine::Control>())
        control->interactable = !show;
    if (!loadingItem)
        CreateItem();
    loadingItem->SetActive(show);
    activeChanged.Send(show);
    for (const auto& item : controllingItem)
        if (item)
            item->SetActive(!show);
}

bool UILoading::IsActive() const {
    return loadingItem && loadingItem->IsActive();
}

void UILoading::CreateItem() {
    engine::Node& item = engine::Instantiate(engine::LoadTemplate("Layouts/Prefabs/Loading/Loading"), node);
    item.name = "loading[auto]";
    item.FillParent();
    item.Child("Shade")->Get<engine::Image>()->color = shade;
    engine::Node& effect =
        engine::Instantiate(engine::LoadTemplate("Effects/Prefabs/Edit_Home_Common_004"), &item);
    // The effect is made smaller where it doesn't fit, but not larger: in an item of 100 by 60, an
    // effect 120 high gets the scale 0.5.
    const float room = std::min(item.Size().x, item.Size().y) / effect.Size().y;
    if (room < 1)
        effect.SetScale({room, room, 1});
    loadingItem = &item;
}

}  // namespace N7::Utils
