#pragma once

#include <string>

#include "data/master/AdventureTables.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/EventTables.h"
#include "data/master/SkillTables.h"

namespace N7::Data {

// Rows in one line, for the log. ConvertUtil::DumpObject tells all of any row.
std::string ToString(const MasterActiveSkillData& skill);
std::string ToString(const MasterPassiveSkillData& skill);
std::string ToString(const FieldSkillMasterData& skill);
std::string ToString(const MasterSkillPartData& part);
std::string ToString(const MasterAdventureData& book);
std::string ToString(const MasterBraveSystemComponentData& component);
std::string ToString(const MasterBraveSystemRecipeData& recipe);
std::string ToString(const MasterBraveSystemSkillData& skill);
std::string ToString(const SpecialAttackCardsData& attack);
std::string ToString(const SpecialAttackCharactersData& attack);

}  // namespace N7::Data
