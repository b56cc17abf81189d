/*
 * Fills the panel of a card: what it has now on one side, what it would have on the other, with
 * its skills and portrait. A derived view calls SetBefore first, then sets the level and compares
 * the stats. IsMaxView comes after that, as it empties labels which the comparison has written.
 * FillGap belongs at the end, because it reads which parts below the stats are active at that
 * moment.
 */
#include "features/growth/enhancement/BaseCardInfoView.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/rules/ConstsSettings.h"
#include "engine/scene/World.h"
#include "ui/widgets/N7Toggle.h"

namespace N7::Card::Enhancement {

using namespace Data;

COMPONENT(BaseCardInfoView)

void BaseCardInfoView::SetBefore(const CardData& card) {
    const auto master = card.MasterData();
    elementImg->SetIndex(master->IndexElement());
    beforeLv->text = ::Format("{0}/{1}", card.level, master->max_level);
    nextForm->SetActive(master->evolution_card_id != 0);
    beforeHp->text = std::to_string(card.hit_point);
    beforeAtk->text = std::to_string(card.attack);
    SetSkills(card);
    SetPortrait(master->image_id);
}

// As wide as its frame, with the eyes in the middle.
void BaseCardInfoView::SetPortrait(int64_t imageId) const {
    constexpr float eyesAboveMiddle = 0.15f;
    // Earlier portraits go first, so that a second card does not pile up on the first. The loop
    // counts on Destroy taking the child out of Children() at once.
    while (!noExtras->Children().empty())
        engine::Destroy(noExtras->Children().front());
    engine::Node& portrait = GameResourceManager::Instance()->GetCardBustup(imageId, noExtras.get());
    const float factor = noExtras->Size().x / portrait.Size().x;
    portrait.SetScale({factor, factor, 1});
    // The shift is measured on the scaled portrait. With a frame 300 wide and a portrait of 600 by
    // 800, factor is 0.5 and the portrait moves down by 0.15 * 0.5 * 800 = 60.
    portrait.SetAt({0, -eyesAboveMiddle * factor * portrait.Size().y});
}

void BaseCardInfoView::SetSkills(const CardData& card) {
    const auto active = MasterDataStore::GetActiveSkillData(card.active_skill_id);
    skillContainer->SetActive(active != nullptr);
    skillName->text = active ? OrEmpty(active->name) : "";
    skillLv->text = ::Format("Lv {0}", card.active_skill_level);

    const auto support = MasterDataStore::GetPassiveSkillData(card.support_skill_id);
    activeContainer->SetActive(support != nullptr);
    activeName->text = support ? OrEmpty(support->name) : "";
    activeLv->text = ::Format("Lv {0}", card.support_skill_level);
    // IsAssist() serves as the index: 0 for ordinary cards, 1 for assist cards. Both lists need an
    // entry for each, or at() throws.
    categoryIcon->sprite = iconSprite.at(card.IsAssist());
    categoryBoard->sprite = bordSprite.at(card.IsAssist());
    categoryBoard->color = ConstsSettings::colors.at(
        card.IsAssist() ? static_cast<Element>(card.MasterData()->element) : Element::All);
}

void BaseCardInfoView::SetAfterLevel(int minLv, int maxLv) {
    afterLv->text = std::to_string(minLv);
    afterLvMax->text = ::Format("/{0}", maxLv);
}

void BaseCardInfoView::SetParam(int before, int after, engine::Image& img, engine::Text& text,
                                engine::Color upColor) const {
    // An equal or lower value counts as no growth: black text, no outline. From 10 to 12 the text
    // takes upColor, from 10 to 10 it stays black.
    const bool grows = after > before;
    arrows->SetArrowImage(img, grows);
    text.text = std::to_string(after);
    text.color = grows ? upColor : ColorPreset::Black;
    if (auto* outline = text.node->Get<Utils::CircleOutline>())
        outline->SetEnabled(grows);
}

void BaseCardInfoView::CompareStats(const CardData& before, const CardData& after) const {
    SetParam(before.level, after.level, *arrows->arrowLV, *afterLv);
    SetParam(before.attack, after.attack, *arrows->arrowAtk, *afterAtk);
    SetParam(before.hit_point, after.hit_point, *arrows->arrowHp, *afterHp);
}

void BaseCardInfoView::IsMaxView(bool isMax) {
    for (const auto& mark : {lvMax, atkMax, hpMax})
        mark->node->SetActive(isMax);
    expMaxFill->node->SetActive(isMax);
    for (const auto& arrow : {arrows->arrowLV, arrows->arrowAtk, arrows->arrowHp})
        arrows->SetArrowImage(*arrow, false);
    if (!isMax)
        return;
    // Callers that compare stats must do so before, or the labels emptied here would be filled
    // again.
    expFill->SetValue(1);
    for (const auto& label : {expUp, afterAtk, afterHp, afterLvMax, afterLv})
        label->text.clear();
}

void BaseCardInfoView::FillGap() const {
    // Only the direct children's own state counts. If none is active, or there are none, the
    // portrait takes the place.
    const auto isShown = [](const engine::Node* part) { return part->IsActive(); };
    noExtras->SetActive(std::ranges::none_of(extras->Children(), isShown));
}

}  // namespace N7::Card::Enhancement
