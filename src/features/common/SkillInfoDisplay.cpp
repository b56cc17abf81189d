/*
 * Draws a skill's name, detail and kind with a matching icon and board, and resets the badges of a
 * skill dialog. For a support skill, SetSupportSkillData takes id, level and element from the
 * card, SetSupportSkillId looks the skill up, and SetData passes the result to SetText and
 * SetTexture.
 */
#include "features/common/SkillInfoDisplay.h"

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/rules/ConstsSettings.h"

using namespace N7::Data;

COMPONENT(SkillInfoDisplay)
COMPONENT(SkillModal)

void SkillInfoDisplay::SetData(SkillCategory category, const std::string& name, const std::string& detail,
                               int level, Element element) {
    SetText(category, name, detail, level);
    // Categories count from 1 and sprites from 0, so category 1 takes sprite 0. Any single element
    // takes the last sprite instead.
    SetTexture(element == Element::All ? static_cast<size_t>(category) - 1 : iconSprite.size() - 1, element);
}

void SkillInfoDisplay::SetText(SkillCategory category, const std::string& name, const std::string& detail,
                               int level) {
    nameLabel->text = level >= 1 ? name + " Lv." + std::to_string(level) : name;
    detailLabel->text = detail;
    categoryLabel->text = N7::Utils::TextData::Get(SkillSettings::displayNames.at(category)).text;
}

void SkillInfoDisplay::SetTexture(size_t look, Element element) {
    // Both lists need an entry at this index, or at() throws.
    categoryIcon->sprite = iconSprite.at(look);
    categoryBoard->sprite = bordSprite.at(look);
    if (element != Element::All)
        categoryBoard->color = ConstsSettings::colors.at(element);
}

void SkillInfoDisplay::SetSupportSkillData(const CardData& card) {
    const auto master = card.MasterData();
    SetSupportSkillId(master->support_skill_id, card.support_skill_level,
                      static_cast<Element>(master->element));
}

void SkillInfoDisplay::SetSupportSkillId(int64_t id, int level, Element element) {
    if (const auto skill = MasterDataStore::GetPassiveSkillData(id))
        SetData(SkillCategory::Support, OrEmpty(skill->name), skill->ReplaceInfo(skill->detail, level), level,
                element);
}

void SkillModal::Setup() {
    for (size_t i = 0; i < elements.size(); ++i)
        if (elements[i])
            elements[i]->SetActive(i == static_cast<size_t>(Element::All));
}
