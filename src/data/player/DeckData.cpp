/*
 * Boils a deck place with its full cards down to bare ids, and reads or replaces its accessory
 * slots. A place without an accessory list counts as holding none.
 */
#include "data/player/DeckData.h"

namespace N7::Data {
namespace {

std::optional<int64_t> OwnedCard(const engine::Shared<CardDataWithSupport>& attached) {
    return attached ? attached->user_card_id : std::nullopt;
}

}  // namespace

DeckCardData::DeckCardData(const CardDataWithSupport& c)
    : deck_card_id(c.id),
      user_card_id(c.user_card_id),
      support_user_card_id(OwnedCard(c.support)),
      accessory_ids(std::in_place),
      assist_user_card_id(OwnedCard(c.assist)),
      support_user_card_2_id(OwnedCard(c.support_2)) {
    // An empty slot stays in the list as nullopt, so that the index remains the slot number.
    for (const auto& accessory : c.accessories)
        accessory_ids->push_back(accessory ? std::optional(accessory->id) : std::nullopt);
}

std::vector<int64_t> DeckCardData::Accessories() const {
    std::vector<int64_t> held;
    if (accessory_ids)
        for (const auto& id : *accessory_ids)
            if (id)
                held.push_back(*id);
    return held;
}

void DeckCardData::SetAccessories(const std::vector<std::optional<int64_t>>& ids) {
    auto held = ids;
    // Closes the gaps: 7, none, 9 becomes 7, 9, and 9 moves from slot 2 to slot 1.
    std::erase(held, std::nullopt);
    accessory_ids = held.empty() ? std::nullopt : std::optional(std::move(held));
}

// No list, a slot past its end and an empty slot all give nullopt.
std::optional<int64_t> DeckCardData::AccessoryAt(size_t slot) const {
    return accessory_ids && slot < accessory_ids->size() ? (*accessory_ids)[slot] : std::nullopt;
}

}  // namespace N7::Data
