#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Commas separate cells; a cell with commas or line breaks stands in quotes, with "" for a quote. \n is a
// line break. Lines that begin with # are notes. A byte order mark, as spreadsheets write it, is skipped.
class CsvReader {
public:
    // A cell of a row: absent when nothing stands between its commas, not when it is "".
    using Cell = std::optional<std::string>;

    explicit CsvReader(std::string_view text) : rest(text) {
        if (rest.starts_with("\xEF\xBB\xBF"))
            rest.remove_prefix(3);
    }

    // Empty at the end. A row that lacks a quotation mark comes as absent cells, too many of them.
    std::vector<Cell> Next() {
        while (!rest.empty() && (rest[0] == '#' || rest[0] == '\n' || rest[0] == '\r'))
            TakeLine();
        line = nextLine;
        std::vector<Cell> cells;
        if (rest.empty())
            return cells;
        const std::string_view row = rest;
        do
            cells.push_back(TakeCell());
        while (TakeIf(','));
        mostCells = std::max(mostCells, cells.size());
        const bool isWhole = rest.empty() || rest[0] == '\n' || rest[0] == '\r';
        if (!isWhole || std::ranges::count(row.substr(0, row.size() - rest.size()), '"') % 2)
            cells.assign(mostCells + 1, Cell());
        TakeLine();
        return cells;
    }

    int line = 0;  // of the row that was read last

private:
    void TakeLine() {
        const size_t end = rest.find('\n');
        rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
        ++nextLine;
    }

    bool TakeIf(char symbol) {
        const bool there = !rest.empty() && rest[0] == symbol;
        if (there)
            rest.remove_prefix(1);
        return there;
    }

    Cell TakeCell() {
        std::string cell;
        if (!TakeIf('"')) {
            const size_t end = std::min(rest.find_first_of(",\r\n"), rest.size());
            cell = rest.substr(0, end);
            rest.remove_prefix(end);
            return cell.empty() ? Cell() : WithLineBreaks(std::move(cell));
        }
        while (!rest.empty()) {
            const char symbol = rest[0];
            rest.remove_prefix(1);
            if (symbol == '"' && !TakeIf('"'))
                break;
            nextLine += symbol == '\n';
            if (symbol != '\r')
                cell += symbol;
        }
        return WithLineBreaks(std::move(cell));
    }

    static std::string WithLineBreaks(std::string text) {
        for (size_t at = text.find("\\n"); at != text.npos; at = text.find("\\n", at + 1))
            text.replace(at, 2, "\n");
        return text;
    }

    std::string_view rest;
    int nextLine = 1;
    size_t mostCells = 0;
};

}  // namespace engine
