/*
 * Parses XML and turns errors into DataErrors that begin with file name and line.
 */
#include "engine/base/XmlSource.h"

#include <algorithm>

namespace engine {

pugi::xml_node XmlSource::Root(const char* name, unsigned options) {
    const auto result = document.load_buffer(source.data(), source.size(), options);
    if (!result)
        Fail(result.offset, result.description());
    const auto root = document.child(name);
    if (!root)
        Fail(0, std::string("the file holds no <") + name + ">");
    return root;
}

void XmlSource::Fail(ptrdiff_t offset, const std::string& what) const {
    const auto line = 1 + std::ranges::count(source.substr(0, offset), '\n');
    throw DataError(std::string(fileName) + ":" + std::to_string(line) + ": " + what);
}

void XmlSource::Located(pugi::xml_node element, const std::function<void()>& call) const {
    try {
        call();
    } catch (const DataError& error) {
        // Calls may be nested: an error that already begins with the file name keeps the inner,
        // more exact line.
        if (std::string_view(error.what()).starts_with(fileName))
            throw;
        Fail(element.offset_debug(), error.what());
    }
}

}  // namespace engine
