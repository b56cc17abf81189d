#pragma once

#include "features/growth/evolution/CardInfoDisplay.h"
#include "scenario/stage/EffectParts.h"

namespace N7::Card::Evolution {

// A card that has evolved, beside its old values. The new mark flashes, and the new slot unlocks.
class ResultCardInfoDisplay : public CardInfoDisplay {
public:
    engine::Ref<engine::Text> beforeLvLabel, beforeHpLabel, beforeAtkLabel, beforeWeightLabel, beforeAglLabel,
        beforeCrtLabel;
    std::vector<engine::Ref<engine::Node>> evoIconFlash, limitBreakFlash;
    engine::Ref<pemmit::Scenario::Effect::TimelineCallbacker> timelineCallback;
    MEMBERS(ResultCardInfoDisplay, CardInfoDisplay,
            required(beforeLvLabel, beforeHpLabel, beforeAtkLabel, beforeWeightLabel, beforeAglLabel,
                     beforeCrtLabel, evoIconFlash, limitBreakFlash, timelineCallback))

    void SetData(const Data::CardData& card, const Data::CardData& oldCard);

private:
    void SetOldStatus(const Data::CardData& oldCard);
    void SetEvolIcon(const Data::CardData& card) override;
    void SetSlot(const Data::CardData& card) override;
};

}  // namespace N7::Card::Evolution
