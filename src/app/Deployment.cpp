/*
 * Builds the settings once, on the first call; later calls return the same object, even if the
 * variable changes.
 */
#include "app/Deployment.h"

#include <cstdlib>

#include "engine/base/Files.h"
#include "engine/base/Json.h"

const Deployment& Deployment::Current() {
    static const Deployment current = [] {
        const char* file = std::getenv("VERDANE_DEPLOYMENT");
        return file ? engine::FromJson<Deployment>(engine::Files::Read(file)) : Deployment();
    }();
    return current;
}
