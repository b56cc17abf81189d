/*
 * Builds the few battle texts that depend on input: character names, plain or with a resized age
 * mark, and the suffix for small-memory devices.
 */
#include "battle/kernel/BattleConstants.h"

#include "app/device/Platform.h"
#include "app/text/Format.h"
#include "data/rules/CharacterUtil.h"

namespace Battle {

std::string BattleConstants::CharaName(PlayerCharaType type) {
    return N7::Utils::CharacterUtil::DisplayName(type);
}

std::string BattleConstants::CharaName(PlayerCharaType type, int suffixFontsize) {
    std::string name = CharaName(type);
    // Only the mark itself is wrapped in the size tag; a name without one stays unchanged.
    for (const std::string_view age : {"(中)", "(小)"})
        if (const size_t at = name.find(age); at != std::string::npos)
            name.replace(at, age.size(), Format("<size={0}>{1}</size>", suffixFontsize, age));
    return name;
}

std::string BattleConstants::ResourceSuffix() {
    return Platform::Current().MemoryMegabytes() < LOW_MEMORY_DEVICE_BORDER ? "_low" : "";
}

}  // namespace Battle
