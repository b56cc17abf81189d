#pragma once

#include <string>

namespace Tolvar {
class Statement;
}

namespace pemmit::Scenario {

// A field of a statement that does not run: trimmed, not calculated, empty when it is missing.
std::string WrittenField(const Tolvar::Statement& statement, int index);

}  // namespace pemmit::Scenario
