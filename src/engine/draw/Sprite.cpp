/*
 * Turns names and image bytes into sprites. A name goes first to the shelf in use, if there is
 * one, then to the list, which is read on first need and kept. An entry there describes a sprite
 * without its picture; Find copies it, adds a picture and remembers the result weakly, so sprites
 * of one name share their data while somebody holds it. FromFile goes past the list and decodes
 * the bytes it is given.
 */
#include "engine/draw/Sprite.h"

#include <map>
#include <pugixml.hpp>

#include "engine/base/Content.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Shelf.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr char listFile[] = "art/sprites.xml";
// A picture of 300 by 400 has a diagonal of 500 and stays; one of 360 by 480 reaches 600 and may
// go.
constexpr float keptPixels = 600;  // diagonal

// What art/sprites.xml says of each picture; the sprite itself is made when first asked for.
struct Entry {
    Sprite::Data data;
    Picture::Margins beyond{};
    float scale = 1;
    std::weak_ptr<const Sprite::Data> made;
    // Small pictures cost next to nothing and come back with every screen.
    std::shared_ptr<const Sprite::Data> kept;
};
using Entries = std::map<std::string, Entry, std::less<>>;

// A missing attribute leaves the default as it came in; one that is there but cannot be read
// throws instead of falling back to it.
template <class T>
T Attribute(const pugi::xml_node& element, const char* name, T otherwise) {
    const auto attribute = element.attribute(name);
    if (attribute && !ReadText(otherwise, attribute.value()))
        throw DataError(std::string(listFile) + ": " + name + " cannot be \"" + attribute.value() + "\"");
    return otherwise;
}

Entries ReadList() {
    Entries entries;
    // Without a list file there are simply no entries, which is no error.
    if (!Content::Find(listFile))
        return entries;
    pugi::xml_document document;
    const std::string text = Content::Read(listFile);
    if (const auto result = document.load_buffer(text.data(), text.size()); !result)
        throw DataError(std::string(listFile) + ": " + result.description());
    const auto list = document.child("sprites");
    const float common = Attribute(list, "scale", 1.0f);
    for (const auto& element : list.children("sprite")) {
        Entry entry;
        entry.scale = Attribute(element, "scale", common);
        entry.data.name = element.attribute("name").value();
        entry.data.size = Attribute(element, "size", Vec2{});
        const Vec2 pivot = Attribute(element, "pivot", Vec2{0.5f, 0.5f});
        // The list counts the pivot's height from the top, Data from the bottom: 0.3 becomes 0.7.
        entry.data.pivot = {pivot.x, 1 - pivot.y};
        const auto border = Attribute(element, "border", std::array<float, 4>{});
        entry.beyond = Attribute(element, "beyond", Picture::Margins{});
        entry.data.left = border[0];
        entry.data.top = border[1];
        entry.data.right = border[2];
        entry.data.bottom = border[3];
        // If a name comes twice, the later element replaces the earlier one.
        entries[entry.data.name] = entry;
    }
    return entries;
}

Global<std::optional<Entries>> list;

Entries& All() {
    if (!*list)
        *list = ReadList();
    return **list;
}

}  // namespace

Sprite Sprite::Find(std::string_view name) {
    if (Shelf* shelf = Shelf::InUse())
        if (Sprite own = shelf->FindSprite(name))
            return own;
    const auto found = All().find(name);
    if (found == All().end())
        return {};
    Entry& entry = found->second;
    auto made = entry.made.lock();
    if (!made) {
        // The copy gets the picture, not the entry: otherwise the list itself would hold it for
        // good.
        auto data = std::make_shared<Data>(entry.data);
        const std::string file = "art/" + data->name + ".png";
        data->picture = Picture::Around(data->size, entry.beyond, entry.scale,
                                        [file] { return PackedPixels::Decode(Content::Read(file)); });
        Picture::LoadAhead(data->picture);
        entry.made = made = std::move(data);
        if (made->picture->size.Length() < keptPixels)
            entry.kept = made;
    }
    return Sprite(std::move(made));
}

Sprite Sprite::FromFile(std::string bytes, Data known) {
    // Most are drawn at once: the first drawing takes what was decoded here.
    auto first = std::make_shared<Pixels>(Pixels::Decode(bytes));
    // These are pixels. If `known` brings a size of its own, that one rules on the canvas, while
    // the picture keeps its pixel size.
    const Vec2 size(first->width, first->height);
    if (known.size == Vec2{})
        known.size = size;
    // The first load empties `first`; a later one finds it empty and decodes the bytes again,
    // which is why the function keeps them.
    known.picture = std::make_shared<Picture>(size, [bytes = std::move(bytes), first] {
        return first->bytes.empty() ? Pixels::Decode(bytes) : std::exchange(*first, {});
    });
    return Sprite(std::make_shared<Data>(std::move(known)));
}

// An empty text is a valid way to say "no sprite"; an unknown name also leaves the value empty,
// but counts as a failure.
bool TextForm<Sprite>::Read(Sprite& value, std::string_view text) {
    value = text.empty() ? Sprite() : Sprite::Find(text);
    return value || text.empty();
}

}  // namespace engine
