/*
 * Splits text files into rows of tab-separated cells; ReadTextRows fetches a file by name and
 * leaves the rest to ParseTextRows.
 */
#include "app/text/TextRows.h"

#include "engine/base/Content.h"
#include "engine/base/Strings.h"

namespace N7::Utils {

std::vector<TextRow> ParseTextRows(std::string_view file) {
    std::vector<TextRow> rows;
    int number = 0;
    for (std::string& line : engine::SplitAt(file, '\n')) {
        // Counted before empty lines and notes are skipped, so that row.line matches the file.
        ++number;
        if (line.ends_with('\r'))
            line.pop_back();
        if (line.empty() || line.starts_with('#'))
            continue;
        rows.push_back({number, engine::SplitAt(engine::Replaced(std::move(line), "\\n", "\n"), '\t')});
    }
    return rows;
}

std::vector<TextRow> ReadTextRows(const std::string& name) {
    return ParseTextRows(engine::Content::Read("texts/" + name + ".txt"));
}

}  // namespace N7::Utils
