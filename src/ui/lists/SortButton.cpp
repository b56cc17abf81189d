/*
 * Gives one button of the panel its picture, its word and its state. SetRarity and SetBonusIcon
 * put an icon in place of the word, while SetElement and SetCharaType show one beside it. Several
 * methods write `interactable`, and the last call wins, so the lists of a club or a gacha must be
 * applied after SetCharaType.
 */
#include "ui/lists/SortButton.h"

#include "app/text/TextIds.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Strings.h"

using N7::Data::BonusType;
using N7::Data::ConstsSettings;

namespace N7::View::Thumb {

COMPONENT(SortButton)

void SortButton::MoveLabel(float way) {
    // The shift is relative, so it adds up: dressing a button twice by 20 would move its word by
    // 40.
    typeText->node->SetPosition(typeText->node->Position() + engine::Vec3(way, 0, 0));
}

void SortButton::ShowInstead(engine::Image& icon) {
    typeText->node->SetActive(false);
    icon.node->SetActive(true);
}

void SortButton::SetElement(const std::string& element) {
    MoveLabel(20);
    ElementIcon->node->SetActive(true);
    ElementIcon->sprite = engine::Sprite::Find("ui/element_" + engine::Lowered(element));
}

void SortButton::SetRarity(const std::string& rarity) {
    ShowInstead(*RarityIcon);
    RarityIcon->sprite = engine::Sprite::Find("ui/rarity_" + engine::Lowered(rarity));
}

void SortButton::SetBonusIcon(BonusType bonusType) {
    ShowInstead(*BonusIcon);
    // A bonus without a sprite of its own keeps the picture the icon already had. A negative
    // number becomes a huge index and fails the check too.
    if (const auto index = static_cast<size_t>(bonusType); index < bonusIconSprites.size())
        BonusIcon->sprite = bonusIconSprites[index];
}

void SortButton::SetCharaType(PlayerCharaType type) {
    if (type == PlayerCharaType::All) {
        SetTextDataId(Utils::TextData::IDs::All);
    } else {
        const auto id = static_cast<int64_t>(type);
        const auto character = N7::Data::MasterDataStore::GetCharacterCardData(id);
        // A character without data hides its button, which also takes it out of GetSortButtons.
        if (!character)
            return node->SetActive(false);
        SetText(N7::Data::OrEmpty(character->name));
        charaImage = Utils::ResourceUtil::GetCharacterOnOffIcon(type);
        if (charaImage.On) {
            MoveLabel(35);
            CharacterIcon->node->SetActive(true);
            ChangeCharaIcon(true);
        }
    }
    // "All" comes through here as well, so it can be pressed only if ConstsSettings answers true
    // for it.
    IsContainCharacter(ConstsSettings::IsContainCharacter(type));
}

void SortButton::IsContainCharacter(bool boo) {
    ContainIcon->node->SetActive(!boo);
    ToggleComponent().interactable = boo;
}

void SortButton::ChangeCharaIcon(bool isOn) {
    CharacterIcon->sprite = isOn ? charaImage.On : charaImage.Off;
}

bool SortButton::IsAmong(const std::vector<PlayerCharaType>& charaList) const {
    // ButtonType must be spelled exactly as WriteText spells the value.
    return std::ranges::any_of(charaList, [&](auto type) { return engine::WriteText(type) == ButtonType; });
}

void SortButton::SetActiveCharaInClubWorking(const std::vector<PlayerCharaType>& charaList) {
    // This only locks. A later list without the character does not free the button again.
    if (!IsAmong(charaList))
        return;
    ActiveIcon->node->SetActive(true);
    ToggleComponent().interactable = false;
}

void SortButton::SetSelectGachaChar(const std::vector<PlayerCharaType>& charaList) {
    // Overrides what SetCharaType found out about the player's cards. "All" is locked too unless
    // the list contains it.
    ContainIcon->node->SetActive(false);
    ToggleComponent().interactable = IsAmong(charaList);
}

void SortButton::SetSelectRarity(const std::vector<std::string>& rarityList) {
    ToggleComponent().interactable = std::ranges::find(rarityList, ButtonType) != rarityList.end();
}

}  // namespace N7::View::Thumb
