#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

// Scenes and templates are XML files: nodes with their place, components as elements whose attributes are
// members, references as paths (docs/layouts.md tells the whole form). Every name is checked; a wrong one
// throws DataError with file and line.
struct Layout {
    // The scene's root nodes, not yet in any scene.
    static std::vector<std::unique_ptr<Node>> ReadScene(std::string_view text, std::string_view fileName);
    static std::unique_ptr<Node> ReadTemplate(std::string_view text, std::string_view fileName);
};

// The original of a template, to copy with Instantiate; loaded once. Found by the path below
// content/templates/, without ending ("Common/PageDots"); null when there is none.
Node* FindTemplate(std::string_view path);
// The same for templates that must be there: throws DataError.
Node& LoadTemplate(std::string_view path);

// A template named by a member: template="Common/PageDots". Loads on first use.
struct Template {
    std::string path;

    explicit operator bool() const { return !path.empty(); }
    Node& operator*() const { return LoadTemplate(path); }
    bool operator==(const Template&) const = default;
};
template <>
struct TextForm<Template> {
    static std::string Write(const Template& value) { return value.path; }
    static bool Read(Template& value, std::string_view text) {
        value.path = text;
        return true;
    }
};

}  // namespace engine
