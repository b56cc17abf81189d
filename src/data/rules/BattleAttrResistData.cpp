/*
 * Turns resistances in percent into a factor and applies it to damage. The element and the attack
 * type each pick one field, Rate makes a factor of it, and the ResistDamage overloads multiply by
 * that factor and convert back to a whole number through ToInt. Nothing is stored on the way, so
 * calls may come in any order.
 */
#include "data/rules/BattleAttrResistData.h"

#include "data/rules/Rounding.h"

namespace N7::Data {

using Battle::BattleMain::AttackType;
using Battle::BattleMain::AttributeType;

namespace {

// Zero and negative resistances give 1, so a negative value does not raise the damage. A
// resistance of 100 gives 0.
float Rate(int32_t resistance) {
    return resistance >= 1 ? static_cast<float>(100 - int64_t{resistance}) / 100 : 1;
}

int32_t Damage(int32_t damage, float rate) {
    return ToInt(rate * static_cast<float>(damage));
}

}  // namespace

float BattleAttrResistData::ResistRate(AttributeType attribute) const {
    switch (attribute) {
        case AttributeType::NONE:
            return Rate(element_normal);
        case AttributeType::RED:
            return Rate(element_red);
        case AttributeType::BLUE:
            return Rate(element_blue);
        case AttributeType::GREEN:
            return Rate(element_green);
        case AttributeType::YELLOW:
            return Rate(element_yellow);
        case AttributeType::PURPLE:
            return Rate(element_purple);
    }
    // Reached only by a number that has no enumerator, which then meets no resistance.
    return 1;
}

float BattleAttrResistData::ResistRate(AttackType attack) const {
    switch (attack) {
        case AttackType::SHORT:
            return Rate(type_short);
        case AttackType::MIDLE:
            return Rate(type_middle);
        case AttackType::LONG:
            return Rate(type_long);
        default:
            return 1;
    }
}

// The two shares multiply, they do not add up: resistances of 30 and 20 leave 0.7 * 0.8 = 0.56,
// not 0.5. ResistDamage converts to a whole number once, after both are applied.
float BattleAttrResistData::ResistRate(AttributeType attribute, AttackType attack) const {
    return ResistRate(attribute) * ResistRate(attack);
}

int32_t BattleAttrResistData::ResistDamage(int32_t damage, AttributeType attribute) const {
    return Damage(damage, ResistRate(attribute));
}

int32_t BattleAttrResistData::ResistDamage(int32_t damage, AttackType attack) const {
    return Damage(damage, ResistRate(attack));
}

int32_t BattleAttrResistData::ResistDamage(int32_t damage, AttributeType attribute, AttackType attack) const {
    return Damage(damage, ResistRate(attribute, attack));
}

std::string BattleAttrResistData::ToString() const {
    std::string text = "== AttrResistances ==";
    for (const auto& member : engine::ClassOf<BattleAttrResistData>().members)
        text += "\n" + std::string(member.name) + " : " + engine::WriteText(member.type(), member.In(this));
    return text;
}

}  // namespace N7::Data
