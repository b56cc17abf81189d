#pragma once

#include "engine/base/Members.h"

struct sqlite3_stmt;

namespace N7::Data {

// Puts a member's value into a statement, in the form in which the master databases keep it. An absent one
// stays NULL.
void Bind(sqlite3_stmt* statement, int place, const engine::Type& type, const void* value);

}  // namespace N7::Data
