#pragma once

#include <string_view>

#include "scenario/script/Token.h"

namespace Tolvar {

// Turns the text of one field into a tree.
class Parser {
public:
    // Throws ScriptError when an operand is missing.
    static TokenPtr Parse(std::string_view src);

    // Tells the log where the text means something else than it seems to.
    static void NoteSurprises(std::string_view src);
};

}  // namespace Tolvar
