#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {
struct MasterCharacterData;
}

namespace N7::Utils {

struct RandomUtil {
    // A waykeeper whom everybody can meet; no guests.
    static int64_t BaseCharacterID();
    // Whose card is drawn from the player's cards; he must have one.
    static int64_t CharacterID();
    static Data::Row<Data::MasterCharacterData> Character();
};

}  // namespace N7::Utils
