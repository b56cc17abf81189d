#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Members.h"

namespace N7::Entities {

// The server, or another player's game, may be newer than our tables, and no screen can show what they lack.
// So such entries never get as far as a screen: each reply is read as if the server had not sent them. A new
// kind of record that names a row gets its line in the list of rules.
//
// Gives the text of the reply without the unknown entries of its lists, with a warning for each; nothing when
// all are known. `reply` was read from `json`.
std::optional<std::string> WithoutUnknown(const engine::Type& type, const void* reply, std::string_view json);

}  // namespace N7::Entities
