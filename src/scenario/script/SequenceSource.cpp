/*
 * Cuts script text into statements whose fields are parted by tabs. Load takes the tab form line
 * by line, while LoadCSV rebuilds each comma-separated record with tabs, so both end in the same
 * Statement constructor. Both add to the end of data, and the index of a statement there is its
 * address. JoinColonStrings has to run before a line is split, because it removes tabs between
 * fields.
 */
#include "scenario/script/SequenceSource.h"

#include <algorithm>

#include "scenario/script/ScriptText.h"

namespace Tolvar {
namespace {

// Takes the text up to the separator, which is dropped; all of it when there is none.
std::string_view Cut(std::string_view& text, char separator) {
    const size_t end = text.find(separator);
    const auto part = text.substr(0, end);
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    return part;
}

// A field that begins with a colon, operators and a string belongs to the one before it, and what follows
// that double quote belongs to the string: published scripts count on it.
std::string JoinColonStrings(std::string_view line) {
    std::string joined;
    while (!line.empty()) {
        const size_t colon = std::min(line.find(':'), line.size());
        joined += line.substr(0, colon);
        line.remove_prefix(colon);
        if (line.empty())
            break;
        // The search starts behind the colon, so a result of 1 means that no operator follows and
        // the colon is copied as it is. With <TAB> for a tab, say<TAB>:+"<TAB>hi" becomes
        // say:+"hi", a command without fields.
        const size_t end = line.find_first_not_of("&|+-*/%~<>=!.,()[]", 1);
        if (end == line.npos || end == 1 || line[end] != '"') {
            joined += ':';
            line.remove_prefix(1);
            continue;
        }
        joined.resize(TrimEnd(joined).size());
        joined += line.substr(0, end + 1);
        line = TrimStart(line.substr(end + 1));
    }
    return joined;
}

// Reads the rest of a quoted field, behind its first double quote.
std::string TakeQuoted(std::string_view& text) {
    std::string field;
    while (true) {
        const size_t quote = text.find('"');
        if (quote == text.npos)
            throw ScriptError("CSV Parse error");
        field += text.substr(0, quote);
        text.remove_prefix(quote + 1);
        // The separator stays in the text for the caller. A doubled quote stands for one, so a""b"
        // yields a"b; anything else behind a quote is an error.
        if (text.empty() || text.front() == ',' || text.front() == '\n')
            return field;
        if (text.front() != '"')
            throw ScriptError("CSV Parse error");
        field += '"';
        text.remove_prefix(1);
    }
}

}  // namespace

Statement::Statement(std::string_view line) {
    size_t end = line.find('\t');
    command = line.substr(0, end);
    // Each tab opens a field, even an empty one: "wait", tab, "5", tab gives the fields "5" and
    // "".
    while (end != line.npos) {
        line.remove_prefix(end + 1);
        end = line.find('\t');
        args.emplace_back(std::string(line.substr(0, end)));
    }
}

std::string_view Statement::Command() const {
    return Trim(command);
}

std::string Statement::ToString() const {
    std::string text = command + " , ";
    for (size_t i = 0; i < args.size(); ++i)
        text += (i ? " , " : "") + args[i].ToString();
    return text;
}

const std::vector<Argument>& Statement::CallArgs() const {
    // The list is built at the first call and holds at least the command word from then on, so
    // empty means not built yet. Later changes to command or args don't reach it.
    if (callArgs.empty()) {
        callArgs.emplace_back(std::string(Command()));
        callArgs.insert(callArgs.end(), args.begin(), args.end());
    }
    return callArgs;
}

void SequenceSource::Load(std::string_view text) {
    while (!text.empty()) {
        auto line = Cut(text, '\n');
        // A line of blanks becomes empty here. Like a comment it is skipped and takes up no
        // address.
        line.remove_prefix(std::min(line.find_first_not_of("\t "), line.size()));
        if (!line.empty() && !line.starts_with('#') && !line.starts_with("//"))
            data.push_back(std::make_shared<Statement>(JoinColonStrings(line)));
    }
}

void SequenceSource::LoadCSV(std::string_view text) {
    std::string record;
    while (!text.empty()) {
        if (text.front() == '"') {
            text.remove_prefix(1);
            record += TakeQuoted(text);
        } else {
            const size_t end = std::min(text.find_first_of(",\n"), text.size());
            record += text.substr(0, end);
            text.remove_prefix(end);
        }
        // A comma or line break that ends the whole text counts as a separator before one more
        // empty field. "a,b\nc\n" gives a and b in the first record, then c and an empty field in
        // the second.
        const bool more = text.starts_with(',') || text == "\n";
        if (more)
            record += '\t';
        // A separator that is the last character has to store the record now, because the loop
        // ends once it is removed.
        if (!more || text.size() == 1) {
            data.push_back(std::make_shared<Statement>(record));
            record.clear();
        }
        if (!text.empty())
            text.remove_prefix(1);
    }
}

void SequenceSource::Append(const SequenceSource& other) {
    // The copy of the pointers allows a source to be appended to itself, as insert must not read
    // from the vector it changes. The statements themselves are shared.
    const auto added = other.data;
    data.insert(data.end(), added.begin(), added.end());
}

void SequenceSource::Insert(int ptr, std::string_view line) {
    // A position equal to Length() appends. Statements from ptr on move up by one, so addresses
    // noted earlier may then mean another statement.
    if (ptr < 0 || ptr > Length())
        throw std::out_of_range("no such place in the script");
    data.insert(data.begin() + ptr, std::make_shared<Statement>(line));
}

std::string SequenceSource::ToString() const {
    std::string text;
    for (const auto& statement : data)
        text += statement->ToString() + "\n";
    return text;
}

}  // namespace Tolvar
