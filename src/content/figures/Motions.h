#pragma once

#include "content/figures/Figure.h"

namespace content {

// The <motion> elements of a sheet, rows of poses, as the game's clips for a Puppet: by name, each for both
// sides ("Run_L", "Run_R").
std::map<std::string, std::string> ClipsOf(const Figure& figure, const pugi::xml_node& sheet);

// The sheet's <animator>, whose states and ways are written once for both sides, with these clips.
std::string AnimatorOf(const pugi::xml_node& sheet, const std::map<std::string, std::string>& clips);

}  // namespace content
