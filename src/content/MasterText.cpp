/*
 * Loads the master tables from their CSV files into a shared container, gathering complaints
 * instead of stopping at the first. The constructor walks the list of table sources and hands each
 * file that exists to Read, which matches the header to the members of the record class and turns
 * lines into records. Beside them Read keeps the file and line of each accepted row, and PlaceOf
 * looks these up by table and row number.
 */
#include "content/MasterText.h"

#include "content/Build.h"
#include "data/master/MasterDataContainer.h"
#include "engine/base/CsvReader.h"

namespace content {
namespace {

using engine::CsvReader;
using N7::Data::MasterRows;
using Cell = CsvReader::Cell;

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
        // An unknown column is kept as null, so that the cells after it still line up with their
        // columns.
        columns.push_back(member);
    }

    std::vector<MasterRows::Record> records;
    std::map<int64_t, std::string> ids;
    auto& lines = places[std::string(table)];
    for (auto cells = reader.Next(); !cells.empty(); cells = reader.Next()) {
        const std::string place = file + ":" + std::to_string(reader.line);
        if (cells.size() != columns.size()) {
            Complain(place, std::to_string(cells.size()) + " cells for " + std::to_string(columns.size()) +
                                " columns");
            continue;
        }
        auto row = rows.NewRecord();
        // A cell without a value leaves the member as NewRecord made it. One that cannot be read
        // is complained of, but its row stays.
        for (size_t i = 0; i < columns.size(); ++i)
            if (columns[i] && cells[i] &&
                !engine::ReadText(columns[i]->type(), columns[i]->In(row.get()), *cells[i]))
                Complain(place, std::string(columns[i]->name) + " cannot be \"" + *cells[i] + "\"");
        const int64_t id = engine::ReadInt(record.Find("id")->type(), record.Find("id")->In(row.get()));
        // The first row with an id keeps it; try_emplace leaves that entry alone, so the complaint
        // can name its place.
        const auto [first, isNew] = ids.try_emplace(id, place);
        if (!isNew) {
            Complain(place, "the id " + std::to_string(id) + " is taken by " + first->second);
            continue;
        }
        records.push_back(std::move(row));
        // Grows only together with records, so that a row number means the same in both.
        lines.push_back(place);
    }
    rows.Fill(std::move(records));
}

std::string MasterText::PlaceOf(std::string_view table, size_t row) const {
    // The table must have been read and the row must be one of its accepted ones; neither is
    // checked here.
    return places.find(table)->second[row];
}

}  // namespace content
