#pragma once

#include "data/api/Gacha.h"
#include "server/Dice.h"
#include "server/Item.h"
#include "server/Table.h"

// The rows of content/server/gacha, and the chances that follow from them.
namespace server::gacha {

struct Product {
    int64_t id = 0;  // also of its banner, and of its master row
    std::string name, description;
    N7::Gacha::Kind kind{};
    N7::Gacha::SkipType skip_type{};
    std::string odds;
    int32_t sure_at = 0;  // after one less without the master row's special_save_rarity, it is certain
    std::string sure_odds;
    int32_t term_limit = 0;  // cards in one term; 0: any number
    int32_t select_count = 0;
    int64_t shown_accessory = 0;
    RECORD(Product, id, name, description, kind, skip_type, odds, sure_at, sure_odds, term_limit,
           select_count, shown_accessory)
};

struct Way {
    int64_t id = 0, gacha_id = 0;
    int32_t resource = 0, amount = 0, lot_count = 0;
    int64_t ticket = 0;     // the row of the ticket that pays
    std::string last_odds;  // for the last card, in place of the product's
    std::string bonus;
    std::vector<int64_t> earned_by;  // stages whose first clear gives one draw beyond the daily one

    bool IsFree() const { return resource == 2001; }
    bool IsDaily() const { return IsFree() || resource == PaidPointResource; }
    Item Price() const;
    void Check() const;
    RECORD(Way, id, gacha_id, resource, amount, lot_count, ticket, last_odds, bonus, earned_by)
};

// Of what a rarity's share is drawn: any line, the master row's pick-ups, the player's choice, any charm.
enum class Among { Cards, Featured, Chosen, Accessories };
ENUM_NAMES(Among, Cards, Featured, Chosen, Accessories)

struct Share {
    static constexpr int Whole = 10000;

    std::string odds;
    Among among{};
    int32_t rarity = 0, weight = 0;
    void Check() const;
    RECORD(Share, odds, among, rarity, weight)
};

extern const Table<Product> products;
extern const Table<Way> ways;
extern const Table<Share> shares;

// What a share holds; each is as likely as any other.
std::vector<Item> Prizes(const Share& share, const Product& product, const std::vector<int64_t>& chosen);
// The first cards of the lines among which a select draw lets him choose.
std::vector<int64_t> Offered(const Product& product);
int SureRarity(const Product& product);
// Whether its first clear gives a draw.
bool EarnsDraw(int64_t stageId);

struct Prize {
    Item item;
    int rarity = 0;
};

// All that one set of odds can give.
class Pool {
public:
    Pool(const Product& product, const std::string& odds, const std::vector<int64_t>& chosen);
    Prize Draw(Dice& dice) const;

private:
    struct Part {
        int weight = 0, rarity = 0;
        std::vector<Item> prizes;
    };
    std::vector<Part> parts;
};

}  // namespace server::gacha
