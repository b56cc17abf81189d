#pragma once

#include "server/Calls.h"
#include "server/Item.h"

namespace server {

// Something that waits in the present box, in the shape in which the game reads it.
struct Present {
    int64_t id = 0;
    std::string title, name;                                       // why it came, and what it is
    int64_t reception_at = 0, received_at = 0, receivable_at = 0;  // arrived, was taken, ends (0: never)
    int32_t quantity = 0;
    ItemCategory item_category_id{};
    int64_t item_id = 0;
    RECORD(Present, id, title, name, reception_at, received_at, receivable_at, quantity, item_category_id,
           item_id)

    Item Contents() const { return {item_category_id, item_id, quantity}; }
    bool HasEnded(int64_t now) const { return receivable_at != 0 && now > receivable_at; }
    // What the tables lack waits unseen: it would keep all others in the box.
    bool IsUnknown() const;
    bool IsThere(int64_t now) const;
};

struct Presents {
    static constexpr auto key = "presents";
    static constexpr const char* LackedRoom = "持ちきれなかったアイテムです。";  // why a present came
    static constexpr int32_t NoodlePortion = 10;  // of those: a nearly full box can take one

    std::vector<Present> waiting, received;  // the oldest first
    int64_t lastId = 0;
    RECORD(Presents, waiting, received, lastId)
};

// Puts it into the box of the call's player, for so many seconds or for ever.
void SendPresent(Call& call, const Item& item, const std::string& title, int64_t seconds = 0);

}  // namespace server
