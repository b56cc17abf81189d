/*
 * Leads an errand through sending off, a look at the work and the homecoming. Each page first
 * calls the base OnAppearWindow, which fills the slotData that the rest relies on. MakeCutIn
 * builds and casts a scene; the page then sets message and voice before starting it. The scenes of
 * setting out and coming home finish by a tap or by their own end event, and both ways meet in
 * KillAnimaion.
 */
#include "features/club/ErrandPages.h"

#include "app/text/Format.h"
#include "assets/SEList.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"
#include "features/club/RootController.h"
#include "screens/Handed.h"

namespace N7::ClubWorking {

using Data::ConstsSettings;
using Data::DataStore;
using Sound::SEList;

namespace {

template <class Player>
Player& MakeCutIn(const engine::Template& layout, engine::Node* parent, const Slot& slot) {
    // Casting here means no caller can start a scene whose character ids are still 0.
    Player& player = *engine::Ref<Player>(engine::Instantiate(*layout, parent).Get<Player>());
    player.Cast(*slot);
    return player;
}

std::string VoiceOfLeader(const char* cue, const Slot& slot) {
    // The id is padded to two digits: leader 7 adds "07" to the cue, leader 12 adds "12".
    return cue + Format("{0:00}", slot->GetPrimaryCharaId());
}

}  // namespace

COMPONENT(StartPage)
COMPONENT(ProgressPage)
COMPONENT(CompletePage)

void StartPage::OnAppearWindow(const std::any& data) {
    BaseClubPage::OnAppearWindow(data);
    orderView->SetData(slotData->order);
    orderView->button->node->SetActive(false);
    cardL->SetData(DataStore::GetCardData(slotData->primary_user_card_id));
    cardR->SetData(DataStore::GetCardData(slotData->secondary_user_card_id));
    WithPresentOrder({});
    // The order is fetched on appearing and again after each closing of the shop, where its amount
    // may have changed. The subscription ends with the page's disappearance.
    shopping = Screen().OnShopClosed().Subscribe(this, [this] { WithPresentOrder({}); });
}

void StartPage::OnDissapearWindow() {
    BaseClubPage::OnDissapearWindow();
    shopping.End();
}

// The player may have got more of it since he chose it, and the server wants to hear how many he has.
void StartPage::WithPresentOrder(std::function<void()> then) {
    const auto take = [this, then = std::move(then)](const std::vector<Order>& orders) {
        // The orders arrive by callback, and the page may have closed meanwhile. Then the
        // follow-up is dropped as well, so no errand starts from a page that was left.
        if (!slotData)
            return;
        const auto now =
            std::ranges::find(orders, slotData->order->master_id, &Data::ClubWorkingOrderData::master_id);
        // An order missing from the fresh list leaves the slot's old one in place, and the
        // follow-up still runs.
        if (now != orders.end()) {
            slotData->SetOrderData(*now);
            orderView->SetData(*now);
        }
        if (then)
            then();
    };
    Screen().LoadOrder(take, true);
}

void StartPage::StartClubWorking() {
    // Three steps that depend on each other: the slot takes the fresh order, StartSlot works with
    // that slot, and the cut-in waits for its callback.
    WithPresentOrder([this] { Screen().StartSlot(slotData, [this](const Slot&) { ShowStartAnimation(); }); });
}

void StartPage::ShowStartAnimation() {
    // Hung under the screen's node and not under this page, so that the scene can outlast the page
    // change.
    auto& anim = MakeCutIn<StartAnimCtrl>(animTemplate, Screen().node, slotData);
    anim.message = ConstsSettings::GetClubWorkingStartMessage(slotData->GetPrimaryCharaId());
    anim.message_voice_id = VoiceOfLeader(SEList::activity_receive, slotData);
    EnableFullScreenTap(anim.node, {});
    anim.StartAnimation();
    anim.motionEvt->onEnd.Subscribe(&anim, [this, &anim] { KillAnimaion(anim.node, {}); });
    // Opens the next page while the scene is still closing. When the end event follows,
    // KillAnimaion finds this page inactive and only removes the scene, so the player isn't moved
    // on twice.
    anim.When(StartAnimCtrl::StartProgess::BeginToClose).Subscribe(&anim, [this] { GotoNextPage(); });
}

void ProgressPage::OnAppearWindow(const std::any& data) {
    BaseClubPage::OnAppearWindow(data);
    anim = &MakeCutIn<ProgressAnimCtrl>(animTemplate, animContaioner.get(), slotData);
    anim->StartAnimation();
    sign->Show(*slotData->GetOrderMasterData());
}

void ProgressPage::OnDissapearWindow() {
    BaseClubPage::OnDissapearWindow();
    // Each appearance makes a new scene, so the old one has to go with the page.
    if (anim)
        engine::Destroy(anim->node);
}

void ProgressPage::Hasten() {
    Screen().ShowConfirmDialog(slotData);
}

void CompletePage::OnAppearWindow(const std::any& data) {
    BaseClubPage::OnAppearWindow(data);
    // A slot handed over without a result shows no cut-in.
    if (const auto* model = Scene::Handed<RewardModel>(data))
        ShowCompleteAnimation(*model);
}

void CompletePage::ShowCompleteAnimation(const RewardModel& model) {
    auto& anim = MakeCutIn<CompleteAnimCtrl>(animTemplate, Screen().node, slotData);
    anim.message = ConstsSettings::GetClubWorkingCompleteMessage(slotData->GetPrimaryCharaId());
    anim.message_voice_id = VoiceOfLeader(SEList::activity_complete, slotData);
    anim.rootTrigger = model.club_working_result.big_hit ? "Good" : "Normal";
    anim.StartAnimation();
    // The model is captured by value, since the end event comes after the caller's data may be
    // gone. The tap below passes on the same model, so the next page gets the result either way.
    anim.motionEvt->onEnd.Subscribe(this, [this, &anim, model] { KillAnimaion(anim.node, model); });
    EnableFullScreenTap(anim.node, model);
}

}  // namespace N7::ClubWorking
