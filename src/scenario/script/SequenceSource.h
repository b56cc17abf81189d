#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "scenario/script/Argument.h"

namespace Tolvar {

// One line of a script: a command word and its fields.
class Statement {
public:
    explicit Statement(std::string_view line);

    std::string_view Command() const;  // trimmed, as the language compares words
    int Length() const { return static_cast<int>(args.size()); }
    std::string ToString() const;
    // The fields of "sub" when the command word is the name of a function.
    const std::vector<Argument>& CallArgs() const;

    std::string command;
    std::vector<Argument> args;

private:
    mutable std::vector<Argument> callArgs;
};

// A program: statements, whose positions serve as addresses.
class SequenceSource {
public:
    // Fields are separated by TAB; lines that begin with # or // are comments.
    void Load(std::string_view text);
    // The comma-separated form. Throws ScriptError at a quoted field that does not end; what stands before it
    // stays.
    void LoadCSV(std::string_view text);
    void Append(const SequenceSource& other);
    void Insert(int ptr, std::string_view line);

    const Statement& operator[](int ptr) const { return *data.at(ptr); }
    int Length() const { return static_cast<int>(data.size()); }
    std::string ToString() const;

    std::vector<std::shared_ptr<Statement>> data;
};

}  // namespace Tolvar
