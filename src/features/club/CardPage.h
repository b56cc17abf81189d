#pragma once

#include "features/cards/CardThumbListController.h"
#include "features/club/BaseClubPage.h"

namespace N7::ClubWorking {

// Who is to go? First the leader, then a card of another character. Those who are away are not offered.
class CardPage : public BaseClubPage {
public:
    engine::Ref<CardThumbListController> cardThumList;
    engine::Ref<engine::Text> message;
    MEMBERS(CardPage, BaseClubPage, required(cardThumList, message))

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

private:
    CardThumbListController::Cards Candidates() const;
    std::vector<CardThumbListController::PlayerCharaType> WorkingCharacters() const;
    bool IsAvailable(const CardThumbnail::Card& card) const;
    void SetWorkingChara(View::Thumb::SettingView& settingView) const;
    void OnInitThumbnail(const CardThumbListController::Thumbs& list);
    void SetThumbDisplay(CardThumbnail& thumb) const;
    void OnTapCard(const CardThumbnail::Card& card);
    void OnSelectedAllCards(const CardThumbnail::Card& secondaryCard);

    CardThumbnail::Card primaryCard;
    std::vector<engine::Ref<CardThumbnail>> thumbs;
};

}  // namespace N7::ClubWorking
