#pragma once

#include <string>
#include <vector>

#include "assets/ResourceUtil.h"
#include "data/rules/BattleTypes.h"
#include "data/rules/BonusType.h"
#include "ui/lists/MenuButton.h"

namespace N7::View::Thumb {

// One choice of the sort and filter panel: a word, a picture, or both.
class SortButton : public MenuToggle {
public:
    using PlayerCharaType = Battle::BattleMain::PlayerCharaType;

    engine::Ref<engine::Image> RarityIcon, CharacterIcon, ElementIcon, BonusIcon;
    engine::Ref<engine::Image> ContainIcon;  // the player has no card of the character
    engine::Ref<engine::Image> ActiveIcon;   // the character is at work in the club
    std::vector<engine::Sprite> bonusIconSprites;
    MEMBERS(SortButton, MenuToggle, RarityIcon, CharacterIcon, ElementIcon, BonusIcon, ContainIcon,
            ActiveIcon, bonusIconSprites)

    bool isAll = false;      // stands for "no filter"
    std::string ButtonType;  // the name of its value

    void SetElement(const std::string& element);
    void SetRarity(const std::string& rarity);
    void SetBonusIcon(N7::Data::BonusType bonusType);
    void SetCharaType(PlayerCharaType type);
    void IsContainCharacter(bool boo);
    void ChangeCharaIcon(bool isOn);
    void SetActiveCharaInClubWorking(const std::vector<PlayerCharaType>& charaList);
    // What a gacha offers can be chosen, whether or not the player has it.
    void SetSelectGachaChar(const std::vector<PlayerCharaType>& charaList);
    void SetSelectRarity(const std::vector<std::string>& rarityList);

private:
    bool IsAmong(const std::vector<PlayerCharaType>& charaList) const;
    void ShowInstead(engine::Image& icon);
    void MoveLabel(float way);

    Utils::ResourceUtil::OnOffImage charaImage;
};

}  // namespace N7::View::Thumb
