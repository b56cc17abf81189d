/*
 * Shows other players as rows and hands the taps on as streams; the calls to the server are left
 * to those who listen. ScrollPage makes a row per player and ConfirmPage a single one, both from a
 * FriendCell that they are given. SetData fills such a cell and SetMenuType picks its buttons;
 * they share isActiveRecordTitle, which decides whether the title is shown. InputPage sends the
 * code to search for, and CounterBadge is a small counter of its own.
 */
#include "features/friends/FriendViews.h"

#include "app/text/StringUtil.h"
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "assets/GameResourceManager.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "engine/base/Utf8.h"
#include "features/common/CardThumbnail.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ScrollBack.h"
#include "screens/SceneTransfer.h"

namespace N7::Friend {

COMPONENT(CounterBadge)
COMPONENT(BaseFriendCell)
COMPONENT(FriendCell)
COMPONENT(ScrollPage)
COMPONENT(InputPage)
COMPONENT(ConfirmPage)

using Menu = FriendConstants::Menu;

namespace {

auto RowOf(const CardThumbnail::Card& card) {
    // No card, or an id of 0 or below, gives null without a look into the master data.
    return card && card->master_id > 0 ? Data::IfKnown([&] { return card->MasterData(); }) : nullptr;
}

void ShowCard(engine::Node& container, const CardThumbnail::Card& card) {
    container.SetActive(static_cast<bool>(RowOf(card)));
    if (!container.IsActive())
        return;
    // A row may be filled many times, so the thumbnail made the first time is used again. Reset
    // then clears what the previous card left behind.
    CardThumbnail* thumb = container.GetInChildren<CardThumbnail>(true);
    if (!thumb) {
        thumb = &CardThumbnail::Create(&container);
        FitThumbnail(*thumb->node);
    }
    thumb->Reset();
    thumb->SetData(card);
    thumb->SetExchangePointBonusBadge(false);
    thumb->SetDummyEffectBadge(false);
}

}  // namespace

void CounterBadge::SetCount(int count) {
    node->SetActive(count > 0);
    // With the default limit, 120 is shown as 99. The text is also set while the badge is hidden.
    text->text = std::to_string(std::min(count, max));
}

void BaseFriendCell::SetData(const Data::UserInfoData& player) {
    nameText->text = player.nickname;
    levelText->text = std::to_string(player.level);
    const std::string start(engine::CutCharacters(player.comment, FriendConstants::CommentLimit));
    // The two are equal just when nothing was cut off, so the ellipsis marks shortened comments
    // alone.
    comment->text = start == player.comment ? start : start + "…";
}

void FriendCell::OnCreate() {
    BaseItem::OnCreate();
    const std::string words = Utils::TextData::Get(Utils::TextData::IDs::Fr_UI_Approval).text;
    // Breaks the button's label after four characters. The size is in bytes, so the rest begins
    // right behind the cut even where a character takes several.
    const std::string firstLine(engine::CutCharacters(words, 4));
    approvalButton->node->GetInChildren<engine::Text>(true)->text =
        firstLine + "\n" + words.substr(firstLine.size());
}

void FriendCell::SetData(const Data::UserInfoData& player) {
    user = player;
    nickname->text = user.nickname;
    comment->text = Utils::StringUtil::LimitString(user.comment, FriendConstants::CommentLimit);
    accessed->text = Utils::TimeUtil::ConvertLastLoginUnixTime(user.accessed_at);
    level->text = std::to_string(user.level);
    ShowCard(*mainCardContainer, CardThumbnail::Card(user.leader_card));
    ShowCard(*subCardContainer,
             user.leader_card ? CardThumbnail::Card(user.leader_card->support) : CardThumbnail::Card());
    ShowFigure();
    recordTitleThumbnail->ShowWorn(isActiveRecordTitle ? user.title_item_id : 0);
    // On a scene without this controller the button stays as it was.
    if (const auto* screen =
            Scene::SceneTransfer::GetSceneRootController<FriendRootController>(node->GetScene()))
        approvalButton->interactable = screen->BothHaveRoom(user);
}

void FriendCell::ShowFigure() {
    const auto leader = RowOf(CardThumbnail::Card(user.leader_card));
    board->node->SetActive(static_cast<bool>(leader));
    if (!leader)
        return;
    // Elements count from 1 and the pictures from 0: element 1 takes picture 0.
    board->SetIndex(leader->element - 1);
    figure->sprite = GameResourceManager::Instance()->GetCardPortrait(leader->image_id, leader->character_id);
}

void FriendCell::SetMenuType(Menu menu) {
    hitArea->node->SetActive(true);
    approvalButton->node->SetActive(menu == Menu::FellowRequestList);
    rejectButton->node->SetActive(menu == Menu::FellowRequestList);
    requestButton->node->SetActive(menu == Menu::SendFellowRequest);
    // Kept for later, since SetData may fill the row again. A title already showing is taken off
    // at once, while one that becomes allowed appears with the next SetData.
    isActiveRecordTitle = menu == Menu::FriendList;
    if (!isActiveRecordTitle)
        recordTitleThumbnail->ShowWorn(0);
}

void ScrollPage::Show(std::vector<Data::UserInfoData> users, FriendCell& original, Menu menu) {
    // Has to be read before the rows are removed, to be restored at the end.
    const float scrolled = recycleScroll->scrollRect->Scrolled().y;
    recycleScroll->RemoveAllItems();
    for (const auto& item : recycleScroll->Setup<Data::UserInfoData>(std::move(users), original)) {
        auto* cell = static_cast<FriendCell*>(item.get());
        cell->SetMenuType(menu);
        // The player is asked of the cell at the tap, so a row that was filled again sends the one
        // it shows now.
        cell->hitArea->Clicked().Subscribe(cell, [this, cell] { profile.Send(cell->User()); });
        cell->approvalButton->Clicked().Subscribe(cell, [this, cell] { approval.Send(cell->User()); });
        cell->rejectButton->Clicked().Subscribe(cell, [this, cell] { reject.Send(cell->User()); });
    }
    View::ScrollBackTo(*recycleScroll, scrolled);
}

void InputPage::OnStart() {
    // An empty field cannot be submitted; the button follows each change of the text.
    inputField->Changed().Subscribe(
        this, [this](const std::string& code) { submitButton->interactable = !code.empty(); });
    submitButton->Clicked().Subscribe(this, [this] { search.Send(inputField->GetText()); });
}

void ConfirmPage::Show(const Data::UserInfoData& user, const FriendCell& original, bool mayAsk) {
    // A further search replaces the row of the one before, which would otherwise stay in the
    // container.
    if (row)
        engine::Destroy(row);
    row = &engine::Instantiate(*original.node, viewContainer.get());
    row->SetActive(true);
    FriendCell* cell = row->Get<FriendCell>();
    cell->SetData(user);
    cell->SetMenuType(Menu::SendFellowRequest);
    cell->requestButton->interactable = mayAsk;
    // The handlers keep a copy of the player, because the reference passed in may be gone by the
    // time of a tap.
    cell->hitArea->Clicked().Subscribe(cell, [this, user] { profile.Send(user); });
    cell->requestButton->Clicked().Subscribe(cell, [this, user] { request.Send(user); });
}

}  // namespace N7::Friend
