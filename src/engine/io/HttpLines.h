#pragma once

#include <vector>

namespace engine {

// This machine's port of each request whose reply has not arrived; 0 while it is not connected. By it a
// server in the same program knows the request.
std::vector<int> PortsOfUnanswered();

}  // namespace engine
