/*
 * Builds the HTML page that tells a player the odds of one product. RatesPage finds the product by
 * its path, and Page puts together a summary for each set of odds, then a list of prizes for each
 * ordinary share. The lists come from Prizes, which Pool also uses, so a change there alters the
 * page and the draws together.
 */
#include "server/gacha/Rates.h"

#include <cstdio>
#include <set>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "server/gacha/Products.h"

namespace server::gacha {
namespace {

// Takes a double because callers pass a share divided among its prizes: 300 gives 3.000%, and 300
// over seven prizes gives 0.429%.
std::string Percent(double weight) {
    char text[16];
    std::snprintf(text, sizeof text, "%.3f%%", 100 * weight / Share::Whole);
    return text;
}

std::string Heading(const Share& share) {
    // A rarity without an entry here makes at() throw, so a new one must be added before a share
    // uses it.
    const std::map<int, std::string> rarities{{100, "N"},  {200, "R"},   {300, "SR"},
                                              {350, "MR"}, {400, "SSR"}, {500, "UR"}};
    // Indexed by Among, so the order must stay that of the enumerators.
    const char* const kinds[] = {"道守", "ピックアップ", "選んだ道守", "お守り"};
    return rarities.at(share.rarity) + " " + kinds[static_cast<int>(share.among)] + "　" +
           Percent(share.weight);
}

std::string NameOf(const Item& prize) {
    const std::string name = prize.Name().value_or("");
    if (prize.category != ItemCategory::Card)
        return name;
    return "［" + N7::Data::MasterDataStore::GetCardData(prize.id)->nickname.value_or("") + "］" + name;
}

std::string Summary(const std::string& title, const std::string& odds) {
    std::string html = "<h2>" + title + "</h2><ul>";
    for (const Share& share : shares.Where(&Share::odds, odds))
        html += "<li>" + Heading(share) + "</li>";
    return html + "</ul>";
}

std::string Details(const Share& share, const Product& product) {
    // Without a choice a Chosen share has no prizes to list. It gets one line for each chosen
    // card's chance instead: 300 with a select_count of 3 shows 1.000%.
    const auto prizes = Prizes(share, product, {});
    std::string html = "<h2>" + Heading(share) + "</h2><ul>";
    if (share.among == Among::Chosen)
        html += "<li>1人につき　" + Percent(1.0 * share.weight / product.select_count) + "</li>";
    for (const Item& prize : prizes)
        html += "<li>" + NameOf(prize) + "　" + Percent(1.0 * share.weight / prizes.size()) + "</li>";
    return html + "</ul>";
}

std::string Page(const Product& product) {
    std::string html =
        "<!DOCTYPE html><html lang=\"ja\"><meta charset=\"utf-8\"><title>提供割合</title>"
        "<link rel=\"stylesheet\" href=\"/pages/style.css\">";
    html += Summary(product.name + "の提供割合", product.odds);
    // Starting with the empty name skips ways that have no last_odds. Ways that share a set get
    // one summary, under the lot_count of the first.
    std::set<std::string> told{""};
    for (const Way& way : ways.Where(&Way::gacha_id, product.id))
        if (told.insert(way.last_odds).second)
            html += Summary(std::to_string(way.lot_count) + "回ひくときの最後の1回", way.last_odds);
    if (product.sure_at)
        html +=
            Summary("確定までの回数が" + std::to_string(product.sure_at) + "に届いた1回", product.sure_odds);
    // Only the ordinary odds are listed prize by prize; the last and the certain draw have just
    // their summaries above.
    for (const Share& share : shares.Where(&Share::odds, product.odds))
        html += Details(share, product);
    return html;
}

}  // namespace

std::optional<std::string> RatesPage(const std::string& path) {
    // The whole path must match, so a trailing slash finds nothing.
    for (const Product& product : products)
        if (path == "/pages/gacha/" + std::to_string(product.id))
            return Page(product);
    return std::nullopt;
}

}  // namespace server::gacha
