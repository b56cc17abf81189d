/*
 * Gathers a player's tickets into list rows and shows one such row. Rows counts tickets of the
 * same master as one stack, and SetData then displays a stack and keeps its ticket for the tap
 * handler.
 */
#include "features/gacha/top/GachaTicketView.h"

#include "assets/ResourceUtil.h"
#include "data/master/GachaTables.h"

namespace N7::Gacha {

COMPONENT(GachaTicketView)

std::vector<TicketStack> GachaTicketView::Rows(const std::vector<GachaTicketData>& tickets, int64_t gachaId) {
    std::vector<ViewModel> rows;
    for (const GachaTicketData& ticket : tickets) {
        if (ticket.gacha_id != gachaId)
            continue;
        // Rows keep the order in which masters first appear: tickets of masters 5, 7, 5 give 5
        // twice, then 7 once.
        const auto same = std::ranges::find(rows, ticket.master_id,
                                            [](const ViewModel& row) { return row.data.master_id; });
        if (same == rows.end())
            rows.push_back({ticket, 1});
        else
            ++same->sameQuantity;
    }
    return rows;
}

void GachaTicketView::SetData(const ViewModel& model) {
    ticket = model.data;
    const auto master = ticket.MasterData();
    icon->sprite = Utils::ResourceUtil::GetItemSprite(master->image_id);
    titleTxt->text = master->name.value_or("");
    countTxt->text = std::to_string(model.GetDisplayQuantity());
}

}  // namespace N7::Gacha
