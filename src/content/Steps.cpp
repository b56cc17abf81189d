#include "content/Steps.h"

namespace content {

const std::vector<Step>& Steps() {
    static const std::vector<Step> steps = {
        {"pictures", PlanPictures},
        {"sounds", PlanSounds},
        {"story voices", PlanStoryVoices},
        {"databases", PlanDatabases},
        // Made of what the others made.
        {"actors", PlanActors},
        {"banks", PlanBanks},
        {"bundles", PlanBundles},
        {"movies", PlanMovies},
        {"shipped files", PlanShipped},
    };
    return steps;
}

}  // namespace content
