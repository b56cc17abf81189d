/*
 * Couples a ticket with the number of its kind and declares the list row that shows such a stack.
 * Rows turns the player's tickets into these stacks for one product.
 */
#pragma once

#include "data/api/Gacha.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::Gacha {

struct TicketStack {
    GachaTicketData data;
    int sameQuantity = 0;
    // Caps only what is shown: a stack of 12000 reads 9999, while sameQuantity keeps the full
    // number.
    int GetDisplayQuantity() const { return std::min(sameQuantity, 9999); }
};

// A row of the list of tickets.
class GachaTicketView : public UI::RecycleScrollView::BaseItem<TicketStack> {
public:
    using ViewModel = TicketStack;

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> titleTxt, countTxt;
    engine::Ref<engine::Button> button;
    MEMBERS(GachaTicketView, BaseItem, required(icon, titleTxt, countTxt, button))

    // One for each kind of that product's tickets.
    static std::vector<ViewModel> Rows(const std::vector<GachaTicketData>& tickets, int64_t gachaId);

    void SetData(const ViewModel& model) override;
    const GachaTicketData& Ticket() const { return ticket; }

private:
    GachaTicketData ticket;
};

}  // namespace N7::Gacha
