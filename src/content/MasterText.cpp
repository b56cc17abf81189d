#include "content/MasterText.h"

#include <optional>

#include "content/Build.h"
#include "data/master/MasterDataContainer.h"

namespace content {
namespace {

using N7::Data::MasterRows;

// A cell of a row: absent when nothing stands between its commas, not when it is "".
using Cell = std::optional<std::string>;

// Commas separate cells; a cell with commas or line breaks stands in quotes, with "" for a quote. \n is a
// line break. Lines that begin with # are notes.
class CsvReader {
public:
    explicit CsvReader(std::string_view text) : rest(text) {}

    // Empty at the end.
    std::vector<Cell> Next() {
        while (!rest.empty() && (rest[0] == '#' || rest[0] == '\n' || rest[0] == '\r'))
            TakeLine();
        line = nextLine;
        std::vector<Cell> cells;
        if (rest.empty())
            return cells;
        do
            cells.push_back(TakeCell());
        while (TakeIf(','));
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
};

}  // namespace

MasterText::MasterText(const std::filesystem::path& folder)
    : container(std::make_shared<N7::Data::MasterDataContainer>()) {
    for (const auto& source : N7::Data::TableSources()) {
        const std::string file = std::string(source.table) + ".csv";
        if (std::filesystem::exists(folder / file))
            Read(file, source.name, ReadFile(folder / file));
        else
            Complain(file, "is missing");
    }
}

void MasterText::Read(const std::string& file, std::string_view table, const std::string& text) {
    CsvReader reader(text);
    MasterRows& rows = container->Table(table);
    const engine::Class& record = rows.RecordClass();

    std::vector<const engine::Member*> columns;
    for (const Cell& name : reader.Next()) {
        const engine::Member* member = record.Find(name.value_or(""));
        if (!member || member->flags)
            Complain(file + ":" + std::to_string(reader.line), "no column \"" + name.value_or("") + "\"");
        columns.push_back(member);
    }

    std::vector<MasterRows::Record> records;
    std::map<int64_t, std::string> ids;
    auto& lines = places[std::string(table)];
    for (auto cells = reader.Next(); !cells.empty(); cells = reader.Next()) {
        const std::string place = file + ":" + std::to_string(reader.line);
        if (cells.size() != columns.size())
            Complain(place, std::to_string(cells.size()) + " cells for " + std::to_string(columns.size()) +
                                " columns");
        auto row = rows.NewRecord();
        for (size_t i = 0; i < std::min(cells.size(), columns.size()); ++i)
            if (columns[i] && cells[i] &&
                !engine::ReadText(columns[i]->type(), columns[i]->In(row.get()), *cells[i]))
                Complain(place, std::string(columns[i]->name) + " cannot be \"" + *cells[i] + "\"");
        const int64_t id = engine::ReadInt(record.Find("id")->type(), record.Find("id")->In(row.get()));
        const auto [first, isNew] = ids.try_emplace(id, place);
        if (!isNew) {
            Complain(place, "the id " + std::to_string(id) + " is taken by " + first->second);
            continue;
        }
        records.push_back(std::move(row));
        lines.push_back(place);
    }
    rows.Fill(std::move(records));
}

std::string MasterText::PlaceOf(std::string_view table, size_t row) const {
    return places.find(table)->second[row];
}

}  // namespace content
