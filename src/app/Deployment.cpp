#include "app/Deployment.h"

#include <cstdlib>

#include "engine/Files.h"
#include "engine/Json.h"

const Deployment& Deployment::Current() {
    static const Deployment current = [] {
        const char* file = std::getenv("VERDANE_DEPLOYMENT");
        return file ? engine::FromJson<Deployment>(engine::Files::Read(file)) : Deployment();
    }();
    return current;
}
