#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

namespace pemmit::ABControl {

// What a bundle says of one of its pictures; several may show the same file.
struct PackedSprite {
    std::string name, file;
    engine::Vec2 size, pivot{0.5f, 0.5f};
    float left = 0, top = 0, right = 0, bottom = 0;
    RECORD(PackedSprite, name, file, size, pivot, left, top, right, bottom)
};
struct PackedSprites {
    static constexpr std::string_view File = "sprites.json";

    std::vector<PackedSprite> sprites;
    RECORD(PackedSprites, sprites)
};

// Pictures, templates and texts that belong together, in one file: a ZIP archive in which templates end in
// ".xml" and PackedSprites lists the pictures.
class Bundle {
public:
    // Throws DataError when the bytes are no bundle. May be called from a worker thread.
    explicit Bundle(std::string_view archive);

    // Empty, or null, when the bundle has none of that name.
    engine::Sprite GetSprite(std::string_view name);
    engine::Node* GetTemplate(std::string_view name);
    std::optional<std::string> GetText(std::string_view name) const;

private:
    std::map<std::string, std::string, std::less<>> files;
    std::vector<PackedSprite> sprites;
    std::map<std::string, engine::Sprite, std::less<>> made;
    std::map<std::string, std::unique_ptr<engine::Node>, std::less<>> templates;
};

}  // namespace pemmit::ABControl
