/*
 * Formats the result of feeding a card and the request to evolve one as text; the first leaves out
 * the card itself, the familiarity and the voice ids.
 */
#include "data/api/Growth.h"

#include "app/text/Format.h"

namespace N7::Card {

std::string EnhancementResultTransactionUpdateEntity::ResponceBody::ToString() const {
    return ::Format(
        "[ResponceBody: cooking_character_master_id={0}, big_hit={1}, noodle_master_id={2}, "
        "target_character_master_id={3}, cooking_message={4}, target_message={5}]",
        cooking_character_master_id, big_hit, noodle_master_id, target_character_master_id, cooking_message,
        target_message);
}

std::string EvolutionCardResultEntitiy::Request::ToString() const {
    return ::Format("card_id:{0}, evolution_level:{1}", id, card.evolution_level);
}

}  // namespace N7::Card
