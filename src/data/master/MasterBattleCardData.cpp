/*
 * Turns the two enumeration texts of a fighter into values through one shared lookup, which logs
 * an unknown name and carries on with a default.
 */
#include "data/master/MasterBattleCardData.h"

#include "engine/base/Log.h"

namespace N7::Data {
namespace {

template <class Enum>
Enum Named(const std::string& name, const char* enumeration, Enum otherwise) {
    // `otherwise` is both default and result: a known name overwrites it, an unknown one leaves
    // the caller's choice to be returned.
    if (!engine::ReadText(otherwise, name))
        engine::LogError(name + " is not a member of the " + enumeration + " enum!");
    return otherwise;
}

}  // namespace

Battle::BattleMain::PlayerCharaType MasterBattleCardData::CharaType() const {
    return Named(chara_type, "DummyPlayerCharaType", Battle::BattleMain::PlayerCharaType::CAST_01);
}

Battle::BattleMain::AttributeType MasterBattleCardData::AttributeType() const {
    return Named(attribute_type, "AttributeType", Battle::BattleMain::AttributeType::NONE);
}

}  // namespace N7::Data
