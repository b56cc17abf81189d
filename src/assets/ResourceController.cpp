/*
 * Keeps templates, pictures and folder listings in one shared store that lasts until ClearAll.
 * Templates and folders are read from the content at the first request and answered from the store
 * afterwards. The ClearBase methods empty the sprites of a node tree, and ClearAll uses them on
 * its own originals before it drops them.
 */
#include "assets/ResourceController.h"

#include <map>
#include <set>

#include "engine/base/Content.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/RawImage.h"
#include "engine/draw/SpriteRenderer.h"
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

void ClearImages(engine::Node& obj) {
    for (auto* image : obj.GetAllInChildren<engine::Image>(true)) {
        engine::LogDebug("unload " + image->node->name);
        image->sprite = {};
    }
    for (auto* image : obj.GetAllInChildren<engine::RawImage>(true)) {
        image->sprite = {};
        image->target.clear();
    }
}

}  // namespace

// Read apart from the engine's own originals, which stay for good.
engine::Node* ResourceController::ResourcesLoad(const std::string& path) {
    // A path without a file leaves a null entry here, so the file is looked for again at the next
    // call.
    auto& original = loaded->templates[path];
    if (const std::string file = "templates/" + path + ".xml"; !original && Content::Find(file))
        original = engine::Layout::ReadTemplate(Content::Read(file), file);
    return original.get();
}

engine::Sprite ResourceController::Picture(const std::string& path) {
    // The sprite is looked up on every call; the entry is there to hold on to it until ClearAll.
    return loaded->pictures[path] = engine::Sprite::Find(path);
}

const std::vector<std::string>& ResourceController::NamesBelow(const std::string& path) {
    const auto [folder, isNew] = loaded->folders.try_emplace(path);
    if (isNew) {
        std::set<std::string> names;
        // The set sorts the names and merges a template and a picture of the same name. From
        // art/icons/a.png it cuts the 4 characters of art/ and the ending, which leaves icons/a, a
        // path that ResourcesLoad takes.
        for (const std::string kind : {"templates/", "art/"})
            for (const std::string& file : Content::List(kind + path))
                names.insert(file.substr(kind.size(), file.rfind('.') - kind.size()));
        folder->second.assign(names.begin(), names.end());
    }
    return folder->second;
}

void ResourceController::ClearAll() {
    // Null entries of templates that weren't found pass through here too. Afterwards pointers from
    // ResourcesLoad and lists from NamesBelow are no longer valid.
    for (const auto& [path, original] : loaded->templates)
        ClearBase(original.get());
    *loaded = {};
    // Comes after the originals are gone, as they could still be using animations until then.
    engine::Animation::ForgetUnused();
}

void ResourceController::ClearBase(engine::Node* obj) {
    if (!obj)
        return;
    engine::LogDebug("cleaning " + obj->name);
    for (auto* renderer : obj->GetAllInChildren<engine::SpriteRenderer>(true))
        renderer->sprite = {};
    for (auto* particles : obj->GetAllInChildren<engine::Particles>(true))
        particles->sprites.clear();
    ClearImages(*obj);
}

void ResourceController::ClearBase(engine::Component* obj) {
    if (obj)
        ClearImages(*obj->node);
}
