/*
 * Turns one member value into one SQLite parameter, choosing the bind call by the kind of its
 * type.
 */
#include "data/master/SqlValues.h"

#include <sqlite3.h>

namespace N7::Data {

using engine::Kind;

void Bind(sqlite3_stmt* statement, int place, const engine::Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Optional:
            // When empty, nothing is bound and the parameter keeps what it had: NULL on a fresh
            // statement, but the old value after a mere sqlite3_reset.
            if (const void* inner = type.get(value))
                Bind(statement, place, type.element(), inner);
            return;
        case Kind::Int:
        case Kind::Enum:
            sqlite3_bind_int64(statement, place, engine::ReadInt(type, value));
            return;
        case Kind::Real:
            sqlite3_bind_double(statement, place, engine::ReadReal(type, value));
            return;
        case Kind::Bool:
            sqlite3_bind_text(statement, place, *static_cast<const bool*>(value) ? "True" : "False", -1,
                              SQLITE_STATIC);
            return;
        default:
            // SQLite has to copy this text, because the temporary string dies when the call ends.
            sqlite3_bind_text(statement, place, engine::WriteText(type, value).c_str(), -1, SQLITE_TRANSIENT);
    }
}

}  // namespace N7::Data
