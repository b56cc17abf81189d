#include "content/Steps.h"

namespace content {

const std::vector<Step>& Steps() {
    static const std::vector<Step> steps = {
        {"pictures", PlanPictures},
        {"sounds", PlanSounds},
        {"databases", PlanDatabases},
        {"bundles", PlanBundles},  // made of what the others made
    };
    return steps;
}

}  // namespace content
