/*
 * Keeps the register of record classes, and finds and reads the stored texts of one player's
 * records.
 */
#include "server/Parts.h"

namespace server {

std::map<std::string, Parts::Record>& Parts::All() {
    // Local, so that it exists as soon as the first isListed registers during static
    // initialisation, whatever the order of the source files.
    static std::map<std::string, Record> all;
    return all;
}

Parts::Texts Parts::Changed() const {
    Texts changed;
    for (const auto& [key, slot] : slots)
        if (slot.write)
            if (std::string text = slot.write(slot.value); text != slot.text)
                changed[key] = std::move(text);
    return changed;
}

void Parts::Read(const std::string& key, const std::string& text, const engine::Type& type, void* value) {
    try {
        engine::FromJson(text, type, value);
    } catch (const engine::DataError& error) {
        // The server's own fault, which must not pass for a bad request.
        throw std::runtime_error("the stored part \"" + key + "\" does not fit its record: " + error.what());
    }
}

}  // namespace server
