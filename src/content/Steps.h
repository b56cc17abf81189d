#pragma once

#include <string_view>
#include <vector>

namespace content {

class Build;

// A kind of content: `plan` reads its sources and adds the files to be made.
struct Step {
    std::string_view name;
    void (*plan)(Build&);
};

const std::vector<Step>& Steps();

void PlanPictures(Build& build);
void PlanSounds(Build& build);
void PlanDatabases(Build& build);
void PlanBanks(Build& build);  // of every "sounds/SHEET/CUE.ogg" that a step before has added
void PlanBundles(Build& build);

}  // namespace content
