/*
 * Draws one slot as idle, running or complete, together with the sign of its order. SetData
 * chooses the state once, and for a running slot it starts a countdown that refreshes the time
 * each second. At the end the countdown plays the cheer and sends timeIsUp without changing the
 * layout, so whoever listens has to bring in a new view.
 */
#include "features/club/SlotView.h"

#include "app/text/StringUtil.h"
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/master/ClubTables.h"
#include "data/rules/ConstsSettings.h"

namespace N7::ClubWorking {

using Utils::TextData;
using Utils::TimeUtil;

COMPONENT(OrderSign)
COMPONENT(SlotView)

void OrderSign::Show(const Data::MasterClubWorkingOrderData& order) {
    icon->sprite = Utils::ResourceUtil::GetClubWorkingOrderIcon(static_cast<Data::ItemRarity>(order.rarity));
    // At most one board stays on; an index outside the list turns them all off.
    for (int index = 0; index < std::ssize(iconBoards); ++index)
        iconBoards[index]->SetActive(index == order.GetFrameIndex());
    title->text = Utils::StringUtil::LimitString(Data::OrEmpty(order.title), titleLength);
}

void SlotView::SetData(const Slot& slot) {
    shown = slot;
    // Leaves before the order is looked up, since the lines below dereference it unchecked.
    if (!slot || !slot->club_working_id)
        return ShowIdle();
    const int64_t leader = slot->GetPrimaryCharaId();
    const Data::MasterClubWorkingOrderData& order = *slot->GetOrderMasterData();
    sign->Show(order);
    // An order without a background keeps the sprite that is already there.
    if (const std::string place = Data::OrEmpty(order.background); !place.empty())
        progressBg->Get<engine::Image>()->sprite = engine::Sprite::Find("story/bg/" + place);
    UpdateTime();
    timeSuffix->text = Data::ConstsSettings::GetClubCharacterSuffix(leader);
    charaL->sprite = GameResourceManager::Instance()->GetSDCharacterImage(leader);
    charaR->sprite = GameResourceManager::Instance()->GetSDCharacterImage(slot->GetSecondaryCharaId());
    if (slot->IsCompleted())
        ShowComplete();
    else
        ShowRun();
    anim->SetInt("Leader_Chara_ID", static_cast<int>(leader));
}

void SlotView::ShowIdle() {
    Idle->SetActive(true);
    Run->SetActive(false);
}

void SlotView::ShowRun() {
    ShowBusy(false);
    Start(CountDown());
}

void SlotView::ShowComplete() {
    ShowBusy(true);
    anim->SetTrigger("Completion");
}

void SlotView::ShowBusy(bool isComplete) {
    Idle->SetActive(false);
    Run->SetActive(true);
    progressRoot->SetActive(!isComplete);
    progressBg->SetActive(!isComplete);
    rewardRoot->SetActive(isComplete);
    rewardBg->SetActive(isComplete);
}

engine::Routine SlotView::CountDown() {
    // The clock is checked once before the first wait and again after each refresh, so the end is
    // noticed up to about a second late.
    while (!shown->IsCompleted()) {
        co_await engine::Seconds(1);
        UpdateTime();
    }
    anim->SetTrigger("Completion");
    timeIsUp.Send();
}

void SlotView::UpdateTime() {
    // A completed slot gets a zero span instead of the difference to a moment that has passed.
    const TimeSpan left =
        shown->IsCompleted() ? TimeSpan() : TimeUtil::GetDiffTime(shown->finishment_time.value());
    time->text =
        TextData::Get(TextData::IDs::Remaining).text + TimeUtil::ConvertRemainingTime4ClubWorking(left);
}

}  // namespace N7::ClubWorking
