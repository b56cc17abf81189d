#include "content/Steps.h"

namespace content {

const std::vector<Step>& Steps() {
    static const std::vector<Step> steps = {
        {"databases", PlanDatabases},  // tells of faults in the rows that the others fill in
        {"pictures", PlanPictures},
        {"sounds", PlanSounds},
        {"story voices", PlanStoryVoices},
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
