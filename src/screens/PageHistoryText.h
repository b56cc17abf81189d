#pragma once

#include <string>

#include "screens/PageViewController.h"

namespace N7::View {

// For the log. Of what a page is handed, texts and numbers are told, and of anything else the type.
std::string ToString(const PageStack& stack);
std::string ToString(const PageHistory& entry);
std::string ToString(const PageOverrideCommand& command);

}  // namespace N7::View
