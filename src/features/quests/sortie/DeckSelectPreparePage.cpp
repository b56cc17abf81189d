/*
 * Runs the page on which the player picks a party and a supporter before a sortie. OnCreate wires
 * the scroll and the buttons, OnAppearWindow fills in what the chosen stage already tells, and
 * then Reload starts Load, which fetches cards and decks and lets SetupView build the pages. From
 * there the page number drives the rest: SetPlayerSkill records the party and decides which of the
 * two attack buttons shows. In QuestSession, AutoPlay turns the page over to tickets, and
 * AttackingFlag bars a change of supporter or formation.
 */
#include "features/quests/sortie/DeckSelectPreparePage.h"

#include "app/text/Format.h"
#include "app/time/TimeUtil.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "data/rules/ConstsSettings.h"
#include "features/decks/PlayerDecks.h"
#include "features/quests/QuestSession.h"
#include "features/quests/dialogs/StageDetailDialog.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderUI.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/lists/ToggleTab.h"

using namespace N7;
using namespace N7::Data;
using Scene::ScenePathList;
using Scene::SceneTransfer;
using Sortie::ChosenStage;
using Sound::Conductor;
using Sound::SEList;

COMPONENT(DeckSelectPreparePage)

namespace {

constexpr double TapRest = 1;      // seconds
constexpr int ShopButtonRest = 6;  // frames
// Channels run from 0 to 1, so 63 of 255 becomes about 0.25; the result is a dark brown.
constexpr engine::Color normalStaminaTextColor{63 / 255.0f, 49 / 255.0f, 43 / 255.0f, 1};
constexpr engine::Color campaignTextColor{1, 0, 0, 1};

// Empty when the stage has no entry limit, so callers test it before they read it.
Row<MasterBattleLimitEntries> EntryLimit() {
    return MasterDataStore::GetLimitID(ChosenStage().MasterData()->battle_limit_table_id);
}

// A stage without a limit lets every party in; otherwise the deck has to keep the limit.
bool MayEnter(const DeckData& deck) {
    const auto limit = EntryLimit();
    return !limit || Deck::DeckConstants::KeepsLimit(deck, *limit);
}

// A kind of ticket for which the store has no record counts as 0.
std::string TicketCount(AutoClearTicketKind kind) {
    const auto ticket = DataStore::GetAutoClearTicketData(kind);
    return ToText(ticket ? ticket->quantity : 0);
}

}  // namespace

// --- Showing

void DeckSelectPreparePage::OnCreate() {
    BaseView::OnCreate();
    if (FooterManager* footer = FooterManager::Instance())
        footer->DoAnimation(true);
    // A flag left over from an earlier sortie would make ChangeSupporter and
    // OnPressChangeFormation return at once.
    QuestSession::Get().AttackingFlag = false;
    // No party has been checked against the limit yet, so the page starts with the attack button
    // hidden. SetPlayerSkill decides anew once the decks are there.
    ChangeButton(false);
    pageScroll->CurrentPage().Subscribe(this, [this](int page) { SetPlayerSkill(page); });
    // Goes through all pages again each time the scroll reports a calculation, since the number of
    // parties can change with a reload.
    pageScroll->CalculateAsObservable().Subscribe(this, [this] {
        for (int page = 0; page < pageScroll->PageCount(); ++page)
            pageScroll->PageToggle->SetToggleAttribute(page);
    });
    // Lets the first tap through and drops the others for a second: of taps at 0, 0.4 and 1.2
    // seconds, the first and the last count.
    friendView->AsDeckButtonObservable().ThrottleFirst(TapRest).Subscribe(this,
                                                                          [this] { ChangeSupporter(); });
}

void DeckSelectPreparePage::OnAppearWindow(const std::any&) {
    const auto stage = ChosenStage().MasterData();
    stageName->text = OrEmpty(stage->title);
    Sortie::ShowEnemyElements(enemyElements);
    ShowPrice();
    WatchCampaign();
    ShowSupporter();
    const bool hasStory = !OrEmpty(stage->scenario_id_a).empty() || !OrEmpty(stage->scenario_id_b).empty();
    // With tickets the toggle stays hidden even if the stage has a story.
    scenarioToggle->node->SetActive(hasStory && !QuestSession::Get().AutoPlay);
    if (hasStory)
        scenarioToggle->SetOn(SortieRecord::Get().showsStories.value_or(!ChosenStage().finish));
    // Set only after the toggle has its first value, because OnScenarioToggleChange ignores
    // changes until then. Set earlier, the page's own default could be stored as the player's
    // choice, with a sound.
    playScenarioToggleSE = true;
    Reload();
}

void DeckSelectPreparePage::OnUpdate() {
    // A hidden container with nothing busy means that Load ended before it could show the page, so
    // the way to try again appears. While Load runs, its Busy keeps the button away.
    reloadButton->SetActive(!baseContainer->IsActive() && !Busy::IsHeld());
    if (autoClearTicketContainer->IsActive())
        SetAutoPlayTicketText();  // the shop may lie over this page
}

engine::Routine DeckSelectPreparePage::Load() {
    // Held across all the waits below and released when the routine ends, however it ends;
    // OnUpdate relies on that.
    const Busy busy;
    // Hidden again on a reload too, so that old parties cannot be used while new data is on its
    // way.
    baseContainer->SetActive(false);
    using enum PlayerList;
    co_await Renew(Cards, EventBonuses, Accessories);
    co_await Deck::PlayerDecks::Load();
    // Tickets are fetched before the container shows, because SetAutoPlayView reads them from the
    // store below.
    if (QuestSession::Get().AutoPlay)
        co_await Renew(AutoClearTickets);
    baseContainer->SetActive(true);
    SetupView();
    if (QuestSession::Get().AutoPlay)
        SetAutoPlayView();
}

// Matches the views to the decks in order, reusing views from an earlier load. With 3 views and 5
// decks, the first three are refilled and Party4 and Party5 are made; with 2 decks, the third view
// is destroyed at the end.
void DeckSelectPreparePage::SetupView() {
    const auto decks = DataStore::DeckData();
    if (!decks)
        return;
    // Stays at the first page if the chosen deck is no longer in the list.
    int page = 0;
    deckDataList.clear();
    for (const auto& [id, deck] : *decks) {
        if (id == DataStore::TheBattleData().deckId)
            page = static_cast<int>(deckDataList.size());
        // deckDataList grows by one each round, so its size is the index of the present deck.
        // Equal sizes mean that no view exists for it yet.
        if (partyPages.size() == deckDataList.size()) {
            partyPages.emplace_back(&engine::Instantiate(*partyPrefab, pageScroll->GetContent()));
            partyPages.back()->name = "Party" + ToText(partyPages.size());
            // Subscribed only when a view is made. Doing it for reused views as well would add
            // another subscription with each reload.
            LetTouchesEdit(partyPages.back());
        }
        const Node& view = partyPages[deckDataList.size()];
        view->GetInChildren<PartyListView>(true)->SetData(*deck);
        if (!Sortie::IsSpecialEvent())
            for (CardThumbnail* card : view->GetAllInChildren<CardThumbnail>(true))
                card->SetDummyEffectBadge(false);
        deckDataList.push_back(deck);
    }
    for (; partyPages.size() > deckDataList.size(); partyPages.pop_back())
        engine::Destroy(partyPages.back());
    // Runs after this method has returned, hence the copy of page. SetPlayerSkill is called
    // outright, so name, skill and buttons are filled whether or not the scroll reports a change
    // of page.
    engine::AfterFrames().Subscribe(this, [this, page] {
        pageScroll->SetPage(page, true);
        SetPlayerSkill(page);
    });
}

// Empty places ask for a card: a touch on a pair leads where the button for the formation does.
void DeckSelectPreparePage::LetTouchesEdit(const Node& party) {
    // The four buttons are merged before the throttle, so they share one rest of a second. Each
    // pair has a rest of its own.
    for (Deck::DeckPairView* pair : party->GetAllInChildren<Deck::DeckPairView>(true))
        engine::Merge(pair->AsDeckButtonObservable(), pair->AsSupporterButtonObservable(),
                      pair->AsAssistButtonObservable(), pair->AsSupportHelperButtonObservable())
            .ThrottleFirst(TapRest)
            .Subscribe(this, [this] { OnPressChangeFormation(); });
}

// Brings everything that depends on the party in line with the given page, and makes that party
// the chosen one.
void DeckSelectPreparePage::SetPlayerSkill(int page) {
    // The scroll can report a page while no decks are loaded, or one beyond a list that has become
    // shorter.
    if (page < 0 || page >= std::ssize(deckDataList))
        return;
    const DeckData& deck = *deckDataList[page];
    pageScroll->PageToggle->KeepInSight(*tabScrollRect, page, static_cast<int>(deckDataList.size()));
    // An unnamed party is called by its place, counted from 1: page 0 becomes パーティ1.
    partyName->text = OrEmpty(deck.name).empty() ? "パーティ" + ToText(page + 1) : *deck.name;
    SortieRecord::ChooseParty(deck.id);

    const auto leader = Deck::DeckConstants::GetLeader(deck);
    // A leader place may exist and yet hold no card, which shows as master_id 0.
    const bool isLed = leader && leader->master_id != 0;
    if (isLed) {
        leaderSkill = Sortie::LeaderSkillOf(*leader);
        leaderCharId = leader->MasterData()->character_id;
        selfSkillLabel->text = Sortie::ShortName(leaderSkill);
    }
    // Hides the whole box around the label, both without a leader and when the leader has no
    // skill.
    selfSkillLabel->node->Parent()->SetActive(isLed && leaderSkill);
    attackRestrictionButton->SetActive(static_cast<bool>(EntryLimit()));
    ChangeButton(MayEnter(deck));
}

// For the screens that lie between here and the sortie, which open with the party that was last in use.
void DeckSelectPreparePage::RememberParty() {
    if (!deckDataList.empty())
        Deck::PlayerDecks::Remember(DataStore::TheBattleData().deckId);
}

// Exactly one of the two buttons shows at a time.
void DeckSelectPreparePage::ChangeButton(bool isAttack) {
    attackButton->SetActive(isAttack);
    unAttackButton->SetActive(!isAttack);
}

// --- The supporter

void DeckSelectPreparePage::ShowSupporter() {
    const auto supporter = DataStore::TheBattleData().supporter;
    // Without a supporter, or with tickets, the view serves only to say that the stage allows no
    // friend; on other stages it is hidden.
    if (!supporter || QuestSession::Get().AutoPlay) {
        const bool isForbidden = ChosenStage().no_friend;
        friendView->node->SetActive(isForbidden);
        skillContainer->SetActive(false);
        if (isForbidden)
            friendView->SetNoFriend();
        return;
    }
    if (supporter->leader_card && supporter->leader_card->master_id != 0) {
        friendView->SetData(*supporter);
        guestLeaderSkill = Sortie::LeaderSkillOf(*supporter->leader_card);
    }
    friendView->SetIsFriend(supporter->fellow);
    friendLeaderSkill->SetActive(static_cast<bool>(guestLeaderSkill));
    friendSkillLabel->text = Sortie::ShortName(guestLeaderSkill);
    // The mask marks a supporter who is not a fellow. OnPressSkillRight reads it back to choose
    // the dialog, so hiding it for looks alone would change what the button opens.
    guestSkillMask->SetActive(!supporter->fellow);
}

void DeckSelectPreparePage::ChangeSupporter() {
    // Nothing to remember without decks, nobody to choose where friends are barred, and no leaving
    // once a sortie is under way.
    if (deckDataList.empty() || ChosenStage().no_friend || QuestSession::Get().AttackingFlag)
        return;
    Conductor::PlaySE(SEList::system_se_common_button);
    RememberParty();
    QuestSession::Get().returnToDeck = true;
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story_Friend, {}, {}, false);
}

void DeckSelectPreparePage::OnPressSkillRight() {
    if (guestSkillMask->IsActive())
        Sortie::OpenGuestSkill(guestLeaderSkill);
    else
        Sortie::OpenLeaderSkill(guestLeaderSkill);
}

// --- The price

void DeckSelectPreparePage::ShowPrice() {
    // While the beginner campaign applies, a stage that costs 12 shows 0 in red; once it is over,
    // ShowPrice runs again and shows 12 in brown.
    const bool isFree = ConstsSettings::CheckBeginnerCampaign(
        *UserManager::IData().IsLevelEffect, Sortie::ChosenChapter().get(), ChosenStage().MasterData().get());
    // The first two icons exclude each other, while the campaign icon is switched independently of
    // them.
    normalStaminaIcon->SetActive(!Sortie::IsDailyDungeon());
    eventStaminaIcon->SetActive(Sortie::IsDailyDungeon());
    beginnerCampaignStaminaIcon->SetActive(isFree);
    staminaReduceLabel->color = isFree ? campaignTextColor : normalStaminaTextColor;
    SetStamina(isFree ? 0 : ChosenStage().StaminaUsage());
}

// Label and useStamina are set together, so the number shown is the number kept.
void DeckSelectPreparePage::SetStamina(int stamina) {
    staminaReduceLabel->text = ToText(stamina);
    useStamina = stamina;
}

// A question that is open when the price rises is taken back.
void DeckSelectPreparePage::WatchCampaign() {
    const bool isBeginner =
        ConstsSettings::CheckBeginnerCampaign(*UserManager::IData().IsLevelEffect, nullptr, nullptr);
    // Beginners wait for the end of their own campaign, all others for the end of the stage's
    // stamina campaign.
    const int64_t end =
        isBeginner ? ChosenStage().stage_by_level_end_at : ChosenStage().end_at_stamina_campaign;
    // An end that has already passed needs no timer, as ShowPrice has just run.
    if (end <= Utils::TimeUtil::UtcNow())
        return;
    // By the clock, which goes on while the game sleeps.
    const auto isOver = [end](int64_t) { return end <= Utils::TimeUtil::UtcNow(); };
    // Looks at the clock once a second and acts a single time, at the first look at or after the
    // end.
    engine::RealInterval(1).First(isOver).Subscribe(this, [this, isBeginner] {
        ModalController::Instance()->OnCompleteDestroy();
        // ShowPrice hands this flag to the campaign check, so it has to be cleared before the call
        // below.
        if (isBeginner)
            UserManager::IData().IsLevelEffect = 0;
        ShowPrice();
    });
}

// --- The other buttons

void DeckSelectPreparePage::OnPressChangeFormation() {
    if (QuestSession::Get().AttackingFlag)
        return;
    RememberParty();
    // The limit goes along to the card screen, empty if the stage has none.
    SceneTransfer::LoadSceneAdditive(ScenePathList::CardDeck, {}, EntryLimit());
}

void DeckSelectPreparePage::OnScenarioToggleChange() {
    if (!playScenarioToggleSE)
        return;
    SortieRecord::ChooseStories(scenarioToggle->IsOn());
    Conductor::PlaySE(SEList::system_se_common_button);
}

void DeckSelectPreparePage::AttackRestrictions() {
    // There is nothing to confirm, so the Ok button is taken out and only the one that closes
    // remains.
    ModalObject::Popup(
        ModalCreatorTemplatesName::ModalAlert, "出撃制限の条件を満たしていません",
        "このパーティを編成するか\n他のパーティを選んでください\n\n※フレンドには制限はありません", "",
        "とじる")
        ->RemoveComponent({ModalConstant::Ok});
}

void DeckSelectPreparePage::OpenRestrictionDialog() {
    const auto fill = [](RestrictionDetailDialog& board, ModalComponents& parts) {
        parts["ok"]->node->SetActive(false);
        board.SetupDialog(ChosenStage(), DataStore::TheBattleData().chapter.MasterData()->number,
                          Sortie::ChosenChapter());
        // Reads the limit without a test, so this may only open for a stage that has one.
        // SetPlayerSkill shows attackRestrictionButton on the same condition.
        board.SetupIcon(EntryLimit()->GetEnableId());
        board.OnChangeToRestriction();
    };
    Dialog<RestrictionDetailDialog>(ModalCreatorTemplatesName::RestrictionDetailDialog, fill);
}

// --- Tickets

void DeckSelectPreparePage::SetAutoPlayView() {
    // Without ticket data the page keeps its ordinary look.
    if (!DataStore::AutoClearTicketData())
        return;
    // Showing the ticket container also makes OnUpdate refresh the counts from then on.
    for (const Node& part : {autoClearTicketContainer, autoClearTextContainer, autoClearButtonText})
        part->SetActive(true);
    enemyElementsContainer->SetActive(false);
    sortieButtonText->SetActive(false);
    // The shop button comes alive six frames later, so a touch in the first moments does not open
    // the shop.
    autoClearShopButton->SetEnabled(false);
    engine::AfterFrames(ShopButtonRest).Subscribe(this, [this] { autoClearShopButton->SetEnabled(true); });
    SetAutoPlayTicketText();
}

void DeckSelectPreparePage::SetAutoPlayTicketText() {
    autoClearNormalTicketText->text = TicketCount(AutoClearTicketKind::Normal);
    autoClearPremiumTicketText->text = TicketCount(AutoClearTicketKind::Premium);
}

void DeckSelectPreparePage::OpenShopForAutoClearTicket() {
    HeaderUI::LoadShop(ScenePathList::PackageShop);
}
