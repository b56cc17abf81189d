#include "content/Steps.h"

namespace content {

const std::vector<Step>& Steps() {
    static const std::vector<Step> steps = {
        {"pictures", PlanPictures},
        {"sounds", PlanSounds},
        {"databases", PlanDatabases},
    };
    return steps;
}

}  // namespace content
