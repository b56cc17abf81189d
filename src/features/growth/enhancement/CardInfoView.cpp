/*
 * Shows a card as it is, and then what a chosen number of an item would make of it. SetData with
 * the card alone resets the whole panel; the longer SetData builds on that and must follow it. The
 * second one swaps the parts below the stats to fit the item, then moves the bar and counts the
 * numbers up. Running count-ups belong to this view, so each of the two stops them before fresh
 * ones or fixed values take over.
 */
#include "features/growth/enhancement/CardInfoView.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/player/FamiliarData.h"
#include "data/rules/LogicUtil.h"
#include "features/growth/enhancement/EnhancementRules.h"

namespace N7::Card::Enhancement {

using namespace Data;
using Utils::LogicUtil;

namespace {

// A list not yet loaded counts as owning nothing, and so does an entry with quantity zero.
bool OwnsSupportSkillItem() {
    const auto items = DataStore::EnhancementItemData();
    return items && std::ranges::any_of(*items, [](const auto& entry) {
               return entry.second->quantity > 0 && entry.second->MasterData()->IsSupportSkillItem();
           });
}

}  // namespace

COMPONENT(CardInfoView)

void CardInfoView::SetData(const CardData& card) {
    // A count-up still running would write over the labels set below.
    engine::KillTweens(this);
    SetBefore(card);
    // SetBefore has just shown the support skill if the card has one. It is hidden again while the
    // player has nothing to train it with, and FillGap has to come after that.
    if (!OwnsSupportSkillItem())
        activeContainer->SetActive(false);
    assistContainer->SetActive(false);
    FillGap();
    for (const auto& label : {expUp, skillUpPercent, activeUpPercent})
        label->text.clear();
    expFill->SetValue(Rules::BarValue(card));

    const int maxLevel = card.MasterData()->max_level;
    SetAfterLevel(card.level, maxLevel);
    // Comparing the card with itself fills the labels without marking any growth. IsMaxView
    // follows, since at the last level it empties them.
    CompareStats(card, card);
    IsMaxView(card.level >= maxLevel);
    node->SetActive(true);
}

void CardInfoView::SetData(const CardData& card, const EnhancementItemData& item,
                           const MasterCardLevelData& reached, int usingNum) {
    SetChance(card, item, usingNum);
    if (item.PairItem())
        SetPairItemData(item, usingNum);
    FillGap();
    const int maxLevel = card.MasterData()->max_level;
    // At the last level only the skill chance or the pair can change, so the level and stats stay
    // as the first SetData left them.
    if (card.level >= maxLevel)
        return;

    const int gained = usingNum * item.MasterData()->exp;
    const float progress = LogicUtil::GetLevelUpProgress(reached, card.exp + gained);
    expFill->Progress(static_cast<float>(reached.level) + progress, 0.5f, true, false);
    // Points beyond the last level are not promised: 3 items of 100 give 300, but with 120 missing
    // the label says +120.
    expUp->text = ::Format("+{0}", std::min(gained, Rules::ExpToLastLevel(card)));
    expMaxFill->node->SetActive(reached.level >= maxLevel);

    // The bounds are in order, as std::clamp demands, because cards at or above maxLevel have
    // already returned.
    const int level = std::clamp(reached.level, card.level, maxLevel);
    CardData after = LogicUtil::CalcParamByLevel(level, card);
    after.level = level;
    SetAfterLevel(level, maxLevel);
    CompareStats(card, after);
    // CompareStats has set colours, arrows and final numbers; the count-ups now replay life and
    // attack from the old value. Older ones must end first, or two would write to the same label.
    engine::KillTweens(this);
    CountUp(afterHp, card.hit_point, after.hit_point);
    CountUp(afterAtk, card.attack, after.attack);
}

std::string CardInfoView::ToString() const {
    return ::Format("[CardInfoView]lv:{0},hp:{1},atk:{2}", afterLv->text, afterHp->text, afterAtk->text);
}

void CardInfoView::SetChance(const CardData& card, const EnhancementItemData& item, int usingNum) {
    const auto kind = item.MasterData();
    skillContainer->SetActive(kind->IsActiveSkillItem());
    activeContainer->SetActive(kind->IsSupportSkillItem());
    if (!kind->IsActiveSkillItem() && !kind->IsSupportSkillItem())
        return;
    // A chance of 0.256 reads 25.6%. The rule may give more than 1, which is shown as 100.0%.
    const float percent = std::clamp(Rules::SkillChance(card, item, usingNum) * 100, 0.0f, 100.0f);
    (kind->IsActiveSkillItem() ? skillUpPercent : activeUpPercent)->text = ::Format("{0:F1}%", percent);
}

void CardInfoView::SetPairItemData(const EnhancementItemData& item, int usingNum) {
    const auto known = DataStore::GetFamiliarData(item.PrimaryAvailableId(), item.SecondaryAvailableId());
    // A pair without a familiarity record starts from assist level 0.
    const int before = known ? known->assist_level : 0;
    const int after = LogicUtil::CalcAssitLvByUsingNum(before, usingNum);
    leftChara->Setup(item.PrimaryAvailableId());
    rightChara->Setup(item.SecondaryAvailableId());
    SetParam(before, after, *arrows->arrowAsit, *afterAsitLv);
    beforeAsitLv->text = ToText(before, "N0");
    // Must follow SetParam, which writes the same label as plain digits.
    afterAsitLv->text = ToText(after, "N0");
    assistContainer->SetActive(true);
}

void CardInfoView::CountUp(const engine::Ref<engine::Text>& label, int from, int to) {
    // The label is captured by value, since the animation outlives this call.
    engine::Animate(this, from, to, 0.2f, [label](int value) { label->text = std::to_string(value); });
}

}  // namespace N7::Card::Enhancement
