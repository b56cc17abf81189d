/*
 * Fills a character chip with face, name and board colours, all looked up from the character's id.
 */
#include "features/common/FamiliarityCharaItemView.h"

#include "assets/ResourceUtil.h"
#include "battle/kernel/BattleConstants.h"
#include "data/rules/ConstsSettings.h"

namespace N7::Familiarity {

namespace {

// Text size handed to CharaName for the suffix of the name.
constexpr int SuffixSize = 24;

}  // namespace

COMPONENT(FamiliarityCharaItemView)

void FamiliarityCharaItemView::Setup(PlayerCharaType chara) {
    // Without a face for this character, the icon keeps the sprite it had.
    if (const engine::Sprite face = Utils::ResourceUtil::GetCharacterOnOffIcon(chara).On)
        CharacterIcon->sprite = face;
    name->text = Battle::BattleConstants::CharaName(chara, SuffixSize);
    nameBoard->color = Data::ConstsSettings::GetCharaNameBoardColor(chara);
    nameBoardOutline->color = Data::ConstsSettings::GetCharaNameBoardOutlineColor(chara);
}

}  // namespace N7::Familiarity
