#include "features/common/SkillInfoDisplay.h"

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/rules/ConstsSettings.h"

using namespace N7::Data;

COMPONENT(SkillInfoDisplay)

void SkillInfoDisplay::SetData(SkillCategory category, const std::string& name, const std::string& detail,
                               int level, Element element) {
    nameLabel->text = level >= 1 ? name + " Lv." + std::to_string(level) : name;
    detailLabel->text = detail;
    categoryLabel->text = N7::Utils::TextData::Get(SkillSettings::displayNames.at(category)).text;
    const size_t look = element == Element::All ? static_cast<size_t>(category) - 1 : iconSprite.size() - 1;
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
