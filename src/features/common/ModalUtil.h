#pragma once

#include <string>
#include <vector>

#include "data/player/CardData.h"
#include "ui/dialogs/ModalObject.h"

namespace N7::Utils {

// The dialogs in which every screen shows a card or an item.
struct ModalUtil {
    using Card = engine::Shared<Data::CardData>;
    using Cards = std::vector<Card>;

    // All of them give null while such a dialog lies on top already.
    static Modal CardOpne(int64_t masterId);  // as it would be when new
    // Arrows and flicks lead to the other cards of the list.
    static Modal CardOpne(const Card& card, const Cards& list);
    // flickType: from which side it comes in, 1 from the right, -1 from the left; 0 appears in its place.
    static Modal CardOpne(const Card& card, const engine::Shared<Cards>& list, int flickType,
                          bool familiarity);
    static Modal ItemOpen(const std::string& title, const std::string& label);
};

}  // namespace N7::Utils
