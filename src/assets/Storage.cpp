/*
 * Turns the free bytes that the device reports into whole megabytes, and keeps the last answer for
 * callers that ask often.
 */
#include "assets/Storage.h"

#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace {

struct Measurement {
    // Negative until the first measurement, which forces one.
    int64_t availableMB = -1;
    double time = 0;
};

engine::Global<Measurement> last;

}  // namespace

int64_t Storage::AvailableStorageMB() {
    // Rounded down: 1,572,864 bytes give 1.
    return static_cast<int64_t>(engine::Files::FreeStorage() >> 20);
}

int64_t pemmit::ABControl::StorageAvailableManager::getAvailableMB() {
    if (last->availableMB < 0 || engine::Time::real - last->time > 1)
        *last = {Storage::AvailableStorageMB(), engine::Time::real};
    return last->availableMB;
}
