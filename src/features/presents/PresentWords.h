#pragma once

#include <string>

#include "data/api/Presents.h"

namespace N7::Present {

std::string InPink(const std::string& words);

// A line for each item, with its quantities added up. Categories, and the items within one, stand in the
// order in which they first appear.
std::string Summary(const Presents& presents);

// One present for each of those lines.
Presents OneOfEach(const Presents& presents);

}  // namespace N7::Present
