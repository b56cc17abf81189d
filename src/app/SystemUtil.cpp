/*
 * Keeps a random identifier for the installation in the preferences, scales a canvas by width or
 * height, and passes text on to the debug log.
 */
#include "app/SystemUtil.h"

#include "app/Format.h"
#include "engine/Canvas.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Time.h"

namespace N7::Utils {

std::string SystemUtil::GetUniqueID() {
    constexpr std::string_view key = "DeviceId";
    std::string id = engine::Preferences::Get(key);
    // An empty text counts as not stored yet, so later calls return the first draw.
    if (id.empty()) {
        id = Format("{0:x16}{1:x16}", engine::Random::Bits(), engine::Random::Bits());
        engine::Preferences::Set(key, id);
    }
    return id;
}

void SystemUtil::SetupAspectView(engine::Canvas* canvas) {
    if (!canvas)
        return;
    canvas->scaling = engine::CanvasScaling::ByWidthOrHeight;
    canvas->Fit();
}

void IOUtil::NativeLog(std::string_view log) {
    engine::LogDebug(log);
}

}  // namespace N7::Utils
