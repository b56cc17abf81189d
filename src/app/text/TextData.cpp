/*
 * Holds the table of texts and fills in their placeholders. Instance reads the table on first use,
 * and Get, both Format functions and Lookup draw on it. While reading, Read checks each row
 * against the names that NamesOf builds from TextIds.inc.
 */
#include "app/text/TextData.h"

#include <unordered_map>

#include "app/LinkedDictionaryNode.h"
#include "app/text/TextRows.h"
#include "engine/base/Content.h"
#include "engine/draw/Text.h"

namespace N7::Utils {
namespace {

// What layouts name: <Text id="Close"/>.
std::string Lookup(const std::string& name) {
    const auto id = NamesOf(TextData::IDs{}).Value(name);
    if (!id)
        throw engine::DataError("there is no text called " + name);
    return TextData::Get(static_cast<TextData::IDs>(*id)).text;
}

// Exists for its side effect: the lookup is registered while the program's static objects are set
// up. Only the function is handed over here; the table is not read until a text is asked for.
[[maybe_unused]] const bool isHandedIn = (engine::Text::SetLookup(&Lookup), true);

template <class T>
std::string FormatAll(const TextData::Param& param, const std::vector<T>& arguments) {
    return FormatList(param.text, std::vector<FormatArgument>(arguments.begin(), arguments.end()));
}

}  // namespace

const engine::EnumTable& NamesOf(TextData::IDs) {
    static const engine::EnumTable table{{
#define TEXT(name, number) {#name, number},
#include "app/text/TextIds.inc"
#undef TEXT
    }};
    return table;
}

const TextData& TextData::Instance() {
    // Initialised once, even with several threads. If reading throws, the next call tries again.
    static const TextData instance = Read(engine::Content::Read("texts/japanese.txt"));
    return instance;
}

const TextData::Param& TextData::Get(IDs ids) {
    return Instance().paramDictionary.at(ids);
}

std::string TextData::Format(IDs ids, const std::vector<IDs>& arguments) {
    // The identifiers are replaced by their texts first; from there on both overloads work alike.
    std::vector<std::string> texts;
    for (const IDs argument : arguments)
        texts.push_back(Get(argument).text);
    return FormatAll(Get(ids), texts);
}

std::string TextData::Format(IDs ids, const std::vector<std::string>& arguments) {
    return FormatAll(Get(ids), arguments);
}

LinkedDictionaryNode TextData::GetCategoryDictionary() {
    return LinkedDictionaryNode::Of(Instance());
}

TextData TextData::Read(std::string_view lines) {
    // The keys are views of names in the static table of NamesOf, which outlives this map.
    std::unordered_map<std::string_view, IDs> known;
    for (const auto& [name, value] : NamesOf(IDs{}).entries)
        known[name] = static_cast<IDs>(value);

    TextData table;
    for (const TextRow& row : ParseTextRows(lines)) {
        const std::string name = row[0];
        const auto id = known.find(name);
        if (id == known.end() || table.paramDictionary.contains(id->second))
            throw engine::DataError("line " + std::to_string(row.line) + " of the texts: " + name +
                                    (id == known.end() ? " is no identifier" : " stands twice"));
        std::string text = row[1];
        // Only the first tab separates. Further ones belong to the text and are put back between
        // the cells.
        for (size_t i = 2; i < row.cells.size(); ++i)
            text += '\t' + row.cells[i];
        table.paramDictionary[id->second] = {name, text};
    }
    return table;
}

}  // namespace N7::Utils
