/*
 * Leads from the press of the start button either into battle or through the use of auto-clear
 * tickets. OnReadyToOverride is the entry: for a battle it first asks the server about one that
 * was never ended, while tickets skip that question. Both ways meet in OnReadyToAttack, which
 * checks stamina and then hands over to Departure or opens the ticket dialog. AttackingFlag in the
 * QuestSession bars both entrances while a departure is under way, and Stay lowers it when the
 * player backs out. After tickets are used, the player's data and the page are loaded anew.
 */
#include "app/device/AdSdkManager.h"
#include "app/text/Format.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/Ask.h"
#include "data/api/AutoPlay.h"
#include "data/api/DataUtil.h"
#include "data/api/PlayerLists.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StoryProgress.h"
#include "features/quests/autoplay/AutoPlayResultController.h"
#include "features/quests/autoplay/AutoPlayTicketDialog.h"
#include "features/quests/dialogs/WeekdayStamina.h"
#include "features/quests/sortie/DeckSelectPreparePage.h"
#include "features/quests/sortie/Departure.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

// What the button of the DeckSelectPreparePage does.

using namespace N7;
using namespace N7::AutoPlay;
using Data::DataStore;
using Scene::ScenePathList;
using Scene::SceneTransfer;

namespace {

// Given to the questions as their cancel action. Without it the flag could stay up and the start
// button would do nothing.
void Stay() {
    QuestSession::Get().AttackingFlag = false;
}

// Normal ones go first. Empty when the player has none.
engine::Shared<Data::AutoClearTicketData> TicketsAtHand() {
    for (const auto kind : {Data::AutoClearTicketKind::Normal, Data::AutoClearTicketKind::Premium})
        if (const auto tickets = DataStore::GetAutoClearTicketData(kind); tickets && tickets->quantity > 0)
            return tickets;
    return {};
}

// The numbers follow the order of the two labels in WarnOfFullBox: 0 to enhance, 1 to expand.
// Other numbers do nothing.
void MakeRoom(int way) {
    if (way == 0)
        SceneTransfer::LoadSceneAdditive(
            ScenePathList::GetScenePath(ScenePathList::ShortCuts::CardEnhancement));
    else if (way == 1)
        HeaderUI::LoadShop(ScenePathList::BuyBoxCapacity);
}

// Takes the result by value, so that the routine owns it across its wait. The level is reported
// just when it rose: from 9 to 10 sends 10, from 10 to 10 sends nothing.
engine::Routine ShowResult(Entities::QuestResult result) {
    if (const auto& user = result.battle_result->user; user && user->level > user->before_level)
        AdSdkManager::SendLevelAchieved(user->level);
    AdSdkManager::SendQuestProgress(result.chapter.master_id, result.episode.master_id);
    AutoPlayResultController popup;
    popup.SetData(result);
    // The popup's controller is a local of this routine, so waiting here keeps it alive until the
    // popup is done.
    co_await popup.ShowPopup();
}

}  // namespace

void DeckSelectPreparePage::OnReadyToOverride() {
    if (QuestSession::Get().AttackingFlag)
        return;
    if (QuestSession::Get().AutoPlay)
        OnReadyToAttack();  // tickets end no battle
    else
        Start(CheckLastBattle());
}

// Settles the price and chooses the question. Without an open battle it goes straight on. With one
// that is paid for on this very stage and has no paid continue, it begins anew unasked, except in
// a special event, where the player is asked. In the remaining cases he is asked whether the old
// battle may be given up.
engine::Routine DeckSelectPreparePage::CheckLastBattle() {
    const auto last = co_await Ask<Entities::CheckBattleTokensEntity>();
    const bool isPaid = last.paid_stage_id == Sortie::ChosenStage().master_id;
    // Comes before the calls to OnReadyToAttack, which weighs the price against the stamina. A
    // stage already paid for costs nothing more.
    isPaid ? SetStamina(0) : ShowPrice();
    if (!last.is_token)
        co_return OnReadyToAttack();
    // Beginning anew would take a paid continue with it.
    const bool losesNothing = isPaid && !Battle::BattleContinueController::IsContinueData();
    if (losesNothing && !Sortie::IsSpecialEvent())
        co_return OnReadyToAttack(true);
    const auto ask =
        losesNothing ? Sortie::Departure::OnReadyToBeginAnew : Sortie::Departure::OnReadyToOverwrite;
    // The page may be gone by the time of the answer, hence WhenAlive. Stay touches the session
    // alone and needs no such guard.
    ask(engine::WhenAlive(this, [this] { OnReadyToAttack(); }), Stay);
}

void DeckSelectPreparePage::OnReadyToAttack(bool beginsAnew) {
    // Tested again, because a request or a question may have passed since OnReadyToOverride
    // looked.
    if (QuestSession::Get().AttackingFlag)
        return;
    // Exactly enough will do: 10 at hand passes for a price of 10. The daily dungeon draws on a
    // stamina of its own, so the same question picks the supply here and the refill in
    // OfferStamina.
    if (StaminaAtHand(Sortie::IsDailyDungeon()) < useStamina)
        return OfferStamina();
    // A full box matters for tickets alone on this way; a battle starts without the warning.
    if (QuestSession::Get().AutoPlay)
        return DataStore::IsFullEnhancementItem() ? WarnOfFullBox() : ShowTicketDialog();
    Sound::SoundUtil::Speak(Format("{0}{1:00}", Sound::SEList::departure, leaderCharId));
    Sortie::Departure::OnReadyToAttack(!scenarioToggle->IsOn(), Stay, beginsAnew);
}

void DeckSelectPreparePage::OfferStamina() {
    if (Sortie::IsDailyDungeon())
        Start(RefillWeekdayStamina());
    else
        HeaderManager::Instance()->GetHeaderUI().OpenStaminaItem({}, false);
}

// --- Tickets

void DeckSelectPreparePage::WarnOfFullBox() {
    // The warning does not forbid: the player may make room or go on to the tickets. The latter
    // calls into the page and so depends on its being alive.
    ModalObject::PopupExtra(ModalCreatorTemplatesName::GenericMsgBoxCancel, "Stage_Alert_FullUdonTitle",
                            "Stage_Alert_FullUdonMessage", "Stage_Alert_FullUdonGo", MakeRoom,
                            engine::WhenAlive(this, [this] { ShowTicketDialog(); }), true,
                            {"Stage_Alert_FullUdonEnhance", "Stage_Alert_FullUdonExpand"})
        ->SetPreferedSize({1120, 420});
}

void DeckSelectPreparePage::ShowTicketDialog() {
    if (TicketsAtHand())
        Start(UseTickets());
    else
        Notice("確認", "委任状がありません");
}

// Loads the bonuses if the event has any, asks for kind and number of tickets, then spends them
// and shows what they brought. The party and stage are fixed in the request before the dialog
// opens. The dialog's callbacks refer to locals, which is sound because the routine waits for it.
engine::Routine DeckSelectPreparePage::UseTickets() {
    using Create = AutoPlayClearTransactionCreateEntity;
    using Result = AutoPlayClearTransactionResultEntity;
    const bool hasBonus = Sortie::IsSpecialEvent();
    AutoPlayTicketDialog::Effects effects;
    if (hasBonus)
        co_await Deck::GetEventBonusEffectsDialog::Load(effects);

    Create::Request request{{.using_deck_id = DataStore::TheBattleData().deckId}, Sortie::ChosenStage().id};
    const bool isDaily = Sortie::IsDailyDungeon();
    const auto fill = [&](AutoPlayTicketDialog& dialog) {
        dialog.Initialize(
            {TicketsAtHand(), Sortie::ChosenStage().StaminaUsage(), StaminaAtHand(isDaily), isDaily},
            request.transaction.using_deck_id, hasBonus ? &effects : nullptr);
    };
    // Carries the player's choice into the request, which has no ticket kind or quantity until
    // then.
    const auto take = [&](AutoPlayTicketDialog& dialog) {
        request.transaction.ticket_master_id = dialog.TicketMasterId();
        request.transaction.ticket_quantity = dialog.NumUse();
    };
    // Leaving the dialog ends the routine before the transaction, so no ticket is spent.
    if (!co_await Dialog<AutoPlayTicketDialog>(ModalCreatorTemplatesName::AutoPlayTicketDialog, fill, take))
        co_return;
    // Two requests: the first creates the transaction, and its id and stage make up the second,
    // which fetches the result. When the outcome is unsure the tickets may be gone already, so the
    // page is refreshed though there is no result to show.
    const auto result = co_await Transact<Create, Result>(request, [](const Create& begun) {
                            return Result::Request{begun.transaction.id, begun.transaction.stage_id};
                        }).IfUnsure([this] { Start(RefreshAfterTickets()); });
    co_await ShowResult(result);
    co_await RefreshAfterTickets();
}

// The player's data come first and the page's own Load last, so that it builds on fresh numbers.
// UpdateKnownItems follows the renewal of the item list for the same reason. Busy lasts until the
// routine ends, across the waits in between.
engine::Routine DeckSelectPreparePage::RefreshAfterTickets() {
    const Busy busy;
    baseContainer->SetActive(false);
    co_await HeaderManager::Reload();
    co_await Renew(Data::PlayerList::EnhancementItems);
    Utils::DataUtil::UpdateKnownItems();
    co_await Story::StoryProgress::RefreshStagesAndChapters({}, true);
    co_await Load();
}
