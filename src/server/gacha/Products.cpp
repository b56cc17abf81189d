/*
 * Turns table rows into what a draw can give. A set of odds is the group of share rows with one
 * odds name; Prizes lists what each share holds, and Pool keeps those lists with their weights and
 * draws in two steps. The Check methods throw DataError on rows that a Pool could not draw from
 * properly.
 */
#include "server/gacha/Products.h"

#include <algorithm>

#include "data/master/CardTables.h"
#include "data/master/GachaTables.h"
#include "data/master/MasterDataStore.h"

using namespace N7::Data;

namespace server::gacha {

const Table<Product> products{"gacha/products"};
const Table<Way> ways{"gacha/lineups"};
const Table<Share> shares{"gacha/odds"};

namespace {

std::vector<int64_t> LinesOf(int rarity) {
    std::vector<int64_t> lines;
    // Ids that end in 0 are the first cards of their lines, so 1230 is listed and 1231 is not.
    for (const auto& card : MasterDataStore::AllCards())
        if (card->id % 10 == 0 && card->rarity == rarity)
            lines.push_back(card->id);
    return lines;
}

bool IsFeatured(const Product& product, int64_t card) {
    // The separators at both ends let the first and last ids match too, and keep 120 from being
    // found inside 1120.
    const std::string ids = ";" + MasterDataStore::GetGachas(product.id)->pickup_id.value_or("") + ";";
    return ids.find(";" + std::to_string(card) + ";") != std::string::npos;
}

}  // namespace

Item Way::Price() const {
    // A nonzero ticket wins over resource, and amount then counts tickets.
    return ticket ? Item{ItemCategory::GachaTicket, ticket, amount} : Item::Resource(resource, amount);
}

void Way::Check() const {
    const Product& product = products.At(gacha_id);
    if (lot_count < 1 || lot_count > 10)
        throw engine::DataError("the tree has ten lanterns");
    if (!earned_by.empty() && !IsFree())
        throw engine::DataError("only free draws are earned");
    // Empty odds are allowed and skip both tests. Offered stands in for the player's choice, so
    // that a Chosen share isn't taken for an empty one.
    for (const std::string& odds : {product.odds, product.sure_odds, last_odds}) {
        const auto parts = shares.Where(&Share::odds, odds);
        if (!odds.empty() && parts.empty())
            throw engine::DataError("there are no odds " + odds);
        for (const Share& share : parts)
            if (Prizes(share, product, Offered(product)).empty())
                throw engine::DataError("a share of " + odds + " holds nothing");
    }
}

void Share::Check() const {
    int total = 0;
    // Adds up the whole set that this row belongs to, not the row alone: 300, 1700 and 8000 make
    // 10000 and pass.
    for (const Share& share : shares.Where(&Share::odds, odds))
        total += share.weight;
    if (total != Whole)
        throw engine::DataError("the weights of " + odds + " make " + std::to_string(total));
}

std::vector<Item> Prizes(const Share& share, const Product& product, const std::vector<int64_t>& chosen) {
    std::vector<Item> prizes;
    if (share.among == Among::Accessories) {
        for (const auto& charm : MasterDataStore::AllAccessories())
            if (static_cast<int>(charm->rarity) == share.rarity)
                prizes.push_back({ItemCategory::Accessory, charm->id});
        return prizes;
    }
    // For Chosen the cards are taken as handed in; the share's rarity does not filter them.
    for (const int64_t card : share.among == Among::Chosen ? chosen : LinesOf(share.rarity))
        if (share.among != Among::Featured || IsFeatured(product, card))
            prizes.push_back({ItemCategory::Card, card});
    return prizes;
}

std::vector<int64_t> Offered(const Product& product) {
    // The first Chosen share decides, and only the product's ordinary odds are searched.
    for (const Share& share : shares.Where(&Share::odds, product.odds))
        if (share.among == Among::Chosen)
            return LinesOf(share.rarity);
    return {};
}

Pool::Pool(const Product& product, const std::string& odds, const std::vector<int64_t>& chosen) {
    for (const Share& share : shares.Where(&Share::odds, odds))
        parts.push_back({share.weight, share.rarity, Prizes(share, product, chosen)});
}

Prize Pool::Draw(Dice& dice) const {
    // The weight picks the part, then its prizes are equally likely. A weight of 300 over three
    // prizes gives each 1%, so a longer list lowers the chance of each prize but not that of the
    // part.
    const Part& part = dice.Pick(parts, &Part::weight);
    return {part.prizes.at(dice.Between(0, std::ssize(part.prizes) - 1)), part.rarity};
}

int SureRarity(const Product& product) {
    return MasterDataStore::GetGachas(product.id)->special_save_rarity;
}

bool EarnsDraw(int64_t stageId) {
    return std::ranges::any_of(
        ways, [&](const Way& way) { return std::ranges::count(way.earned_by, stageId) > 0; });
}

}  // namespace server::gacha
