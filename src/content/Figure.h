#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "content/Palette.h"

namespace content {

// Draws the people of the game out of parts: hair, faces, clothes and tools, each a small drawing whose
// pieces name the layer they belong to. characters.xml says who wears what, views.xml which pictures there
// are.
class Figures {
public:
    Figures(const std::filesystem::path& art, const Palette& palette);

    using Use =
        std::function<void(const std::string& name, const std::string& svg, const pugi::xml_node& view)>;
    // Every picture of everybody, such as "chara/01/bust_happy".
    void Draw(const Use& use) const;

private:
    std::string Compose(const pugi::xml_node& character, const pugi::xml_node& view,
                        const pugi::xml_node& mood, const pugi::xml_node& pose) const;
    std::vector<std::string> PartsFor(const pugi::xml_node& character, const std::string& patterns) const;

    const Palette palette;
    pugi::xml_document characters, views;
    std::map<std::string, pugi::xml_document> parts;  // by "hair/long"
};

}  // namespace content
