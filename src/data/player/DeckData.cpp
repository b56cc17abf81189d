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
    for (const auto& accessory : c.accessories)
        accessory_ids->push_back(accessory ? std::optional(accessory->id) : std::nullopt);
}

}  // namespace N7::Data
