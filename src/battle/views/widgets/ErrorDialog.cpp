/*
 * Writes the heading and words of a data fault to the debug log.
 */
#include "battle/views/widgets/ErrorDialog.h"

#include "engine/base/Log.h"

namespace Battle::BattleMain {

COMPONENT(ErrorDialog)

void ErrorDialog::Show(const std::string& heading, const std::string& words) {
    engine::LogDebug(heading + " " + words);
}

}  // namespace Battle::BattleMain
