/*
 * Builds rows of skill part data for tests without touching the tables: a short chain of calls
 * fills a MasterSkillPartData, and Made() turns it into the SkillPartInfo that battle code works
 * with. The free functions are starting points for common parts, such as changed stats, ailments
 * and pauses. Each link of the chain returns a changed copy, so one row can be kept, varied and
 * used again.
 */
#pragma once

#include "battle/skills/SkillPartInfo.h"
#include "data/master/SkillTables.h"

namespace Battle {

// The row of a skill part, told in a line: Lowering(BuffStatus::Attack).Lasting(5).Made().
struct PartRow : N7::Data::MasterSkillPartData {
    PartRow(SkillPartType type, float amount, SkillAreaType area = SkillAreaType::ALL) {
        // One counter serves the whole test program, so a newly built row gets an id of its own
        // from 9001 up. With() copies the id along: variants of a row count as the same part by
        // id.
        static int64_t nextId = 9000;
        id = ++nextId;
        part_type = static_cast<int>(type);
        area_type = static_cast<int>(area);
        target_side = static_cast<int>(TargetSide::UN_SELF);
        value_type = static_cast<int>(SkillAttackType::NORMAL);
        value = amount;
    }

    template <class Column, class Value>
    PartRow With(Column MasterSkillPartData::*column, Value content) const {
        PartRow changed = *this;
        changed.*column = static_cast<Column>(content);
        return changed;
    }
    PartRow Lasting(float seconds) const { return With(&PartRow::effect_time, seconds); }
    PartRow Reaching(SkillAreaType area) const { return With(&PartRow::area_type, area); }
    PartRow Friendly() const { return With(&PartRow::target_side, TargetSide::SELF); }
    PartRow Fixed() const { return With(&PartRow::value_type, SkillAttackType::FIX); }

    engine::Shared<SkillPartInfo> Made() const {
        return engine::MakeShared<SkillPartInfo>(std::make_shared<const MasterSkillPartData>(*this), 1, 1);
    }
};

inline PartRow StatBuff(BuffStatus stat, float value, BuffType kind = BuffType::CoefBuff) {
    return PartRow(SkillPartType::BUFF, value)
        .With(&PartRow::buff_type, kind)
        .With(&PartRow::buff_status, stat)
        .Lasting(100);
}

inline PartRow Lowering(BuffStatus stat) {
    return StatBuff(stat, -0.5f);
}

inline PartRow Ailment(AilmentType type, float value = 1) {
    // The stat given to StatBuff is a mere placeholder. Stats and ailments share the column
    // buff_status, and With() overwrites it with the number of the ailment.
    return StatBuff({}, value, BuffType::AilmentBuff).With(&PartRow::buff_status, type);
}

inline PartRow Pause(float seconds) {
    return PartRow(SkillPartType::SKILL_PARTS_WAIT, 0, SkillAreaType::NONE).Lasting(seconds);
}

}  // namespace Battle
