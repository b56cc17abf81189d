/*
 * Keeps short texts as one JSON object in the persistent folder. Nothing stays in memory between
 * calls: Get, Set and Delete read the whole file, and a change writes the whole of it back. They
 * share one mutex, so that no other call of theirs gets between a reading and the writing that
 * follows it. Load and Store do not lock, so their callers must hold it.
 */
#include "engine/base/Preferences.h"

#include <mutex>

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

using Values = OrderedMap<std::string, std::string>;

std::mutex lock;

std::filesystem::path Path() {
    return Files::Persistent() / "preferences.json";
}

Values Load() {
    Values values;
    if (!std::filesystem::exists(Path()))
        return values;
    try {
        FromJson(Files::Read(Path()), values);
    } catch (const DataError& error) {
        LogWarning(std::string("the preferences are damaged and start anew: ") + error.what());
        // Drops entries that may have been read before the error.
        values.clear();
    }
    return values;
}

// Nobody waits for them: what can't be kept is asked for again.
void Store(const Values& values) {
    try {
        Files::Write(Path(), ToJson(values));
    } catch (const std::filesystem::filesystem_error& error) {
        LogWarning(std::string("the preferences can't be kept: ") + error.what());
    }
}

}  // namespace

std::string Preferences::Get(std::string_view key) {
    std::lock_guard guard(lock);
    Values values = Load();
    auto entry = values.find(std::string(key));
    return entry == values.end() ? "" : entry->second;
}

void Preferences::Set(std::string_view key, std::string_view value) {
    std::lock_guard guard(lock);
    Values values = Load();
    values[std::string(key)] = value;
    Store(values);
}

void Preferences::Delete(std::string_view key) {
    std::lock_guard guard(lock);
    Values values = Load();
    // An absent key leaves the file untouched.
    if (!values.erase(std::string(key)))
        return;
    std::filesystem::remove(Path());  // also when there is no room for the others: it must not come back
    Store(values);
}

}  // namespace engine
