/*
 * Sells goods in two calls. The first checks that the player has them and notes the sale as a
 * transaction; the second takes them, gives the coins and tells what is left. Both get the goods
 * from the noted sale through GoodsOf, so they speak of the same item and quantity.
 */
#include "data/api/Items.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Items.h"
#include "server/Transaction.h"

// Food for cards is sold for coins.

using namespace N7::Data;
using namespace N7::Entities;

namespace server {
namespace {

using Sale = EnhancementItemDisposalTransactionCreateEntity::Request;
using Sales = Transaction<Sale, "EnhancementItemDisposalTransactionCreateEntity::Request">;

Item GoodsOf(const Sale& sale) {
    return {ItemCategory::EnhancementItem, sale.id, sale.enhancement_item.quantity};
}

Reply BeginSale(Call& call) {
    Sale sale = call.Read<Sale>();
    // The path decides what is sold, whatever id the body carried.
    sale.id = call.Id();
    // GoodsOf passes the quantity on as it is, so zero and less must stop here.
    if (sale.enhancement_item.quantity < 1)
        throw engine::DataError("nothing to sell");
    Require(call, GoodsOf(sale));
    return EnhancementItemDisposalTransactionCreateEntity{.transaction = {Sales::Begin(call, sale)}};
}

Reply Sell(Call& call, const Sale& sale) {
    const Item goods = GoodsOf(sale);
    Pay(call, goods);
    const auto master = MasterDataStore::GetEnhancementItemData(sale.id);
    // Three pieces at a price of 100 bring 300 coins.
    Give(call, Item::Coins(goods.quantity * master->disposal_price));

    const auto left = engine::MakeShared<EnhancementItemData>();
    left->id = left->master_id = sale.id;
    // Asked after Pay, so this is what remains.
    left->quantity = static_cast<int32_t>(Held(*call.player, goods));
    left->active_skill_level_potential = master->active_skill_level_potential;
    return EnhancementItemDisposalTransactionUpdateEntity{.enhancement_item = left};
}

const Calls sales{{"POST /my/enhancement_items/{id}/disposal/transactions", BeginSale},
                  {"PUT /my/enhancement_items/{id}/disposal/transactions/{id}", Sales::Finish<Sell>}};

}  // namespace
}  // namespace server
