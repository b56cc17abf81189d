/*
 * Lists the supporters that the server offers and lets the player choose one for the stage.
 * OnStart shows the stage and starts Load, which makes one row per supporter and ties its taps to
 * Choose or to a skill dialog. Choose stores the supporter in the sortie record and moves on to
 * the parties. Filter, sort key and direction are kept in the page, and OnSort applies them to the
 * rows that exist. QuestSession's returnToDeck tells whether the page was opened from the parties,
 * which decides how it is left.
 */
#include "features/quests/sortie/SelectFriendPage.h"

#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Ask.h"
#include "data/api/Quests.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StorySceneDeckController.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "ui/bars/FooterManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/lists/SettingView.h"

using namespace N7;
using namespace N7::Data;
using Scene::SceneTransfer;
using Sound::Conductor;
using Sound::SEList;
using Utils::TextData;
using View::Thumb::SettingView;

COMPONENT(SelectFriendPage)

namespace {

constexpr double RefreshRest = 3, TapRest = 1;  // seconds

const SettingView::Labels<FriendSortType> sortLabels{
    {FriendSortType::Level, TextData::IDs::Level},
    {FriendSortType::Element, TextData::IDs::Element},
    {FriendSortType::Name, TextData::IDs::Stage_SelecteFriend_Name}};

// In the place that this screen has in the history. Opened from the parties, it has none.
void OpenParties() {
    // Keeps a second tap during a change of screens from popping the history once more.
    if (SceneTransfer::DoingTransition())
        return;
    const bool isOpenedFromThere = QuestSession::Get().returnToDeck;
    if (!isOpenedFromThere)
        SceneTransfer::PopLast();
    SceneTransfer::LoadSceneAdditive(Scene::ScenePathList::Story_Deck, {},
                                     StorySceneDeckController::SceneParam{}, !isOpenedFromThere);
}

// The choice is stored before the parties open. It is stored even when OpenParties turns back
// because a transition is running.
void Choose(const FriendCell::Supporter& supporter) {
    SortieRecord::ChooseSupporter(supporter);
    OpenParties();
    Conductor::PlaySE(SEList::system_se_positive_button);
}

}  // namespace

void SelectFriendPage::OnStart() {
    if (FooterManager* footer = FooterManager::Instance())
        footer->DoAnimation(true);
    // The page answers the back key itself just when it was opened from the parties, and not while
    // a dialog is open.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return QuestSession::Get().returnToDeck && ModalController::Instance()->IsEmpty(); },
        [this] { OnClose(); });
    stageName->text = OrEmpty(Sortie::ChosenStage().MasterData()->title);
    Sortie::ShowEnemyElements(enemyElements);
    Start(Load());
}

engine::Routine SelectFriendPage::Load() {
    const auto reply = co_await Ask<Entities::GuestEntity>();
    // Taken before the loop, since ChooseSupporter replaces the stored one. The match goes by
    // user_id because the reply brings new records for the same players.
    const auto chosen = DataStore::TheBattleData().supporter;
    for (const auto& [key, supporter] : reply.supporters) {
        if (!supporter)
            continue;
        // Whoever is not a fellow is treated as a guest.
        CreateFriend(supporter, !supporter->fellow);
        if (chosen && chosen->user_id == supporter->user_id)
            SortieRecord::ChooseSupporter(
                supporter);  // he comes as this list shows him, also when it is closed
    }
}

void SelectFriendPage::CreateFriend(const FriendCell::Supporter& data, bool isGuest) {
    auto& row = *engine::Instantiate(*cell, contentView.get()).Get<FriendCell>();
    row.node->name = "Supporter" + std::to_string(contentView->Children().size());
    row.SetData(data, isGuest);
    row.ChangeVisibleExchangePointText(!Sortie::IsDailyDungeon() && !isGuest);
    // The handler holds the shared record, not the row's fields. Of several taps within TapRest
    // the first one counts.
    row.SelectButtonAsObservable().ThrottleFirst(TapRest).Subscribe(&row, [data] { Choose(data); });
    row.SkillButtonAsObservable().Subscribe(&row, [data, isGuest] {
        (isGuest ? Sortie::OpenGuestSkill
                 : Sortie::OpenLeaderSkill)(Sortie::LeaderSkillOf(*data->leader_card));
    });
}

// The rest is counted from the press, not from the reply, so the button returns after RefreshRest
// even if the reply is slow or fails.
void SelectFriendPage::Refresh() {
    refreshButton->interactable = false;
    engine::Timer(RefreshRest).Subscribe(this, [this] { refreshButton->interactable = true; });
    OnReloadFriend();
}

void SelectFriendPage::OnReloadFriend() {
    for (FriendCell* row : contentView->GetAllInChildren<FriendCell>(true))
        engine::Destroy(row->node);
    // Load brings rows that are neither sorted nor filtered, so the notice of an empty filter must
    // go as well.
    nobody->SetActive(false);
    Start(Load());
}

engine::Routine SelectFriendPage::AskHowToSort() {
    // The dialog changes these copies. The page's own values follow after a yes, so cancelling
    // leaves filter and order as they were. The callbacks may refer to the locals because the
    // routine waits here until the dialog is done.
    Element element = attributeType;
    FriendSortType sort = sortType;
    const auto fill = [&](SettingView& view) {
        view.SetReset({});
        view.InsertSortItem<Element>(
            TextData::Get(TextData::IDs::Element).text, SettingView::FilterButton, SettingView::FilterColumn,
            [&element](Element chosen) { element = chosen; }, attributeType, ConstsSettings::displayNames);
        view.InsertSortItem<FriendSortType>(
            TextData::Get(TextData::IDs::DisplayOrder).text, SettingView::SortButton, SettingView::SortColumn,
            [&sort](FriendSortType chosen) { sort = chosen; }, sortType, sortLabels);
    };
    if (!co_await Dialog<SettingView>("Sortie/SortDialog", fill))
        co_return;
    attributeType = element;
    sortType = sort;
    OnSort();
}

void SelectFriendPage::OnChangeSort() {
    // Tells the new direction, not the present one: from Ascending the order turns to Descending,
    // and the label names what now holds.
    const bool descends = orderType == OrderType::Ascending;
    orderType = descends ? OrderType::Descending : OrderType::Ascending;
    orderLabel->text = TextData::Get(descends ? TextData::IDs::Descending : TextData::IDs::Ascending).text;
    OnSort();
}

void SelectFriendPage::OnSort() {
    // Element::All lets each row pass. A row without a pair reports All itself, so it fails as
    // soon as one element is chosen.
    const auto passes = [this](const FriendCell& row) {
        return attributeType == Element::All || row.GetElement() == attributeType;
    };
    const auto rows = Utils::SorterUtil::Sorter<FriendCell>(*contentView, sortType,
                                                            orderType == OrderType::Ascending, passes);
    // Also true for a list without rows.
    nobody->SetActive(std::ranges::none_of(rows, [&](const FriendCell* row) { return passes(*row); }));
}

// From the parties the page has no place in the history to go back from, so they are opened again
// instead.
void SelectFriendPage::OnClose() {
    Utils::BackKeyManager::Instance()->PlayBackSound();
    if (QuestSession::Get().returnToDeck)
        OpenParties();
    else
        SceneTransfer::Back();
}
