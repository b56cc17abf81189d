#pragma once

#include "data/rules/BattleTypes.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace N7::Familiarity {

using Battle::BattleMain::PlayerCharaType;

// A face, and the name on a board of that character's colour: the template Familiarity/Chip.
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

}  // namespace N7::Familiarity
