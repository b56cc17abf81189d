#pragma once

#include "engine/controls/InputField.h"
#include "features/friends/FriendRootController.h"
#include "ui/widgets/BaseImageChanger.h"
#include "ui/widgets/RecordTitleThumbnail.h"

namespace N7::Friend {

// A number on a red spot, which hides while there is nothing to count.
class CounterBadge : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    int max = 99;
    MEMBERS(CounterBadge, Component, required(text), max)

    void SetCount(int count);
};

// The plainest row for another player: name, level and the start of his comment. On no screen yet.
class BaseFriendCell : public UI::RecycleScrollView::BaseItem<Data::UserInfoData> {
public:
    engine::Ref<engine::Text> nameText, levelText, comment;
    MEMBERS(BaseFriendCell, BaseItem, required(nameText, levelText, comment))

    void SetData(const Data::UserInfoData& player) override;
};

// Another player in a row: in lists, as the result of a search, and in questions about him.
class FriendCell : public UI::RecycleScrollView::BaseItem<Data::UserInfoData> {
public:
    engine::Ref<engine::Text> nickname, comment, accessed, level;
    engine::Ref<engine::Node> mainCardContainer, subCardContainer;
    engine::Ref<engine::Button> hitArea, approvalButton, rejectButton, requestButton;
    engine::Ref<RecordTitleThumbnail> recordTitleThumbnail;
    engine::Ref<Utils::ImageSwapper> board;  // behind the leader, by element
    engine::Ref<engine::Image> figure;
    MEMBERS(FriendCell, BaseItem,
            required(nickname, comment, accessed, level, mainCardContainer, subCardContainer, hitArea,
                     approvalButton, rejectButton, requestButton, recordTitleThumbnail, board, figure))

    void SetData(const Data::UserInfoData& player) override;
    const Data::UserInfoData& User() const { return user; }
    // Shows the buttons of that menu; they take the title's place.
    void SetMenuType(FriendConstants::Menu menu);

    void OnCreate() override;

private:
    void ShowFigure();

    Data::UserInfoData user;
    bool isActiveRecordTitle = true;
};

// The list of friends, or of those who ask.
class ScrollPage : public engine::Component {
public:
    engine::Ref<UI::RecycleScrollView> recycleScroll;
    MEMBERS(ScrollPage, Component, required(recycleScroll))

    engine::Subject<Data::UserInfoData> profile, approval, reject;

    // The list stays where it was scrolled to.
    void Show(std::vector<Data::UserInfoData> users, FriendCell& original, FriendConstants::Menu menu);
};

// Asks for a player's code. It is empty each time it comes.
class InputPage : public engine::Component {
public:
    engine::Ref<engine::Button> submitButton;
    engine::Ref<engine::InputField> inputField;
    MEMBERS(InputPage, Component, required(submitButton, inputField))

    engine::Subject<std::string> search;

    void OnStart() override;
    void OnEnable() override { inputField->SetText(""); }
};

// The player who was found.
class ConfirmPage : public engine::Component {
public:
    engine::Ref<engine::Node> viewContainer;
    MEMBERS(ConfirmPage, Component, required(viewContainer))

    engine::Subject<Data::UserInfoData> profile, request;

    void Show(const Data::UserInfoData& user, const FriendCell& original, bool mayAsk);

private:
    engine::Ref<engine::Node> row;
};

}  // namespace N7::Friend
