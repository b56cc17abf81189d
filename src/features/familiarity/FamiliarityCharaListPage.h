#pragma once

#include <span>

#include "data/rules/BattleTypes.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "ui/widgets/BasePage.h"

namespace N7::Familiarity {

using Battle::BattleMain::PlayerCharaType;

// A face, and the name on a board of that character's colour.
class FamiliarityCharaItemView : public engine::Component {
public:
    engine::Ref<engine::Text> name;
    engine::Ref<engine::Image> CharacterIcon, nameBoard, nameBoardOutline;
    engine::Ref<engine::Button> button;
    MEMBERS(FamiliarityCharaItemView, Component, required(name, CharacterIcon, nameBoard, nameBoardOutline),
            button)

    void Setup(PlayerCharaType chara);
    void Setup(int64_t chara_id) { Setup(static_cast<PlayerCharaType>(chara_id)); }
};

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
