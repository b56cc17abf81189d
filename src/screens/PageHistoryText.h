#pragma once

#include <string>

#include "screens/PageViewController.h"

namespace N7::View {

// For the log. Of what a page is handed, texts and numbers are told, and of anything else the type.
std::string ToString(const PageStack& stack);
std::string ToString(const PageHistory& entry);
std::string ToString(const PageOverrideCommand& command);

}  // namespace N7::View

namespace N7::Scene {

struct History;
struct CacheObject;

std::string ToString(const History& entry);
std::string ToString(const CacheObject& cache);

}  // namespace N7::Scene
