/*
 * Holds just the COMPONENT line of a type without methods.
 */
#include "features/common/EvolutionInfoDisplay.h"

namespace N7::Card {

COMPONENT(EvolutionInfoDisplay)

}  // namespace N7::Card
