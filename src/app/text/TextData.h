#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "app/text/Format.h"
#include "engine/base/OrderedMap.h"

class LinkedDictionaryNode;

namespace N7::Utils {

// The table of everything the player reads. Texts lie in content/texts/, one line for each identifier.
class TextData {
public:
    enum class IDs : int32_t;  // their names: TextIds.h. IDs() is the empty text's

    struct Param {
        std::string id, text;

        template <class... Arguments>
        std::string Format(const Arguments&... arguments) const {
            return ::Format(text, arguments...);
        }
        std::string ToString() const { return ::Format("[TextData.Param] {0}:{1}", id, text); }
        RECORD(Param, id, text)
    };
    using IDsParamDictionary = engine::OrderedMap<IDs, Param>;
    IDsParamDictionary paramDictionary;

    static const TextData& Instance();
    // Throws std::out_of_range for an identifier without a text; a test keeps the table complete.
    static const Param& Get(IDs ids);

    // The text with its placeholders filled by numbers, texts, and the texts of other identifiers.
    template <class... Arguments>
    static std::string Format(IDs ids, const Arguments&... arguments) {
        return Get(ids).Format(Argument(arguments)...);
    }
    static std::string Format(IDs ids, const std::vector<IDs>& arguments);
    static std::string Format(IDs ids, const std::vector<std::string>& arguments);

    // The identifiers by the parts of their names, made anew for each call.
    static LinkedDictionaryNode GetCategoryDictionary();

    // Reads "identifier, tab, text" lines. Throws engine::DataError for an unknown or repeated identifier.
    static TextData Read(std::string_view lines);

private:
    template <class T>
    static FormatArgument Argument(const T& value) {
        if constexpr (std::is_same_v<T, IDs>)
            return FormatArgument(Get(value).text);
        else
            return FormatArgument(value);
    }
};

const engine::EnumTable& NamesOf(TextData::IDs);

}  // namespace N7::Utils
