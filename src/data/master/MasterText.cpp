#include "data/master/MasterText.h"

#include "app/text/Format.h"

namespace N7::Data {
namespace {

std::string IdAndName(const auto& row) {
    return ::Format("id:{0},name:{1}", row.id, OrEmpty(row.name));
}

}  // namespace

std::string ToString(const MasterActiveSkillData& skill) {
    return IdAndName(skill);
}

std::string ToString(const MasterPassiveSkillData& skill) {
    return ::Format("id:{0},name:{1},detail{2}", skill.id, OrEmpty(skill.name), OrEmpty(skill.detail));
}

std::string ToString(const FieldSkillMasterData& skill) {
    return IdAndName(skill);
}

std::string ToString(const MasterSkillPartData& part) {
    return IdAndName(part);
}

std::string ToString(const MasterAdventureData& book) {
    return ::Format(
        "[MasterAdventureData: id:{0}, adv_id:{1}, category:{2}, category_id:{3}, sub_category:{4}, "
        "sub_category_id:{5}, chapter:{6}, chapter_id:{7}, name:{8}]",
        book.id, OrEmpty(book.file_id), OrEmpty(book.category), book.category_id, OrEmpty(book.sub_category),
        book.sub_category_id, OrEmpty(book.episode), book.episode_id, OrEmpty(book.name));
}

std::string ToString(const MasterBraveSystemComponentData& component) {
    return ::Format("[MasterBraveSystemComponentData: id:{0}, skill_category:{1}]", component.id,
                    component.skill_category);
}

std::string ToString(const MasterBraveSystemRecipeData& recipe) {
    return ::Format(
        "[MasterBraveSystemRecipeData: id:{0}, cost:{1}, resource_1_id:{2}, resource_1_amount:{3}, "
        "resource_2_id:{4}, resource_2_amount:{5}, resource_3_id:{6}, resource_3_amount:{7}]",
        recipe.id, recipe.cost, recipe.resource_1_id, recipe.resource_1_amount, recipe.resource_2_id,
        recipe.resource_2_amount, recipe.resource_3_id, recipe.resource_3_amount);
}

std::string ToString(const MasterBraveSystemSkillData& skill) {
    return ::Format(
        "[MasterBraveSystemSkillData: id={0}, category={1}, level={2}, brave_system_component_recipe_id={3}]",
        skill.id, skill.category, skill.level, skill.brave_system_component_recipe_id);
}

std::string ToString(const SpecialAttackCardsData& attack) {
    return ::Format("[SpecialAttackCardsData]{0},{1}", attack.id, attack.master_id);
}

std::string ToString(const SpecialAttackCharactersData& attack) {
    return ::Format("[SpecialAttackCharactersData]{0},{1}", attack.id, attack.master_id);
}

}  // namespace N7::Data
