#pragma once

#include "features/growth/enhancement/BaseCardInfoView.h"

namespace N7::Data {
struct MasterEnhancementItemData;
}

namespace N7::Card::Enhancement {

// What a meal has done to a card: the bar runs through the levels, and the numbers follow it.
class ResultInfoView : public BaseCardInfoView {
public:
    engine::Ref<engine::Text> afterSkillLv, afterActiveSkillLv;
    MEMBERS(ResultInfoView, BaseCardInfoView, required(afterSkillLv, afterActiveSkillLv))

    void SetData(const Data::CardData& newCard, const Data::CardData& oldCard,
                 const Data::MasterEnhancementItemData& itemData);
    // The index of each part of the bar that has been filled, and how many there are.
    engine::Stream<std::tuple<int, int>> OnFinishFillBarAsObservable() const {
        return expFill->OnFinishFillBarAsObservable();
    }
    // Straight to the end.
    void TapScreen();
    // Then the bar does not run.
    bool WasAtLastLevel() const;

private:
    void SetSkillData(const Data::MasterEnhancementItemData& itemData);
    void DoBarProgress(int index, int count);
    void ShowValues(int level, int exp, const Data::CardData& stats);
    void OnFinishFillBar();

    Data::CardData startCard, endCard;
    float progLevel = 0;
};

}  // namespace N7::Card::Enhancement
