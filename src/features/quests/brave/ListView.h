#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Layout.h"
#include "features/quests/brave/BraveViews.h"

namespace N7::BraveSystem {

class RootController;

// The player's lessons, each with the price of its next level, and his coins.
class ListView : public engine::Component {
public:
    using Components = engine::OrderedMap<int64_t, Lesson>;

    engine::Ref<engine::Node> content;
    engine::Template row;
    engine::Ref<ResourceView> braveCoinView;
    MEMBERS(ListView, Component, required(content, row, braveCoinView))

    void Setup(const std::vector<Lesson>& list);
    void Setup(Components map);
    // Asks whether to deepen the lesson of that row.
    void ShowDetail(const ItemView& item);
    // Shows what a lesson has become, here and in the dialog that asked.
    void OnCompleteEnhacement(const Lesson& data);

    void OnCreate() override;

private:
    RootController& Controller() const;

    Components components;
    engine::Ref<ConfirmDialog> confirmDialog;
};

}  // namespace N7::BraveSystem
