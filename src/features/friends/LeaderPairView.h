#pragma once

#include "features/decks/views/DeckSlot.h"

// The pair that leads a player's deck, in his profile: leader, supporter and two accessories, in that order.
class LeaderPairView : public engine::Component {
public:
    std::vector<engine::Ref<engine::Node>> imageObject;
    std::vector<engine::Ref<engine::Text>> characterName, characterlevel;
    std::vector<engine::Ref<engine::Image>> rarityIcon;
    std::vector<engine::Ref<engine::Image>> mainSubImage, cardEffect, frames;  // of the two cards
    std::vector<engine::Sprite> frameImgs;                                     // by rarity
    std::vector<engine::Ref<N7::Deck::DeckSlot>> accessorySlot;
    engine::Ref<N7::Deck::DeckSlot> supporterSlot;
    engine::Ref<engine::Node> supporterCaption;        // while there is none
    std::vector<engine::Ref<engine::Node>> howToOpen;  // beside the padlocks of the last three
    MEMBERS(LeaderPairView, Component,
            required(imageObject, characterName, characterlevel, rarityIcon, mainSubImage, cardEffect, frames,
                     frameImgs, accessorySlot, supporterSlot, supporterCaption, howToOpen))

    // With the places that the leader's evolution has opened. None shows nothing.
    void Show(const engine::Shared<N7::Data::CardDataWithSupport>& leader);
    // In another player's profile the accessories stand still, without their bars.
    void HideBarsAndAnimations();

private:
    void Clear();
    void ShowPair(const N7::Data::CardDataWithSupport& leader);
    void OpenPlaces(const N7::Data::CardData& leader);
    void ShowCard(size_t place, const N7::Data::CardData& card);
    void ShowAccessory(size_t slot, const engine::Shared<N7::Data::AccessoryData>& accessory);
    void ShowWords(size_t place, const engine::Sprite& rarity, const std::string& name, int level);

    std::vector<engine::Ref<engine::Node>> bustups;
};
