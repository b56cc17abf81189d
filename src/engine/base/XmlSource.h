#pragma once

#include <functional>
#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "engine/base/Members.h"

namespace engine {

// What the readers of hand-written XML share: each DataError of theirs names its file and line.
class XmlSource {
public:
    // Both must outlive it.
    XmlSource(std::string_view text, std::string_view fileName) : source(text), fileName(fileName) {}

    // Parses the text, whose top element must have that name.
    pugi::xml_node Root(const char* name, unsigned options = pugi::parse_default);

protected:
    [[noreturn]] void Fail(ptrdiff_t offset, const std::string& what) const;
    // Errors on the way get the element's line.
    void Located(pugi::xml_node element, const std::function<void()>& call) const;

    static void Set(const char* what, auto& value, std::string_view written) {
        if (!ReadText(value, written))
            throw DataError(std::string(what) + " cannot be \"" + std::string(written) + "\"");
    }

private:
    std::string_view source, fileName;
    pugi::xml_document document;
};

}  // namespace engine
