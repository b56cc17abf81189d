#include "scenario/words/WordText.h"

#include "scenario/script/ScriptText.h"
#include "scenario/script/SequenceSource.h"

namespace pemmit::Scenario {

std::vector<std::string> SplitAt(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

std::string Replaced(std::string text, std::string_view word, std::string_view by) {
    if (word.empty())
        return text;
    for (size_t at = 0; (at = text.find(word, at)) != text.npos; at += by.size())
        text.replace(at, word.size(), by);
    return text;
}

std::string WrittenField(const Tolvar::Statement& statement, int index) {
    return index < statement.Length() ? std::string(Tolvar::Trim(statement.args[index].arg)) : "";
}

}  // namespace pemmit::Scenario
