/*
 * Keeps a pane's entities by name and makes new ones as copies of the original of their kind. New
 * and cloned entities both come through Create, which checks the name. References in the map can
 * turn null when an entity is destroyed elsewhere, so lookups treat such an entry as free. The
 * table of originals may be shared with other panes, the entities are not.
 */
#include "scenario/stage/PaneContainer.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace pemmit::Scenario::Container {

using Entity::BaseEntity;

void PaneContainer::RegisterOriginalEntity(BaseEntity* originalEntity) {
    originalEntities->emplace(originalEntity->Type(), originalEntity);
}

BaseEntity* PaneContainer::GetOriginal(std::string_view kind) const {
    const auto found = originalEntities->find(kind);
    return found == originalEntities->end() ? nullptr : found->second.get();
}

BaseEntity* PaneContainer::Create(std::string_view kind, const std::string& resourceName,
                                  const std::string& instanceName) {
    if (const BaseEntity* holder = Find(instanceName)) {
        engine::LogError("Existing Entity: " + instanceName + " / " + std::string(holder->Type()));
        return nullptr;
    }
    // The kind must have been registered before. The copy goes under the parent of its original.
    const engine::Ref<BaseEntity> original = GetOriginal(kind);
    BaseEntity* const entity = engine::Instantiate(original, original->GetParent());
    entity->Setup(resourceName);
    entity->InstanceName = entity->node->name = instanceName;
    // Also overwrites a leftover entry whose entity is gone.
    entities[instanceName] = entity;
    return entity;
}

BaseEntity* PaneContainer::CloneEntity(BaseEntity& entity, const std::string& resourceName,
                                       const std::string& instanceName) {
    BaseEntity* const copy = Create(entity.Type(), resourceName, instanceName);
    if (!copy)
        return nullptr;
    copy->CopyContent(entity);
    copy->SetParent(entity.GetParent());
    copy->SetPosition(entity.GetPosition());
    copy->SetScale(entity.GetScale());
    // After SetPosition, because layered actors keep their order in the z that it writes.
    copy->SetOrder(entity.GetOrder());
    copy->SetShow(entity.IsShow(), 0, nullptr);
    return copy;
}

void PaneContainer::RenameEntity(std::string instanceName, const std::string& newInstanceName) {
    BaseEntity* const entity = Find(instanceName);
    // A new name equal to the old one counts as taken too, so nothing changes.
    if (!entity || ContainsEntity(newInstanceName))
        return;
    entities.erase(instanceName);
    entities[newInstanceName] = entity;
    entity->InstanceName = entity->node->name = newInstanceName;
}

void PaneContainer::DeleteEntity(BaseEntity* entity) {
    // Compares the entity and not just the name, as another pane may use the same one.
    if (!entity || Find(entity->InstanceName) != entity)
        return;
    // Out of the map first, so that code run by Delete no longer finds it.
    entities.erase(entity->InstanceName);
    entity->Delete();
}

void PaneContainer::Delete() {
    // The map is emptied before the loop, so a deletion that reaches back into this container
    // cannot upset the iteration.
    for (const auto& [name, entity] : std::exchange(entities, {}))
        if (entity)
            entity->Delete();
    // A new table instead of clearing the old one, which other panes may still share.
    originalEntities = std::make_shared<Originals>();
}

// A clone stands on the pane of its source and goes with that one: its name is free again then.
BaseEntity* PaneContainer::Find(const std::string& instanceName) const {
    const auto found = entities.find(instanceName);
    return found == entities.end() ? nullptr : found->second.get();
}

BaseEntity* PaneContainer::FindEntity(const std::string& instanceName) const {
    if (instanceName.empty())
        return nullptr;
    BaseEntity* const entity = Find(instanceName);
    if (!entity)
        engine::LogError("Find Not Found: " + instanceName);
    return entity;
}

// The empty answer equals no Kind, which is how the typed FindEntity comes to null.
std::string_view PaneContainer::FindEntityType(const std::string& instanceName) const {
    const BaseEntity* const entity = Find(instanceName);
    return entity ? entity->Type() : "";
}

// A list of its own, so the map may change while a caller walks through it.
std::vector<BaseEntity*> PaneContainer::AllEntity() const {
    std::vector<BaseEntity*> all;
    for (const auto& [name, entity] : entities)
        if (entity)
            all.push_back(entity.get());
    return all;
}

}  // namespace pemmit::Scenario::Container
