/*
 * Fills the board that describes a stage: its names, enemy elements, stamina price, star rewards,
 * goals and time limit, plus a variant with a second tab that shows which characters may enter.
 * SetupDialog is the way in; it reads the master rows of the stage and hands over to ShowPrice for
 * the cost and ShowGoals for stars and goals. The auto clear area and the character icons have
 * setup calls of their own, which SetupDialog does not make. The widgets keep what was written
 * last, so a branch that leaves a widget alone shows its earlier state.
 */
#include "features/quests/dialogs/StageDetailDialog.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "app/time/DateTime.h"
#include "assets/ResourceUtil.h"
#include "data/master/IfKnown.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/UserManager.h"
#include "data/rules/CharacterUtil.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"

using namespace N7::Data;
using N7::Utils::CharacterUtil;
using N7::Utils::ResourceUtil;
using N7::Utils::TextData;

COMPONENT(RewardItem)
COMPONENT(StageDetailDialog)
COMPONENT(RestrictionIcon)
COMPONENT(RestrictionDetailDialog)

namespace {

constexpr engine::Color Grey{0.5f, 0.5f, 0.5f, 1}, Red{1, 0, 0, 1};
// The height that the board loses when the exchange points are hidden.
constexpr float HeightOfExchangePoints = 100;
// An id in the sort list that stands for no single character, so SetupIcon passes over it.
constexpr int Everybody = 100;

// Both the campaign icon and the price in SetStaminaUsage ask here, so the two agree about a free
// stage.
bool IsFreeForBeginner(const StageData& stage) {
    const auto master = stage.MasterData();
    const auto chapter = MasterDataStore::GetChapterData(master->chapter_id, stage.clientEventFlag);
    return ConstsSettings::CheckBeginnerCampaign(*UserManager::IData().IsLevelEffect, chapter.get(),
                                                 master.get());
}

}  // namespace

void RewardItem::OnStart() {
    // Grows to 1.1 times the size and back without end. Real time keeps it moving even where the
    // game clock stands still.
    ScaleTo(receivedImage, 1.1f, 1)
        .With(engine::Ease::InOutCirc)
        .Looped(-1, engine::Loop::PingPong)
        .InRealTime();
}

// The star follows `received` alone, while the received mark also needs a reward. An empty reward
// therefore can still light its star, but shows no picture, mark or quantity.
void RewardItem::SetupData(const StageReward& reward, bool received) {
    star->color = received ? engine::Color{} : Grey;
    receivedImage->SetActive(received && !reward.IsEmpty());
    thumb->SetActive(!reward.IsEmpty());
    stack->text = reward.IsEmpty() ? "" : Format("×{0:N0}", reward.quantity);
    // No thumbnail is made for an empty reward, as there is no content to look up.
    if (reward.IsEmpty())
        return;
    ItemThumbnail& picture = ItemThumbnail::Create(thumb.get());
    picture.SetData(
        IfKnown([&] { return ResourceUtil::ConvertToMasterData(reward.category, reward.contentId); }));
    // The quantity already stands in `stack`.
    picture.HideTextItem();
    FitThumbnail(*picture.node);
}

// --- The board

void StageDetailDialog::SetupDialog(const StageData& stage, int64_t, Row<MasterChapterData> chapter) {
    // The row is used unchecked, so the stage must have master data. Chapter and episode may be
    // missing and then leave their labels empty.
    const auto master = stage.MasterData();
    const auto episode = MasterDataStore::GetEpisodeData(master->episode_id, stage.clientEventFlag);
    questStageNumber->text = chapter ? chapter->name.value_or("") : "";
    questLabel->text = episode ? episode->name.value_or("") : "";
    stageTitle->text = master->title.value_or("");
    difficulty->text = master->difficulty_rating.value_or("");
    const std::array elements{master->element_1, master->element_2, master->element_3};
    for (size_t i = 0; i < elements.size(); ++i) {
        // A negative element means an unused place, which is hidden: 2, 0, -1 shows the first two,
        // since 0 is a valid element. The list must hold at least three swappers, or at() throws.
        enemyElements.at(i)->node->SetActive(elements[i] >= 0);
        enemyElements.at(i)->SetIndex(elements[i]);
    }
    // A stage without a chapter is priced like the main story, with normal stamina and exchange
    // points.
    ShowPrice(stage, chapter ? chapter->EventType() : StoryEventType::MainScenario);
    ShowGoals(stage);
}

void StageDetailDialog::ShowPrice(const StageData& stage, StoryEventType kind) {
    const bool isWeekday = kind == StoryEventType::DailyDungeon;
    staminaType->text = TextData::Get(isWeekday ? TextData::IDs::EventStamina : TextData::IDs::Stamina).text;
    eventStaminaIcon->SetActive(isWeekday);
    normalStaminaIcon->SetActive(!isWeekday);
    beginnerCampaignStaminaIcon->SetActive(IsFreeForBeginner(stage));
    SetStaminaUsage(stage.StaminaUsage(), {}, stage);
    ChangeVisibleExchangePointContainer(!isWeekday, stage.ExchangePoint());
    // The size is reduced from its present value, not set, so a second SetupDialog for a daily
    // dungeon on the same board would take off another 100.
    if (isWeekday)
        node->SetSize(node->Size() - engine::Vec2{0, HeightOfExchangePoints});
}

void StageDetailDialog::ChangeVisibleExchangePointContainer(bool shown, int points) {
    exchangePointContainer->SetActive(shown);
    exchangePointText->text = ToText(points, "N0");
}

// A free stage shows 0 in red, whatever amount is passed in. Otherwise the colour stays as it is.
void StageDetailDialog::SetStaminaUsage(int stamina, const EpisodeData&, const StageData& quest) {
    staminaUse->text = ToText(IsFreeForBeginner(quest) ? 0 : stamina);
    if (IsFreeForBeginner(quest))
        staminaUse->color = Red;
}

void StageDetailDialog::ShowGoals(const StageData& stage) {
    const StageRewards rewards = ScoreRewardsOf(*stage.MasterData());
    for (int i = 0; i < std::ssize(rewards); ++i) {
        // Rewards and stars fill from the front by the number of stars, not by which goal earned
        // them: with 2 stars, places 0 and 1 are lit and place 2 is not.
        rewardItems.at(i)->SetupData(rewards[i], i < stage.StarCount());
        starsOverall.at(i)->SetIndex(i < stage.StarCount() ? 1 : 0);
    }
    // The order must match the order of `goals` in the layout: finishing, speed, no injury.
    const std::array reached{stage.finish, stage.finished_score_speed, stage.finished_score_no_injury};
    for (size_t i = 0; i < reached.size(); ++i)
        goals.at(i)->SetIndex(reached[i] || stage.HasMaxStartCount() ? 1 : 0);
    const int64_t seconds =
        MasterDataStore::GetScoreSpeedExpeditionTime(stage.master_id, stage.clientEventFlag);
    // 3725 seconds become 01:02:05.
    clearTimer->text = Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

// Shows one of the two containers and hides the other. A stage that does not support auto clear
// leaves both as the layout has them.
void StageDetailDialog::SetupAutoClearButton(const StageData& stage) {
    if (!stage.MasterData()->AutoClear())
        return;
    autoClearTextContainer->SetActive(!stage.play_auto_clear);
    autoClearBunttonContainer->SetActive(stage.play_auto_clear);
}

// --- Who may enter

void RestrictionIcon::SetCharaType(ConstsSettings::PlayerCharaType type, bool allowed) {
    // The picture and the two marks follow the same flag, so exactly one mark is active.
    const auto pictures = ResourceUtil::GetCharacterOnOffIcon(type);
    icon->sprite = allowed ? pictures.On : pictures.Off;
    label->text = CharacterUtil::DisplayName(type);
    possibleIcon->SetActive(allowed);
    imPossibleIcon->SetActive(!allowed);
}

void RestrictionDetailDialog::SetupIcon(const std::optional<std::vector<int32_t>>& allowedIds) {
    // The flag is set before the icons are made, so a later call adds no second set, even when it
    // brings other ids.
    if (std::exchange(hasIcons, true))
        return;
    for (const auto type : ConstsSettings::playerCharaTypeSortList) {
        const int id = static_cast<int>(type);
        if (id == Everybody || CharacterUtil::DisplayName(type) == CharacterUtil::NoName)
            continue;
        // The copies go beside the template and are switched on one by one, since a copy takes
        // over the template's inactive state.
        RestrictionIcon* icon = Instantiate(charaIconTemplate, charaIconTemplate->node->Parent());
        icon->node->SetActive(true);
        // Without a list of ids, every icon shows as not allowed.
        icon->SetCharaType(type, allowedIds && std::ranges::count(*allowedIds, id) > 0);
    }
}

void RestrictionDetailDialog::ShowTab(const engine::Node& page) {
    // Pages are told apart by address, so `page` must be one of the two nodes themselves. The tab
    // picture is chosen after SetActive because it reads the state just set.
    for (const auto& [own, tab] : {std::pair{detail, detailBg}, {restriction, restrictionBg}}) {
        own->SetActive(own.get() == &page);
        tab->sprite = own->IsActive() ? switchTabOn : switchTabOff;
    }
}
