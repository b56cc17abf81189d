#pragma once

#include <string>
#include <vector>

namespace content {

class Build;

// What layouts, stories, code and rows name although no step of the build makes it and no source holds it:
//     "content/scenes/HomeScene.xml:12: no cue system_se_999"
// content/names.xml says what the game asks for on behalf of rows. The build is planned, and need not run.
std::vector<std::string> MissingNames(const Build& build);

}  // namespace content
