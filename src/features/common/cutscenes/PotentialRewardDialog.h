#pragma once

#include "engine/draw/Text.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/figures/SDCharacter.h"

namespace N7::Data {
struct CardData;
}

// Tells what a card has earned by reaching the border of its potential: a charm, or a new background.
class PotentialRewardDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<SDCharacterController> sdChara;
    engine::Ref<engine::Node> itemComponent;
    engine::Ref<engine::Text> nameLabel, wordsLabel;
    MEMBERS(PotentialRewardDialog, Component, required(sdChara, itemComponent, nameLabel, wordsLabel))

    void SetData(const N7::Data::CardData& card);
};
