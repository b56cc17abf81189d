/*
 * Turns values into XML and back by walking their type descriptions. Put and Fill mirror each
 * other, one case per kind: records become named child elements, lists and maps become item
 * elements, and the rest becomes text. Both recurse until they reach plain values. What one of
 * them writes the other must read, so a change to a case belongs in both.
 */
#include "engine/base/Xml.h"

#include <pugixml.hpp>

namespace engine {
namespace {

constexpr const char* ItemName = "item";
constexpr const char* KeyName = "key";
// A member with one of these flags is neither written nor read.
constexpr unsigned UnusedFlags = Member::Hidden | Member::Alias | Member::Computed;

std::string NameOf(const Type& type) {
    if (type.kind != Kind::Record)
        return "value";
    std::string_view name = type.record().name;
    // Drops the namespace: "engine::Style" gives "Style". Without a colon rfind gives npos, and
    // npos + 1 is 0, so the whole name stays.
    return std::string(name.substr(name.rfind(':') + 1));
}

void Put(pugi::xml_node to, const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Optional:
            // An absent value writes nothing into the element that its caller made, so an absent
            // list item still leaves an empty element.
            if (const void* inner = type.get(value))
                Put(to, type.element(), inner);
            return;
        case Kind::List:
            for (size_t i = 0; i < type.count(value); ++i)
                Put(to.append_child(ItemName), type.element(), type.at(const_cast<void*>(value), i));
            return;
        case Kind::Map:
            return type.each(value, [&](const std::string& key, const void* entry) {
                pugi::xml_node item = to.append_child(ItemName);
                // Keys are attributes, not element names, since a key may hold characters that a
                // name must not.
                item.append_attribute(KeyName) = key.c_str();
                Put(item, type.element(), entry);
            });
        case Kind::Record:
            for (const Member& member : type.record().members) {
                if (member.flags & UnusedFlags)
                    continue;
                const Type& inner = member.type();
                const void* at = member.In(value);
                // Asked before the element is made: an absent member must leave no element,
                // because reading an empty one would create the value.
                if (inner.kind != Kind::Optional || inner.get(at))
                    Put(to.append_child(std::string(member.name).c_str()), inner, at);
            }
            return;
        default:
            to.text() = WriteText(type, value).c_str();
    }
}

// Writes straight into the value, so one that throws midway leaves it partly filled.
void Fill(pugi::xml_node from, const Type& type, void* value) {
    switch (type.kind) {
        case Kind::Optional:
            // The element's presence alone makes the value exist, even if it is empty.
            return Fill(from, type.element(), type.make(value));
        case Kind::List: {
            type.clear(value);
            size_t place = 0;
            for (pugi::xml_node item : from.children(ItemName)) {
                // Without append the list has a fixed size and its places are filled in order: a
                // third item for two places throws.
                if (!type.append && place >= type.count(value))
                    throw DataError(std::string(from.name()) + " has too many items");
                Fill(item, type.element(), type.append ? type.append(value) : type.at(value, place));
                ++place;
            }
            return;
        }
        case Kind::Map:
            type.clear(value);
            for (pugi::xml_node item : from.children(ItemName)) {
                // A missing attribute reads as an empty key; insert answers null for a key that
                // the map can't take.
                void* entry = type.insert(value, item.attribute(KeyName).value());
                if (!entry)
                    throw DataError(std::string(from.name()) + " has an unfit key");
                Fill(item, type.element(), entry);
            }
            return;
        case Kind::Record:
            // Goes by the elements and not by the members, so their order is free. Of two elements
            // for one list the later wins, as the list is cleared each time.
            for (pugi::xml_node child : from.children()) {
                const Member* member = type.record().Find(child.name());
                if (member && !(member->flags & UnusedFlags))
                    Fill(child, member->type(), member->In(value));
            }
            return;
        default:
            if (!ReadText(type, value, from.text().get()))
                throw DataError(std::string(from.name()) + " holds an unfit value");
    }
}

}  // namespace

std::string ToXml(const Type& type, const void* value) {
    struct Writer : pugi::xml_writer {
        std::string text;
        // pugixml may hand over the document in several pieces.
        void write(const void* data, size_t size) override {
            text.append(static_cast<const char*>(data), size);
        }
    } writer;
    pugi::xml_document document;
    Put(document.append_child(NameOf(type).c_str()), type, value);
    // Raw output puts no line ends or indentation between the elements.
    document.save(writer, "", pugi::format_raw, pugi::encoding_utf8);
    // A member of a local is not moved on return by itself.
    return std::move(writer.text);
}

void FromXml(std::string_view text, const Type& type, void* value) {
    pugi::xml_document document;
    // Texts keep their line ends, and those of blanks only are texts too.
    constexpr unsigned options = (pugi::parse_default & ~pugi::parse_eol) | pugi::parse_ws_pcdata_single;
    // pugixml parses a copy, so the caller's text stays as it is.
    auto result = document.load_buffer(text.data(), text.size(), options, pugi::encoding_utf8);
    if (!result)
        throw DataError(std::string("not XML: ") + result.description());
    pugi::xml_node root = document.child(NameOf(type).c_str());
    if (!root)
        throw DataError("the XML holds no " + NameOf(type));
    Fill(root, type, value);
}

}  // namespace engine
