/*
 * Shows one card at a time: SetData fills the texts, Open and Close only show and hide them, so
 * fill it before opening.
 */
#pragma once

#include "data/player/CardData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"

namespace N7::Gacha {

// A small panel with a drawn card's name and potential.
class GachaResultCardDetailView : public engine::Component {
public:
    engine::Ref<engine::Text> characterImageFileName, characterName, description;
    // May be left unset, unlike the texts, which are required.
    engine::Ref<engine::Button> closeBtn;
    MEMBERS(GachaResultCardDetailView, Component, closeBtn,
            required(characterImageFileName, characterName, description))
    ACTIONS(Open, Close)

    void SetData(const Data::CardData& card);
    void Open();
    void Close() { node->SetActive(false); }
};

}  // namespace N7::Gacha
