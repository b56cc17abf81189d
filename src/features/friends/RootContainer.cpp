/*
 * Runs the friend screen: the list of friends, the requests received, and the search for a player
 * to invite. TapMenu makes a menu current, resets what is visible, has the controller load both
 * lists, and ends in ShowList, which draws whatever menu is current by then. The pages only report
 * taps; the coroutines here put the question, call the controller and redraw. The controller's
 * lists and CurrentMenuType are the shared state, and the sort settings are kept here.
 */
#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/player/UserGameData.h"
#include "features/friends/FriendProfile.h"
#include "features/friends/FriendViews.h"
#include "ui/bars/FooterManager.h"
#include "ui/dialogs/ConfirmContentsDialog.h"
#include "ui/dialogs/Dialog.h"
#include "ui/lists/SorterUtil.h"
#include "ui/lists/ToggleTab.h"
#include "ui/widgets/N7Toggle.h"

namespace N7::Friend {

using engine::Ref;
using engine::Routine;
using Utils::ConfirmContentsDialog;
using Utils::TextData;
using Buttons = ConfirmContentsDialog::ButtonDisplayMode;
using IDs = TextData::IDs;
using Menu = FriendConstants::Menu;
using User = Data::UserInfoData;

// By what the lists are sorted.
class FriendSortDialog : public engine::Component {
public:
    Ref<engine::Toggle> rank, login;
    MEMBERS(FriendSortDialog, Component, required(rank, login))
};

// All that the player sees and does on the friend screen: three menus, and the questions they lead to.
class RootContainer : public engine::Component {
public:
    Ref<FriendRootController> controller;
    Ref<ToggleTab> menuTab;
    Ref<engine::Text> titleText, noticeText, friendCounter, cautionLabel;
    Ref<ScrollPage> scrollPage;
    Ref<InputPage> inputPage;
    Ref<ConfirmPage> confirmPage;
    Ref<FriendCell> friendCell;  // the original of all rows
    Ref<engine::Button> sortButton, orderbyButton, toSerchIdButton;
    Ref<CounterBadge> counterBadge;
    MEMBERS(RootContainer, Component,
            required(controller, menuTab, titleText, noticeText, friendCounter, cautionLabel, scrollPage,
                     inputPage, confirmPage, friendCell, sortButton, orderbyButton, toSerchIdButton,
                     counterBadge))

    void OnStart() override;

private:
    enum class Sort { Rank, Last_Login };
    enum class Order { Ascending, Descending };

    Routine TapMenu(Menu menu);
    void ShowPage(const engine::Component& page);
    void ShowList();
    void ShowFromTop();
    void ShowCounts();
    std::vector<User> Sorted(const std::vector<User>& users) const;
    Routine ChooseSort();
    void FlipOrder();

    // These take their arguments by value, because they go on after waits, when a reference from a
    // page's event may no longer hold.
    Routine Search(std::string code);
    Routine Request(User user);
    Routine Accept(User user);
    Routine Reject(User user);
    Routine Delete(User user, Ref<FriendProfile> profile);
    void OpenProfile(const User& user);
    Modal OpenConfirm(const User& user, IDs title, IDs text, Buttons buttons);

    // Highest level first until the player chooses otherwise. Changing menus leaves both settings
    // alone, and they order the received requests too, although the buttons for them are hidden
    // there.
    Sort sortType = Sort::Rank;
    Order orderType = Order::Descending;
};

COMPONENT(FriendSortDialog)
COMPONENT(RootContainer)

namespace {

void Label(const engine::Button& button, IDs id) {
    button.node->GetInChildren<engine::Text>(true)->text = TextData::Get(id).text;
}

}  // namespace

void RootContainer::OnStart() {
    menuTab->OnPageChangedAsObservable().Subscribe(this, [this](const Ref<N7Toggle>& tab) {
        // Only a tab that goes on counts, and only for a menu that isn't current yet. TapMenu
        // makes its menu current at once, so a repeated event for it neither plays the sound nor
        // loads again.
        if (const auto menu = static_cast<Menu>(tab->PageNo);
            tab->IsOn() && menu != controller->CurrentMenuType) {
            Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
            Start(TapMenu(menu));
        }
    });
    scrollPage->profile.Subscribe(this, [this](const User& user) { OpenProfile(user); });
    scrollPage->approval.Subscribe(this, [this](const User& user) { Start(Accept(user)); });
    scrollPage->reject.Subscribe(this, [this](const User& user) { Start(Reject(user)); });
    // Draws again from the lists already held, without loading.
    scrollPage->recycleScroll->Outgrown().Subscribe(this, [this] { ShowList(); });
    inputPage->search.Subscribe(this, [this](const std::string& code) { Start(Search(code)); });
    confirmPage->profile.Subscribe(this, [this](const User& user) { OpenProfile(user); });
    confirmPage->request.Subscribe(this, [this](const User& user) { Start(Request(user)); });
    sortButton->Clicked().Subscribe(this, [this] { Start(ChooseSort()); });
    orderbyButton->Clicked().Subscribe(this, [this] { FlipOrder(); });
    // Starting the send menu afresh is what leads from the confirm page back to the input page.
    toSerchIdButton->Clicked().Subscribe(this, [this] { Start(TapMenu(Menu::SendFellowRequest)); });
    controller->Outdated().Subscribe(this, [this] { Start(TapMenu(controller->CurrentMenuType)); });
    const Menu* before = controller->PlaceBefore<Menu>();
    if (!before)
        return void(Start(TapMenu(Menu::FriendList)));
    // The bar puts its own first tab on in this frame.
    engine::AfterFrames().Subscribe(this, [this, menu = *before] {
        // Must come before the tab is moved: the tab's handler then finds the menu already current
        // and stays quiet, and the one TapMenu below does the loading.
        controller->CurrentMenuType = menu;
        menuTab->SetChangePage(static_cast<int>(menu));
        Start(TapMenu(menu));
    });
}

// --- Menus

// Every menu needs both lists; what could not be read before is asked for again.
Routine RootContainer::TapMenu(Menu menu) {
    // Picked by the number of the menu, so the order here must follow the values of Menu.
    constexpr IDs titles[] = {IDs::Fr_Title_FriendList, IDs::Fr_Title_Approval, IDs::Fr_Title_Invite};
    controller->CurrentMenuType = menu;
    titleText->text = TextData::Get(titles[static_cast<int>(menu)]).text;
    noticeText->node->SetActive(menu == Menu::FellowRequestList);
    for (const auto& part : {friendCounter->node, sortButton->node, orderbyButton->node})
        part->SetActive(menu == Menu::FriendList);
    // The old rows and the note go before the first wait, so that they don't stand under the new
    // title while the lists load.
    scrollPage->recycleScroll->RemoveAllItems();
    cautionLabel->node->SetActive(false);
    if (menu == Menu::SendFellowRequest)
        ShowPage(*inputPage);
    else
        ShowPage(*scrollPage);

    co_await controller->LoadFellowRequests(true);
    co_await controller->LoadMyFriends(true);
    // ShowList reads CurrentMenuType instead of the argument, so if the player has moved on during
    // the waits, the rows still fit the menu now on screen.
    ShowList();
}

// Compares addresses, so exactly one of the three pages is on, provided the argument is one of
// them.
void RootContainer::ShowPage(const engine::Component& page) {
    scrollPage->node->SetActive(&page == scrollPage.get());
    inputPage->node->SetActive(&page == inputPage.get());
    confirmPage->node->SetActive(&page == confirmPage.get());
    toSerchIdButton->node->SetActive(&page == confirmPage.get());
}

void RootContainer::ShowList() {
    ShowCounts();
    const Menu menu = controller->CurrentMenuType;
    // The counts above are brought up to date for every menu, but this one has no list to fill.
    if (menu == Menu::SendFellowRequest)
        return;
    const bool isFriends = menu == Menu::FriendList;
    const auto users = isFriends ? controller->Friends() : controller->Senders();
    cautionLabel->node->SetActive(users.empty());
    cautionLabel->text =
        TextData::Get(isFriends ? IDs::Fr_FriendList_Nothing : IDs::Fr_Approval_Nothing).text;
    scrollPage->Show(Sorted(users), *friendCell, menu);
}

// Sorts pointers into the given list and copies the users only once their order is settled. Both
// keys are widened to one type, so a single function serves either sort.
std::vector<User> RootContainer::Sorted(const std::vector<User>& users) const {
    std::vector<const User*> listing;
    for (const User& user : users)
        listing.push_back(&user);
    const auto keyOf = [this](const User* user) -> int64_t {
        return sortType == Sort::Rank ? user->level : user->accessed_at;
    };
    std::vector<User> sorted;
    for (const User* user : Utils::SorterUtil::Sort(listing, keyOf, orderType == Order::Ascending))
        sorted.push_back(*user);
    return sorted;
}

void RootContainer::ShowCounts() {
    // With 12 friends and room for 50 this gives "12<size=32>/50</size>", the limit in its own
    // size.
    friendCounter->text =
        Format("{0}<size=32>/{1}</size>", controller->CurrentFriend(), controller->FriendCapacity());
    const int fellorCount = static_cast<int>(controller->Senders().size());
    counterBadge->SetCount(fellorCount);
    // The footer's mark is only ever put out here. With two requests left it stays as it is; when
    // the last one is answered, the count is 0 and it goes.
    if (auto* footer = FooterManager::Instance(); footer && fellorCount == 0) {
        footer->HasFellowRequest = false;
        footer->UpdateMenuState();
    }
}

Routine RootContainer::ChooseSort() {
    const auto fill = [this](FriendSortDialog& dialog) {
        (sortType == Sort::Rank ? dialog.rank : dialog.login)->SetOn(true);
    };
    // Only the rank toggle is read; when it is off, the choice counts as last login.
    const auto take = [this](FriendSortDialog& dialog) {
        sortType = dialog.rank->IsOn() ? Sort::Rank : Sort::Last_Login;
    };
    if (!co_await Dialog<FriendSortDialog>("Friend/SortDialog", fill, take))
        co_return;
    Label(*sortButton, sortType == Sort::Rank ? IDs::Fr_User_Level : IDs::Last_Login);
    ShowFromTop();
}

void RootContainer::FlipOrder() {
    orderType = orderType == Order::Ascending ? Order::Descending : Order::Ascending;
    Label(*orderbyButton, orderType == Order::Ascending ? IDs::Ascending : IDs::Descending);
    ShowFromTop();
}

// For a changed order, where the old place in the list means nothing. Accept, Reject and Delete
// call ShowList directly and don't empty the rows first.
void RootContainer::ShowFromTop() {
    scrollPage->recycleScroll->RemoveAllItems();
    ShowList();
}

// --- Making and losing friends

Routine RootContainer::Search(std::string code) {
    // The player's own code is caught before the server is asked.
    if (code == LocalData::UserGameData::Instance().UserCode) {
        Notice("Fr_UI_Send", "Fr_ID_Search_Own", "Close");
        co_return;
    }
    // Filled through the pointer during the wait; it lives in the coroutine, so the pointer stays
    // good.
    User user;
    co_await controller->SearchUser(code, &user);
    ShowPage(*confirmPage);
    // The last argument is true only if both sides have room and the two aren't friends yet.
    confirmPage->Show(user, *friendCell, controller->BothHaveRoom(user) && !controller->IsFriend(user.id));
}

Routine RootContainer::Request(User user) {
    if (!co_await OpenConfirm(user, IDs::Fr_UI_Send, IDs::Fr_Invite_1, Buttons::GreenGray))
        co_return;
    co_await controller->SendFelloeRequest(user.id);
    co_await TapMenu(Menu::SendFellowRequest);
}

Routine RootContainer::Accept(User user) {
    // Users are shown, but requests are answered by their own id. If this user has no request any
    // more, nothing happens.
    const auto id = controller->RequestFrom(user.id);
    if (!id)
        co_return;
    co_await controller->AcceptFellowRequest(*id);
    co_await controller->RemoveFellowRequest(*id);
    ShowList();
    // Nothing is asked here: the dialog comes after the deed, has just a close button, and its
    // result is ignored.
    co_await OpenConfirm(user, IDs::Fr_UI_Approval, IDs::Fr_Approval_1, Buttons::Gray);
}

Routine RootContainer::Reject(User user) {
    // Looked up before the question, so that a request already gone doesn't raise one.
    const auto id = controller->RequestFrom(user.id);
    if (!id)
        co_return;
    if (!co_await OpenConfirm(user, IDs::Fr_UI_Approval, IDs::Fr_Reject_1, Buttons::RedGray))
        co_return;
    co_await controller->RejectFellowRequest(*id);
    co_await controller->RemoveFellowRequest(*id);
    ShowList();
}

Routine RootContainer::Delete(User user, Ref<FriendProfile> profile) {
    if (!co_await OpenConfirm(user, IDs::Fr_UI_Delete, IDs::Fr_Delete_Friend_1, Buttons::RedGray))
        co_return;
    co_await controller->DeleteFriend(user.id);
    // The profile may have closed during the question or the call, so it is tested only now.
    if (profile)
        CloseDialog(*profile, true);
    ShowList();
}

void RootContainer::OpenProfile(const User& user) {
    // Settled when the profile opens: one opened from a request or a search result offers no
    // deletion.
    const bool mayDelete = controller->CurrentMenuType == Menu::FriendList;
    Dialog<FriendProfile>("Friend/ProfileDialog",
                          [self = Ref<RootContainer>(this), user, mayDelete](FriendProfile& profile) {
                              profile.SetupFriendProfile(user, mayDelete);
                              profile.DeleteFriendAsObservable().Subscribe(
                                  self, [self, user, shown = Ref<FriendProfile>(&profile)] {
                                      // Started on the container and not on the profile, since
                                      // Delete closes the profile and still has the list to
                                      // redraw.
                                      self->Start(self->Delete(user, shown));
                                  });
                          });
}

Modal RootContainer::OpenConfirm(const User& user, IDs title, IDs text, Buttons buttons) {
    const ConfirmContentsDialog::ContentsDialogData data{TextData::Get(title).text, TextData::Get(text).text,
                                                         "", friendCell->node, buttons};
    // The answer is what Request, Reject and Delete wait for. Data and user are captured as
    // copies, because this function returns while the dialog is still open.
    return Dialog<ConfirmContentsDialog>(
        "Layouts/Prefabs/Modal/ConfirmContents", [data, user](ConfirmContentsDialog& dialog) {
            dialog.SetData(data);
            dialog.contentsContainer->GetInChildren<FriendCell>(true)->SetData(user);
            if (data.DisplayMode == Buttons::Gray)
                Label(*dialog.grayButton, IDs::Close);
        });
}

}  // namespace N7::Friend
