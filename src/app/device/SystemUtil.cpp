/*
 * Keeps a random identifier in the preferences, adjusts canvases and forwards text to the debug
 * log.
 */
#include "app/device/SystemUtil.h"

#include "app/text/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"

namespace N7::Utils {

std::string SystemUtil::GetUniqueID() {
    constexpr std::string_view key = "DeviceId";
    std::string id = engine::Preferences::Get(key);
    if (id.empty()) {
        // Two separate draws fix their order; as arguments of one call they could be evaluated
        // either way round.
        const uint64_t first = engine::Random::Bits(), second = engine::Random::Bits();
        id = Format("{0:x16}{1:x16}", first, second);
        engine::Preferences::Set(key, id);
    }
    return id;
}

void SystemUtil::SetupAspectView(engine::Canvas* canvas) {
    if (!canvas)
        return;
    // The mode is set first, so that Fit works with it.
    canvas->scaling = engine::CanvasScaling::ByWidthOrHeight;
    canvas->Fit();
}

void IOUtil::NativeLog(std::string_view log) {
    engine::LogDebug(log);
}

}  // namespace N7::Utils
