/*
 * Opening the regulation writes two lines to the debug log, the second with the address.
 */
#include "screens/AgreeDialog.h"

#include "engine/base/Log.h"

namespace N7::Regulation {

COMPONENT(AgreeDialog)

void AgreeDialog::OpenRegulation() {
    engine::LogDebug("view regulation text");
    engine::LogDebug("url:" + regulationURL);
}

}  // namespace N7::Regulation
