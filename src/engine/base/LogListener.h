#pragma once

#include "engine/base/Log.h"

namespace engine {

// Hears each line that the calling thread logs from now on, beside the line's usual way out. What it logs
// itself it does not hear. Null: nobody.
using LogListener = void (*)(LogLevel level, std::string_view text);
void SetLogListener(LogListener listener);

}  // namespace engine
