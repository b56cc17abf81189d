#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "content/MasterText.h"
#include "engine/base/Members.h"

namespace content {

// What goes into the braces of an entry that stands for many: "card_{image_id:0000}", "{get_voice}",
// "{each}".
class Filling {
public:
    // One for each row of the entry's `table`, or of the file that `rows` names ("server/battle/enemies"), or
    // for each file and folder in the folder that `each` names; a single one that fills nothing when it has
    // none of them.
    static std::vector<Filling> Of(const pugi::xml_node& entry, MasterText& master,
                                   const std::filesystem::path& source);

    // Braces around anything else stay.
    std::string Fill(std::string_view text) const;

    std::string place;  // of the row: "content/master/cards.csv:12"

private:
    std::optional<std::string> Value(std::string_view braced) const;

    const engine::Class* type = nullptr;
    const void* row = nullptr;
    std::map<std::string, std::string, std::less<>> cells;  // by column
    std::string each;
};

}  // namespace content
