#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Tolvar {
class Statement;
}

namespace pemmit::Scenario {

// All parts, the empty ones too: never none.
std::vector<std::string> SplitAt(std::string_view text, char separator);
// What is put in is not searched again. An empty `word` is found nowhere.
std::string Replaced(std::string text, std::string_view word, std::string_view by);
// A field of a statement that does not run: trimmed, not calculated, empty when it is missing.
std::string WrittenField(const Tolvar::Statement& statement, int index);

}  // namespace pemmit::Scenario
