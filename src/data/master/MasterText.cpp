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
