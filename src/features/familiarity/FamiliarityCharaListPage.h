#pragma once

#include <span>

#include "engine/scene/Layout.h"
#include "features/common/FamiliarityCharaItemView.h"
#include "ui/widgets/BasePage.h"

namespace N7::Familiarity {

// The characters of one town.
class FamiliarityCharaGroupView : public engine::Component {
public:
    engine::Template chipTemplate;
    engine::Ref<engine::Node> container;
    MEMBERS(FamiliarityCharaGroupView, Component, required(chipTemplate, container))

    void Setup(std::span<const PlayerCharaType> charaList);
    engine::Stream<int> AsTapThumbnailObservable() const { return onTap; }

private:
    engine::Subject<int> onTap;
};

// All characters; a tap leads to the pairs of one.
class FamiliarityCharaListPage : public Card::BasePage {
public:
    engine::Ref<engine::Node> container;
    std::vector<engine::Ref<FamiliarityCharaGroupView>> groupViews;
    MEMBERS(FamiliarityCharaListPage, BasePage, required(container, groupViews))

    // The ids of all who can be partners, group by group.
    static const std::vector<int64_t>& GetCharaMap();

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

private:
    void Setup();
};

}  // namespace N7::Familiarity
