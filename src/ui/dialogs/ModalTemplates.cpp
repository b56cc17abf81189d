/*
 * Looks templates up by path and keeps each answer, null included, in one map shared by all
 * callers until ClearTemplate empties it.
 */
#include "ui/dialogs/ModalTemplates.h"

#include <map>

#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace {

engine::Global<std::map<std::string, engine::Ref<engine::Node>>> templateCache;

}  // namespace

engine::Node* ModalTemplates::LoadTemplate(const std::string& path) {
    if (!templateCache->contains(path))
        templateCache->emplace(path, engine::FindTemplate(path));
    return templateCache->at(path).get();
}

void ModalTemplates::ClearTemplate() {
    templateCache->clear();
}
