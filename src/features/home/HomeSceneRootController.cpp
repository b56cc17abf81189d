/*
 * Runs the home screen from arrival to departure. OnLoaded leads to CheckLoginBonus as soon as
 * there is a header, and that may go on to Setup, at once or after the check-in. Setup starts
 * routines side by side: LoadEntity fills the screen, Welcome brings notices and news,
 * AskForPaidBattle may lead off to a battle, CatchUp fetches what failed calls have left out, and
 * WatchDay looks for a new day. They share the cache and flags such as hasParty and hasBanners,
 * which keep the same things from being set up twice.
 */
#include "features/home/HomeSceneRootController.h"

#include "app/device/UrlSchemeAction.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/api/PlayerLists.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/DataStore.h"
#include "data/player/DeckData.h"
#include "data/player/UserManager.h"
#include "engine/draw/CanvasGroup.h"
#include "features/common/Destination.h"
#include "features/home/CampaignLink.h"
#include "features/home/HomeInformationPopup.h"
#include "features/presents/PresentBoxDialogController.h"
#include "features/quests/QuestSession.h"
#include "features/quests/sortie/Departure.h"
#include "flow/title/LoginBonusEntity.h"
#include "flow/title/StartSceneController.h"
#include "flow/title/TitleDialogs.h"
#include "screens/BackKeyManager.h"
#include "screens/GameDay.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/overlays/FillingPage.h"
#include "ui/tutorial/Guide.h"
#include "ui/tutorial/TutorialRootController.h"

COMPONENT(HomeSceneRootController)
COMPONENT(N7::Room::RoomSceneRootController)

using N7::Data::DataStore;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SoundUtil;
using N7::Tutorial::TutorialRootController;
using N7::Utils::DataUtil;
using namespace N7::Entities;

namespace {

// The favourite, else the one of the last battle, else the first.
engine::Shared<N7::Data::DeckData> ViewDeck() {
    const auto decks = DataStore::DeckData();
    if (!decks || decks->empty())
        return nullptr;
    const UserSetting& setting = UserManager::Cache();
    // The favourite is a position in the list, the deck of the last battle a key. With 3 decks a
    // favourite of 3 or -1 falls back to position 0.
    if (const auto index = setting.FavoriteDeckIndex)
        return (decks->begin() + (*index >= 0 && *index < std::ssize(*decks) ? *index : 0))->second;
    const auto last = decks->find(setting.LastBattleDeck);
    return (last == decks->end() ? decks->begin() : last)->second;
}

// A party keeps its cards as they were when it was read; they may have evolved since.
engine::Shared<N7::Data::CardData> AsOwned(const engine::Shared<N7::Data::CardDataWithSupport>& member) {
    const auto card = DataStore::GetCardData(member->user_card_id);
    return card ? card : member;
}

std::vector<engine::Shared<N7::Data::CardData>> GetViewCards() {
    std::vector<engine::Shared<N7::Data::CardData>> cards;
    if (const auto deck = ViewDeck())
        for (const auto& card : deck->cards)
            if (card && card->master_id > 0) {
                cards.push_back(AsOwned(card));
                if (card->assist)
                    cards.push_back(AsOwned(card->assist));
            }
    return cards;
}

// No other scene, transfer, dialog, held Busy or tutorial: the state in which CatchUp may renew
// the lists and WatchDay may report the new day.
bool IsHomeAtRest() {
    return engine::Scenes::Loaded().size() == 1 && !SceneTransfer::SceneIsTransferring() &&
           ModalController::Instance()->IsEmpty() && !Busy::IsHeld() && !TutorialRootController::Tutee();
}

void SetTouchable(engine::Node& node, bool touchable) {
    node.GetOrAdd<engine::CanvasGroup>().blocksTouches = touchable;
}

void SetBarsTouchable(bool touchable) {
    // Either bar may not have come yet, or may be gone when OnDestroy calls this.
    if (const auto* header = HeaderManager::Instance())
        SetTouchable(*header->baseWindow, touchable);
    if (const auto* footer = FooterManager::Instance())
        SetTouchable(*footer->baseWindow, touchable);
}

}  // namespace

// --- Coming and going

bool HomeSceneRootController::IsAtHome() const {
    return ScenePathList::IsEqualScene(node->GetScene(), ScenePathList::Home);
}

void HomeSceneRootController::OnCreate() {
    if (!IsAtHome())
        return;
    SoundUtil::AddCommonCueSheet();
    SoundUtil::AddDlSystemVoiceCueSheet();
    SoundUtil::PlayHomeBGM();
}

void HomeSceneRootController::OnStart() {
    if (!IsAtHome()) {
        SceneTransfer::LoadSceneSingle(ScenePathList::Splash);
        return;
    }
    // The key leads back to Start only while home lies open; under a dialog or a further scene the
    // condition is false.
    N7::Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty() && engine::Scenes::Loaded().size() == 1; },
        [] { SceneTransfer::LoadSceneSingle(ScenePathList::Start); });
    QuestSession::Get().CurrentChapterType = ChapterType::Scenario;
    charaImage->AsTapObserver().Subscribe(this, [](int64_t card) {
        // Quick taps would otherwise lay one greeting over another.
        Conductor::StopAllVOICE();
        SoundUtil::PlayHomeVoice(card);
    });
}

void HomeSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    loading->SetLoading(true);
    // Later steps use the header without asking whether it is there, so the check-in waits for it.
    // std::function copies what it captures, and the shared pointer lets the copies hold one
    // FillingPage, which lasts as long as the callback.
    if (HeaderManager::Instance())
        CheckLoginBonus();
    else
        onLoadedHeader = [this, filling = std::make_shared<FillingPage>()] { CheckLoginBonus(); };
}

void HomeSceneRootController::StartTutorial(const N7::Tutorial::TutorialSendData&) {
    using namespace N7::Tutorial;
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::Home);
    Explain(*node, TutorialState::Home, 500, [this] { PointAt(*node, TutorialState::Enhancement); });
}

void HomeSceneRootController::OnUnload(TRANSITION_TYPE kind) {
    GlobalNavSceneRootController::OnUnload(kind);
    Conductor::StopAllVOICE();
}

void HomeSceneRootController::OnDestroy() {
    // SetTapActive locks the bars themselves and not just home's canvas, so a lock still on when
    // home goes, as on the way to a battle, is lifted here.
    SetBarsTouchable(true);
}

void HomeSceneRootController::CheckLoginBonus() {
    if (TutorialRootController::Tutee())
        return Setup();
    if (!CheckUpdateDate() || LoginBonusEntity::ShowWaiting())
        return;
    if (!LoginBonusEntity::RequireCheck() || LoginBonusEntity::status() == LoginBonusEntity::Status::Loading)
        return Setup();
    // A failed check-in must not leave the player before the loading sign: it is taken away, and
    // Setup follows once home is at rest.
    const auto goOn = engine::WhenAlive(this, [this] {
        loading->SetLoading(false);
        Start(SetupWithoutCheckIn());
    });
    LoginBonusEntity::Progress(engine::WhenAlive(this, [this] { Setup(); }), goOn);
}

// Once the player has read why. After a time-out that sends the check-in again.
engine::Routine HomeSceneRootController::SetupWithoutCheckIn() {
    co_await engine::Until(
        [] { return IsHomeAtRest() && LoginBonusEntity::status() != LoginBonusEntity::Status::Loading; });
    Setup();
}

void HomeSceneRootController::Setup() {
    // The check-in may end in both callbacks, first the failure and then a repeated try that
    // succeeds; the second call does nothing.
    if (std::exchange(isSetUp, true))
        return;
    UserSetting& setting = UserManager::Cache();
    UserManager::IData().IsTobbleDay.Subscribe(this, [this](bool is) {
        tobbleBanner->SetActive(is);
        mascot->SetActive(is);
    });
    missionBtn->SetBeginner(!setting.mission_beginner_complete);
    Conductor::SetBgmVolume(setting.BgmVolume);
    Conductor::SetSeVolume(setting.SeVolume);
    Conductor::SetVoiceVolume(setting.VoiceVolume);
    const bool isFirst = std::exchange(StartSceneController::IsFirst(), false);
    Start(LoadEntity(isFirst));
    Start(CatchUp());
    Start(WatchDay());
    N7::Scene::Destination::AfterEachShopVisit(*this, [this] { ProcessBadge(); });
    if (TutorialRootController::Tutee())
        return;
    if (isFirst)
        N7::ClubWorking::ClubWorkingNotices::Renew();
    // The first voice comes either from OnInventoryLoaded, once the party is set up, or through
    // Welcome, after the news. Welcome runs on the first visit and also while
    // TutorialCompleteAndIntoHome is still false, which is then set and saved.
    isPlayFirstVoice = !isFirst && setting.TutorialCompleteAndIntoHome;
    if (!isPlayFirstVoice) {
        Start(Welcome());
        setting.TutorialCompleteAndIntoHome = true;
        UserManager::SaveCache();
    }
    Start(AskForPaidBattle());
}

// On later visits too: the player may have left before the server had answered. After a late check-in he may
// be in the shop already.
engine::Routine HomeSceneRootController::AskForPaidBattle() {
    co_await engine::Until([] { return engine::Scenes::Loaded().size() == 1; });
    // Besides telling the player, a failure is noted for CatchUp, which asks again. A time-out is
    // not noted, since ApiTimeoutCallback gets the means to retry.
    const auto failed = [this](const ErrorInfo& error) {
        isBattleUnknown = true;
        ApiErrorCallback(error);
    };
    CheckPaidBattle(failed, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); });
}

// After a failed check, and without a word while the server goes on failing. One that has succeeded has
// asked, or will.
void HomeSceneRootController::AskAgainForPaidBattle() {
    const auto failed = [this](const auto&) { isBattleUnknown = true; };
    // Cleared before the check, so that its failure can set it again for the next round.
    if (std::exchange(isBattleUnknown, false))
        CheckPaidBattle(failed, failed);
}

void HomeSceneRootController::CheckPaidBattle(std::function<void(const ErrorInfo&)> failed,
                                              std::function<void(const std::function<void()>&)> late) {
    ::Battle::BattleContinueController::HomeContinueCheck(engine::WhenAlive(this, std::move(failed)),
                                                          engine::WhenAlive(this, std::move(late)),
                                                          engine::WhenAlive(this, [this] {
                                                              // Comes before the lock, since a Welcome still
                                                              // running would unlock the screen again after its
                                                              // notices.
                                                              StopAll();  // no news over the battle
                                                              SetTapActive(false);
                                                              N7::Sortie::Departure::ChangeToBattle();
                                                          }));
}

// --- What the screen shows

engine::Routine HomeSceneRootController::LoadEntity(bool isFirst) {
    const FillingPage filling;
    // On the first visit it is Welcome that reads these values, before it shows the notices.
    if (!isFirst)
        co_await LoadHeader();
    co_await LoadBadge();
    co_await LoadInventory();
}

engine::Routine HomeSceneRootController::LoadHeader() {
    if (TutorialRootController::Tutee())
        co_return HeaderManager::Instance()->LoadData();  // his values are not the server's
    const auto values = co_await Ask<HeaderEntity>().Quietly();
    HeaderManager::Instance()->GetHeaderUI().SetupUI(values);
}

void HomeSceneRootController::ProcessBadge(std::function<void()> onComplete) {
    // The lambda captures nothing: it is gone after this statement, while its parameters are kept
    // in the routine's frame and live through the waits. The callback runs before the buffs are
    // read, so the calling screen need not wait for them.
    Start([](HomeSceneRootController* home, std::function<void()> then) -> engine::Routine {
        co_await home->LoadBadge();
        if (then)
            then();
        co_await home->LoadBuffs();
    }(this, std::move(onComplete)));
}

engine::Routine HomeSceneRootController::LoadBadge() {
    const auto reply = co_await Ask<BadgeEntity>().Quietly();
    // UpdateBadge hands the reply to the footer without a check, and the footer may come later
    // than the reply.
    co_await engine::Until([] { return FooterManager::Instance() != nullptr; });
    UpdateBadge(reply);
}

void HomeSceneRootController::UpdateBadge(const BadgeEntity& res) {
    missionBadge->SetActive(res.badge.has_complete_mission || res.badge.has_complete_daily_mission);
    presentBadge->SetActive(res.badge.has_present);
    clubBadge->SetActive(res.badge.has_complete_club_working);
    exchangeBadgeDisplayController->Init(res.badge);
    exchangeBadgeDisplayController->node->SetActive(true);
    FooterManager::Instance()->SetBadgeEntity(res);
}

// Only what is not in the cache.
engine::Routine HomeSceneRootController::LoadInventory() {
    using enum N7::Data::PlayerList;
    if (!DataStore::CardData())
        DataUtil::UpdateKnownItems();  // they outlast the title, and the login bonus has come since
    co_await Have(Cards);
    // Runs beside the rest, so that slow banners do not hold up the party.
    Start(LoadBannersAndBuffs());
    co_await Have(Decks);
    // These are the cards that OnInventoryLoaded gives to charaImage, so their pictures are read
    // before the party is set up.
    co_await N7::GameResourceManager::Instance()->ReadAhead(
        N7::Home::SwipeController::PicturesOf(GetViewCards(), ScenePathList::Home));
    OnInventoryLoaded();
    if (!DataStore::AccessoryData())
        co_await Renew(Accessories, ClubWorkingOrders);
}

engine::Routine HomeSceneRootController::LoadBannersAndBuffs() {
    ShowBanners(co_await Ask<BannerEntity>().Quietly());
    co_await LoadBuffs();
}

engine::Routine HomeSceneRootController::LoadBuffs() {
    if (!TutorialRootController::Tutee())
        buffDialogController->SetData(co_await Ask<BuffEntity>().Quietly());
}

void HomeSceneRootController::ShowBanners(const BannerEntity& banners) {
    // LoadInventory and CatchUp can both bring banners, and the first reply counts, even an empty
    // one. The tutorial is tested first, so that banners turned away there do not set hasBanners.
    if (TutorialRootController::Tutee() || std::exchange(hasBanners, true))
        return;
    bannerChanger->node->SetActive(!banners.banners.empty());
    if (!banners.banners.empty())
        bannerChanger->SetData(banners);
}

void HomeSceneRootController::OnInventoryLoaded() {
    loading->SetLoading(false);
    const auto cards = GetViewCards();
    // Without cards the test stops before it sets hasParty, so a later call from LoadWhatIsMissing
    // can still bring the party.
    if (cards.empty() || std::exchange(hasParty, true))
        return;
    charaImage->Setup(cards, ScenePathList::Home);
    if (isPlayFirstVoice)
        charaImage->PlayFirstVoice();
}

// After a failed call, wherever it was. Here no screen or dialog holds on to records of the cache.
engine::Routine HomeSceneRootController::CatchUp() {
    constexpr double pause = 30;  // while the server goes on failing
    for (;;) {
        co_await engine::Until([] { return DataUtil::IsStale() && IsHomeAtRest(); });
        DataUtil::UpdateKnownLists();
        AskAgainForPaidBattle();
        {
            std::optional<Busy> waiting;  // for a purse that has never come, as in Welcome
            if (!UserManager::Instance()->IsUpdatedFromAPI())
                waiting.emplace();
            // Try gives nothing after a failure instead of ending this routine, which has to
            // outlast the server's trouble.
            if (const auto values = co_await Ask<HeaderEntity>().Quietly().Try())
                HeaderManager::Instance()->GetHeaderUI().SetupUI(*values);
        }
        co_await LoadWhatIsMissing();
        // Waited after every round, good or bad, so calls that go on failing are repeated at most
        // about twice a minute.
        co_await engine::RealSeconds(pause);
    }
}

// The failure has ended the chain that would have read the rest. What fails again is left out.
engine::Routine HomeSceneRootController::LoadWhatIsMissing() {
    using enum N7::Data::PlayerList;
    if (const auto badges = co_await Ask<BadgeEntity>().Quietly().Try())
        UpdateBadge(*badges);
    for (const auto list : {Cards, EventBonuses, Decks, Accessories, ClubWorkingOrders})
        if (!N7::Data::IsKnown(list))
            co_await N7::Data::TryToRenew(list);
    // Comes after the lists, since the party is made of Cards and Decks. Once it is set up, the
    // call does no more than take away the loading sign.
    OnInventoryLoaded();
    if (!hasBanners)
        if (const auto banners = co_await Ask<BannerEntity>().Quietly().Try())
            ShowBanners(*banners);
    if (const auto buffs = co_await Ask<BuffEntity>().Quietly().Try())
        buffDialogController->SetData(*buffs);
}

// Whoever stays here over night is told in the morning, and who had the shop open, when he closes it.
engine::Routine HomeSceneRootController::WatchDay() {
    // Looks once a second and ends after one report; the next Setup starts a new watch.
    while (!IsHomeAtRest() || !N7::Scene::GameDay::HasChanged())
        co_await engine::RealSeconds(1);
    CheckUpdateDate();
}

// --- The first visit

engine::Routine HomeSceneRootController::Welcome() {
    // ShowNews follows a pending link once, after the news. If a call below fails first, the flag
    // stays set, and the next news that the player opens lead to the link.
    isLinkPending = true;
    SetTapActive(false);
    // A failed call ends this routine before it reaches its own unlocking, so the error path has
    // to do it.
    const auto letGo = [this] { SetTapActive(true); };
    const auto notices = co_await Ask<HomeNoticePopupEntity>().AfterError(letGo);
    // With a purse from before the login bonus, or an empty one, shop and kitchen would refuse him.
    HeaderManager::Instance()->GetHeaderUI().SetupUI(co_await Ask<HeaderEntity>().AfterError(letGo));
    SetTapActive(false);  // the footer may have come meanwhile
    co_await N7::Home::HomeInformationPopup::ShowDue(notices);
    SetTapActive(true);
    co_await ShowNews();
}

engine::Routine HomeSceneRootController::ShowNews() {
    newsModal = TitleDialogs::OpenInformationAt("");
    // Waits on a copy, so the wait does not depend on the member. Clearing the member afterwards
    // lets News open them again.
    co_await Modal(newsModal);
    newsModal = nullptr;
    charaImage->PlayFirstVoice();
    if (!std::exchange(isLinkPending, false))
        co_return;
    // In the tutorial the link is dropped, not kept for later.
    if (TutorialRootController::Tutee())
        UrlSchemeAction::ClearUrlScheme();
    else
        co_await N7::Home::CampaignLink::Follow();
}

void HomeSceneRootController::CloseNews() {
    if (newsModal)
        newsModal->DismissPopup(true);
}

void HomeSceneRootController::ApiErrorCallback(const ErrorInfo& error) {
    CloseNews();
    // The failed chain may never reach OnInventoryLoaded, which otherwise takes the sign away.
    // After a time-out it stays, as the retry may still get there.
    loading->SetLoading(false);
    GlobalNavSceneRootController::ApiErrorCallback(error);
}

void HomeSceneRootController::ApiTimeoutCallback(const std::function<void()>& retry) {
    CloseNews();
    GlobalNavSceneRootController::ApiTimeoutCallback(retry);
}

// --- Controls

void HomeSceneRootController::SwitchUI(bool active) {
    // Repeating the present state would play the animations of the bars again.
    if (active == guiContainer->IsActive())
        return;
    HeaderManager::Instance()->DoAnimation(active);
    FooterManager::Instance()->DoAnimation(active);
    guiContainer->SetActive(active);
    uiShow->SetActive(!active);
}

void HomeSceneRootController::SetTapActive(bool active) {
    SetTouchable(*rootCanvas->node, active);
    SetBarsTouchable(active);
}

void HomeSceneRootController::PresentBox() {
    node->GetInChildren<N7::Present::PresentBoxDialogController>()->Init();
}

void HomeSceneRootController::Mission() {
    SceneTransfer::LoadSceneAdditive(ScenePathList::Mission);
}

void HomeSceneRootController::News() {
    // newsModal is set while the news are open, so a further tap opens no second copy.
    if (!newsModal)
        Start(ShowNews());
}

void HomeSceneRootController::ExchangeBooth() {
    OpenOver(ScenePathList::ExchangeBooth);
}

void HomeSceneRootController::Shop() {
    OpenOver(ScenePathList::Shop);
}

void HomeSceneRootController::OpenOver(const std::string& scene) {
    // Home stays loaded beneath, and with two scenes loaded IsHomeAtRest is false, so CatchUp and
    // WatchDay wait until the other one closes.
    SceneTransfer::LoadSceneAdditive(scene, {}, {}, false, true);
}

void HomeSceneRootController::Battle() {
    SceneTransfer::LoadSceneSingle("BattleDeckSelectDummyScene");
}

void HomeSceneRootController::OpenBuff() {
    Conductor::PlaySE(N7::Sound::SEList::system_se_common_button);
}

void HomeSceneRootController::InitEnhancementItem() {
    RunOn(Have(N7::Data::PlayerList::EnhancementItems));
}
