#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace N7::Utils {

// One line of a file in content/texts/: its cells stand between tabs, and \n in them is a line break. Empty
// lines and notes, which begin with #, are no rows.
struct TextRow {
    int line = 0;  // of the file, from 1
    std::vector<std::string> cells;

    // Empty for a cell beyond the last.
    std::string operator[](size_t cell) const { return cell < cells.size() ? cells[cell] : std::string(); }
};

std::vector<TextRow> ParseTextRows(std::string_view file);
// Those of content/texts/NAME.txt. Throws engine::DataError when there is no such file.
std::vector<TextRow> ReadTextRows(const std::string& name);

}  // namespace N7::Utils
