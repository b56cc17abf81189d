#include "assets/ResourceController.h"

#include <map>
#include <set>

#include "engine/base/Content.h"
#include "engine/motion/Animation.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using engine::Content;

namespace {

struct Loaded {
    std::map<std::string, std::unique_ptr<engine::Node>> templates;
    std::map<std::string, engine::Sprite> pictures;
    std::map<std::string, std::vector<std::string>> folders;
};

engine::Global<Loaded> loaded;

}  // namespace

// Read apart from the engine's own originals, which stay for good.
engine::Node* ResourceController::ResourcesLoad(const std::string& path) {
    auto& original = loaded->templates[path];
    if (const std::string file = "templates/" + path + ".xml"; !original && Content::Find(file))
        original = engine::Layout::ReadTemplate(Content::Read(file), file);
    return original.get();
}

engine::Sprite ResourceController::Picture(const std::string& path) {
    return loaded->pictures[path] = engine::Sprite::Find(path);
}

const std::vector<std::string>& ResourceController::NamesBelow(const std::string& path) {
    const auto [folder, isNew] = loaded->folders.try_emplace(path);
    if (isNew) {
        std::set<std::string> names;
        for (const std::string kind : {"templates/", "art/"})
            for (const std::string& file : Content::List(kind + path))
                names.insert(file.substr(kind.size(), file.rfind('.') - kind.size()));
        folder->second.assign(names.begin(), names.end());
    }
    return folder->second;
}

void ResourceController::ClearAll() {
    *loaded = {};
    engine::Animation::ForgetUnused();
}
