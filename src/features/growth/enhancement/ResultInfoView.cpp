/*
 * Plays what a meal did to a card. SetData stores both states, shows the old one and starts the
 * bar; each filled part calls DoBarProgress, which moves the numbers on until OnFinishFillBar
 * writes the final ones. TapScreen jumps to the same end. A card that was already at its last
 * level only has its skills compared.
 */
#include "features/growth/enhancement/ResultInfoView.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/rules/LogicUtil.h"
#include "features/growth/enhancement/EnhancementRules.h"

namespace N7::Card::Enhancement {

using namespace Data;
using Utils::LogicUtil;

COMPONENT(ResultInfoView)

void ResultInfoView::SetData(const CardData& newCard, const CardData& oldCard,
                             const MasterEnhancementItemData& itemData) {
    // Both states are stored first, because WasAtLastLevel, SetSkillData and the later steps of
    // the bar read them.
    startCard = oldCard;
    endCard = newCard;
    SetBefore(oldCard);
    SetSkillData(itemData);
    IsMaxView(WasAtLastLevel());
    if (WasAtLastLevel())
        return;

    CompareStats(oldCard, newCard);
    ShowValues(oldCard.level, oldCard.exp, oldCard);
    const int maxLevel = oldCard.MasterData()->max_level;
    // With a last level of 50 the bar's target is 49.999, so it ends full at the top.
    progLevel = newCard.level >= maxLevel ? static_cast<float>(maxLevel - 1) + Rules::FullBar
                                          : Rules::BarValue(newCard);
    OnFinishFillBarAsObservable().Subscribe(this, [this](const std::tuple<int, int>& step) {
        DoBarProgress(std::get<0>(step), std::get<1>(step));
    });
    expFill->SetValue(Rules::BarValue(oldCard));
    expFill->Progress(progLevel, 2, false, true);
}

bool ResultInfoView::WasAtLastLevel() const {
    return startCard.level >= startCard.MasterData()->max_level;
}

void ResultInfoView::SetSkillData(const MasterEnhancementItemData& itemData) {
    // The names cross over: skillContainer belongs to the active skill and activeContainer to the
    // support skill. The arrows below follow the same pairing.
    skillContainer->SetActive(itemData.IsActiveSkillItem());
    activeContainer->SetActive(itemData.IsSupportSkillItem());
    FillGap();
    SetParam(startCard.active_skill_level, endCard.active_skill_level, *arrows->arrowSkill, *afterSkillLv,
             ColorPreset::Green);
    SetParam(startCard.support_skill_level, endCard.support_skill_level, *arrows->arrowActiveSkill,
             *afterActiveSkillLv, ColorPreset::Green);
}

void ResultInfoView::DoBarProgress(int index, int count) {
    // From level 3 to 5 the bar has three parts. Index 0 shows level 4, index 1 already shows the
    // final values while the last part fills, and index 2 finishes.
    if (index + 1 >= count)
        return OnFinishFillBar();
    if (index + 2 == count)
        return ShowValues(endCard.level, endCard.exp, endCard);
    const int passed = startCard.level + index;
    // The next level begins one above max_exp of the level just passed, so that sum is the total
    // shown at the step.
    const auto row = LogicUtil::GetExpFromLevel(startCard.MasterData()->level_category, passed);
    ShowValues(passed + 1, row->max_exp + 1, LogicUtil::CalcParamByLevel(passed + 1, startCard));
}

void ResultInfoView::ShowValues(int level, int exp, const CardData& stats) {
    SetAfterLevel(level, startCard.MasterData()->max_level);
    expUp->text = ::Format("+{0}", exp - startCard.exp);
    afterHp->text = std::to_string(stats.hit_point);
    afterAtk->text = std::to_string(stats.attack);
}

void ResultInfoView::OnFinishFillBar() {
    ShowValues(endCard.level, endCard.exp, endCard);
    // A tap and the bar's last part can both lead here; once the full mark is active, its fade
    // isn't started again.
    if (endCard.level < startCard.MasterData()->max_level || expMaxFill->node->IsActive())
        return;
    expMaxFill->node->SetActive(true);
    expMaxFill->color.a = 0;
    engine::FadeTo(expMaxFill, 1, 0.2f).Delayed(0.8f);
}

void ResultInfoView::TapScreen() {
    if (WasAtLastLevel())
        return;
    // The bar is stopped before its end value is set, so that the running animation can't move it
    // away again.
    expFill->StopAnimation();
    OnFinishFillBar();
    expFill->SetValue(progLevel);
}

}  // namespace N7::Card::Enhancement
