/*
 * Fills the part of the result dialog that shows the dish, its cook and how their friendship has
 * grown. SetData looks the dish up, then hands the friendship record to SetFamiliarity and
 * SetAssist. Each works out its gain from the values before and after the meal and lets it float
 * in through MoveUpText. The friendship bar is set at once, while the assist bar runs and can be
 * stopped from outside.
 */
#include "features/growth/enhancement/ItemInfoView.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/master/IfKnown.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"

namespace N7::Card::Enhancement {

using namespace Data;

namespace {

// A gain rises into its place; none is not shown.
void MoveUpText(const engine::Ref<engine::Text>& text, int gain) {
    text->text = ::Format("+ {0}", gain);
    text->node->SetActive(gain != 0);
    text->color.a = 0;
    engine::FadeTo(text, 1, 0.2f).Delayed(0.5f);
    // The resting place is read before the text is moved 25 units off it, because the slide has to
    // end there. Slide and fade share the same delay, so the text is invisible while it waits.
    const engine::Vec2 place = text->node->At();
    text->node->SetAt({place.x, place.y - 25});
    engine::SlideYTo(text->node, place.y, 0.3f).With(engine::Ease::OutCubic).Delayed(0.5f);
}

}  // namespace

COMPONENT(ItemInfoView)

Row<MasterNoodleData> FindDish(int64_t id) {
    return IfKnown([&] { return MasterDataStore::GetNoodleData(id); });
}

void ItemInfoView::SetData(const ResultModel& data) {
    const auto& meal = data.result.card_enhancement;
    // A dish that the tables don't know leaves name and thumbnail as they were; cook, count and
    // friendship are still shown.
    if (const auto dish = FindDish(meal.noodle_master_id)) {
        itemName->text = OrEmpty(dish->name);
        SetThumbnail(dish->image_id, meal.big_hit);
    }
    itemCount->text = ::Format("<size=36></size>{0}", data.itemQuantity);
    charaImg->sprite = GameResourceManager::Instance()->GetSDCharacterImage(meal.cooking_character_master_id);
    SetFamiliarity(meal.character_familiarity);
    SetAssist(meal.character_familiarity);
}

void ItemInfoView::SetThumbnail(int64_t imageId, bool big_hit) {
    auto& thumbnail = EnhancementItemThumbnail::Create(thumbTarget.get());
    FitThumbnail(*thumbnail.node);
    thumbnail.icon->sprite = Utils::ResourceUtil::GetItemSprite(imageId);
    thumbnail.frame->SetIndex(big_hit ? 2 : 0);
    thumbnail.bg->SetIndex(big_hit ? 2 : 0);
    thumbnail.activeSkillIcon->node->SetActive(false);
    thumbnail.ChangeVisibleCharaIcon(false);
}

void ItemInfoView::SetFamiliarity(const EnhancementResultFamiliarity& known) {
    familiarityRank->text = std::to_string(known.rank);
    familiarityFill->fill = Utils::LogicUtil::GetFamiliarityPercentage(known.rank, known.familiarity);
    MoveUpText(upFamiliarity, known.familiarity - known.before_familiarity);
}

void ItemInfoView::SetAssist(const EnhancementResultFamiliarity& known) {
    const int gain = known.assist_level - known.before_assist_level;
    // ResultPage reads this active state to decide whether the assist bar is worth waiting for, so
    // it must be set even when there is no gain.
    assistContainer->SetActive(gain > 0);
    if (gain <= 0)
        return;
    assistLevel->text = ::Format("{0:N0}", known.assist_level);
    if (known.assist_level >= 1000)
        assistLevel->size = 30;
    MoveUpText(upAssistLevel, gain);
    // Both figures follow the gain: for 5 levels the bar is given 5 and 4.
    assistFill->Progress(static_cast<float>(gain), static_cast<float>(gain) * 0.8f, true, true);
}

}  // namespace N7::Card::Enhancement
