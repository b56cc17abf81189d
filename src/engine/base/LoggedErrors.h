#pragma once

#include <string>
#include <vector>

namespace engine {

// The errors that went to standard error since the last call, the first hundred at most. What a sink took is
// not among them. Scripts and tests fail by these.
std::vector<std::string> TakeLoggedErrors();

}  // namespace engine
