#pragma once

#include "data/api/Gacha.h"
#include "ui/dialogs/Dialog.h"

namespace N7::Gacha {

// Shows the cards that were chosen for a select draw.
class SelectGachaDialog : public engine::Component, public ModalBase {
public:
    using Cards = std::vector<engine::Shared<Data::CardData>>;
    enum class Purpose { Confirm, Change, Look };

    engine::Ref<engine::Node> cardThumbnailContainer;
    MEMBERS(SelectGachaDialog, Component, required(cardThumbnailContainer))

    static Cards ChosenOf(const SelectGachaCardsEntity::content& offer);
    // `warns`: says that a draw fixes the choice.
    static Modal Open(Cards cards, Purpose purpose, bool warns);

    void Init(const Cards& cards);
};

}  // namespace N7::Gacha
