/*
 * Builds the card lists and the dialog that shows them, with its buttons and warning fitted to the
 * purpose it is opened for.
 */
#include "features/gacha/select/SelectGachaDialog.h"

#include "features/common/CardThumbnail.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::Gacha {

COMPONENT(SelectGachaDialog)

SelectGachaDialog::Cards SelectGachaDialog::ChosenOf(const SelectGachaCardsEntity::content& offer) {
    Cards cards;
    for (const auto& card : offer.selected_cards)
        cards.push_back(engine::MakeShared<Data::CardData>(card.content_id));
    return cards;
}

Modal SelectGachaDialog::Open(Cards cards, Purpose purpose, bool warns) {
    // The lambda copies its captures, so it has its own cards even if the dialog is built after
    // this call.
    return Dialog<SelectGachaDialog>(
        ModalCreatorTemplatesName::SelectGachaDialog, [=](SelectGachaDialog& dialog, ModalComponents& parts) {
            dialog.Init(cards);
            if (warns)
                parts["message"]->SetText("ガチャをひいたあとは、選んだカードを変更できません。");
            // Confirm keeps the labels of both buttons, Change renames both, and Look renames
            // cancel and hides ok, leaving nothing to accept.
            if (purpose != Purpose::Confirm)
                parts["cancel"]->SetText("とじる");
            if (purpose == Purpose::Change)
                parts["ok"]->SetText("再選択");
            parts["ok"]->node->SetActive(purpose != Purpose::Look);
        });
}

void SelectGachaDialog::Init(const Cards& cards) {
    for (const auto& card : cards) {
        CardThumbnail& thumbnail = CardThumbnail::Create(cardThumbnailContainer.get());
        thumbnail.SetData(card);
        thumbnail.SetDisplayMode(CardThumbnail::DisplayMode::Gacha);
    }
}

}  // namespace N7::Gacha
