#include "app/text/TextData.h"

#include <unordered_map>

#include "app/LinkedDictionaryNode.h"
#include "engine/base/Content.h"
#include "engine/draw/Text.h"

namespace N7::Utils {
namespace {

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\\' && i + 1 < text.size() && text[i + 1] == 'n') {
            plain += '\n';
            ++i;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

// What layouts name: <Text id="Close"/>.
std::string Lookup(const std::string& name) {
    const auto id = NamesOf(TextData::IDs{}).Value(name);
    if (!id)
        throw engine::DataError("there is no text called " + name);
    return TextData::Get(static_cast<TextData::IDs>(*id)).text;
}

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
    static const TextData instance = Read(engine::Content::Read("texts/japanese.txt"));
    return instance;
}

const TextData::Param& TextData::Get(IDs ids) {
    return Instance().paramDictionary.at(ids);
}

std::string TextData::Format(IDs ids, const std::vector<IDs>& arguments) {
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
    std::unordered_map<std::string_view, IDs> known;
    for (const auto& [name, value] : NamesOf(IDs{}).entries)
        known[name] = static_cast<IDs>(value);

    TextData table;
    for (int number = 1; !lines.empty(); ++number) {
        const size_t end = std::min(lines.find('\n'), lines.size());
        std::string_view line = lines.substr(0, end);
        lines.remove_prefix(std::min(end + 1, lines.size()));
        if (line.ends_with('\r'))
            line.remove_suffix(1);
        if (line.empty() || line.starts_with('#'))
            continue;
        const size_t tab = std::min(line.find('\t'), line.size());
        const std::string_view name = line.substr(0, tab);
        const auto id = known.find(name);
        if (id == known.end() || table.paramDictionary.contains(id->second))
            throw engine::DataError("line " + std::to_string(number) + " of the texts: " + std::string(name) +
                                    (id == known.end() ? " is no identifier" : " stands twice"));
        table.paramDictionary[id->second] = {std::string(name),
                                             Unescape(line.substr(std::min(tab + 1, line.size())))};
    }
    return table;
}

}  // namespace N7::Utils
