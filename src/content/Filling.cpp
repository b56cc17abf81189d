/*
 * Turns one XML entry into as many texts as it has rows or names to stand for. Of picks the source
 * and makes a Filling for each row or name; Fill then copies a text and asks Value what belongs in
 * a pair of braces. Value tries the name of a file or folder first, then the cells of a CSV row,
 * then the columns of a master row. A Filling from a master table holds bare pointers into the
 * container's rows, so the container has to outlive it.
 */
#include "content/Filling.h"

#include <algorithm>
#include <set>

#include "app/text/Format.h"
#include "content/Build.h"
#include "data/master/MasterDataContainer.h"
#include "engine/base/CsvReader.h"
#include "engine/base/Strings.h"

namespace content {
namespace {

// As pictures are named: "ssr".
std::string RarityName(int64_t rarity) {
    return engine::Lowered(ToText(static_cast<N7::Data::CardRarity>(rarity)));
}

// Tells a column from other things that stand in braces: in "{ color: red }" the part before the
// colon is " color", whose blank rules it out.
bool IsWord(std::string_view text) {
    return !text.empty() &&
           std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

// Stems drop the extension, and the set sorts them and merges doubles, so a file "01.svg" beside a
// folder "01" gives one name. A folder that doesn't exist gives no names, and so no fillings.
std::set<std::string> NamesIn(const std::filesystem::path& folder) {
    std::set<std::string> names;
    if (!std::filesystem::is_directory(folder))
        return names;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().filename() != "sprites.xml")
            names.insert(entry.path().stem());
    return names;
}

}  // namespace

std::vector<Filling> Filling::Of(const pugi::xml_node& entry, MasterText& master,
                                 const std::filesystem::path& source) {
    std::vector<Filling> fillings;
    if (const auto table = entry.attribute("table")) {
        const N7::Data::MasterRows& rows = master.container->Table(table.value());
        fillings.resize(rows.Size());
        for (size_t row = 0; row < rows.Size(); ++row) {
            fillings[row].type = &rows.RecordClass();
            fillings[row].row = rows.At(row);
            fillings[row].place = "content/master/" + master.PlaceOf(table.value(), row);
        }
    } else if (const auto rows = entry.attribute("rows")) {
        const std::string file = rows.value() + std::string(".csv"), text = ReadFile(source / file);
        engine::CsvReader reader(text);
        // The first record names the columns for the records after it.
        const auto columns = reader.Next();
        for (auto row = reader.Next(); !row.empty(); row = reader.Next()) {
            Filling& filling = fillings.emplace_back();
            filling.place = "content/" + file + ':' + std::to_string(reader.line);
            // A short row leaves its last columns out of the cells, so their braces stay as they
            // are; cells beyond the header are dropped.
            for (size_t i = 0; i < std::min(row.size(), columns.size()); ++i)
                filling.cells[columns[i].value_or("")] = row[i].value_or("");
        }
    } else if (const auto folder = entry.attribute("each")) {
        for (const std::string& name : NamesIn(source / folder.value()))
            fillings.emplace_back().each = name;
    } else {
        fillings.emplace_back();
    }
    return fillings;
}

std::string Filling::Fill(std::string_view text) const {
    std::string filled;
    // Braces without a value give only their "{" back, and the search goes on right behind it.
    // With each = "x", "a{b{each}" first yields "a{", as "b{each" is no value, and then "bx".
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{')) {
        filled += text.substr(0, open);
        text.remove_prefix(open + 1);
        const size_t close = text.find('}');
        const auto value = close == text.npos ? std::nullopt : Value(text.substr(0, close));
        filled += value.value_or("{");
        if (value)
            text.remove_prefix(close + 1);
    }
    return filled.append(text);
}

std::optional<std::string> Filling::Value(std::string_view braced) const {
    if (braced == "each" && !each.empty())
        return each;
    const size_t colon = braced.find(':');
    const std::string_view column = braced.substr(0, colon);
    if (const auto cell = cells.find(column); cell != cells.end()) {
        int64_t number = 0;
        // With a format, an empty cell counts as 0, while a cell that is no number goes out as
        // written.
        if (colon == braced.npos || (!cell->second.empty() && !engine::ReadText(number, cell->second)))
            return cell->second;
        return ToText(number, braced.substr(colon + 1));
    }
    // IsWord has to come first: it refuses an empty column, which has no first character to look
    // at. Braces such as "{0}" stay.
    if (!type || !IsWord(column) || std::isdigit(static_cast<unsigned char>(column[0])))
        return {};
    const engine::Member* member = type->Find(column);
    // A misspelt column of a master table stops the work here, whereas one of a CSV row just
    // leaves its braces standing.
    if (!member)
        throw std::runtime_error("the table has no column " + std::string(column));
    // Types are compared by address. Text that is absent becomes empty, and ":lower" is the only
    // suffix that changes it.
    if (&member->type() == &engine::TypeOf<std::optional<std::string>>()) {
        const std::string text =
            static_cast<const std::optional<std::string>*>(member->In(row))->value_or("");
        return braced.ends_with(":lower") ? engine::Lowered(text) : text;
    }
    if (colon == braced.npos)
        return engine::WriteText(member->type(), member->In(row));
    const int64_t number = engine::ReadInt(member->type(), member->In(row));
    const std::string_view specifier = braced.substr(colon + 1);
    return specifier == "name" ? RarityName(number) : ToText(number, specifier);
}

}  // namespace content
