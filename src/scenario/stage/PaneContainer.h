#pragma once

#include <map>
#include <string>
#include <vector>

#include "scenario/stage/BaseEntity.h"

namespace pemmit::Scenario::Container {

// The entities of one pane by their instance names, each name once whatever its kind, and the original of
// each kind. Where a kind is asked for it is that very class: a background is no SpriteEntity here.
class PaneContainer {
public:
    using BaseEntity = Entity::BaseEntity;

    // The first of a kind stays.
    void RegisterOriginalEntity(BaseEntity* originalEntity);
    BaseEntity* GetOriginal(std::string_view kind) const;
    void CopyRegisterOriginalEntities(const PaneContainer& pane) { originalEntities = pane.originalEntities; }

    // Neither placed nor shown. Null, with an error in the log, when the name is taken.
    template <class T>
    T* CreateEntity(const std::string& resourceName, const std::string& instanceName) {
        return static_cast<T*>(Create(T::Kind, resourceName, instanceName));
    }
    // Of the entity's kind, with its parent, place, scale, order and visibility.
    BaseEntity* CloneEntity(BaseEntity& entity, const std::string& resourceName,
                            const std::string& instanceName);
    // Nothing happens when the new name is taken.
    void RenameEntity(std::string instanceName, const std::string& newInstanceName);
    // Null, and one that is not this pane's, is left alone.
    void DeleteEntity(BaseEntity* entity);
    void Delete();

    // An unknown name is an error in the log, an empty one is not.
    BaseEntity* FindEntity(const std::string& instanceName) const;
    // Silent.
    template <class T>
    T* FindEntity(const std::string& instanceName) const {
        return FindEntityType(instanceName) == T::Kind ? static_cast<T*>(Find(instanceName)) : nullptr;
    }
    bool ContainsEntity(const std::string& instanceName) const { return Find(instanceName); }
    std::string_view FindEntityType(const std::string& instanceName) const;  // empty when there is none

    std::vector<BaseEntity*> AllEntity() const;
    template <class T>
    std::vector<T*> AllEntity() const {
        std::vector<T*> found;
        for (BaseEntity* entity : AllEntity())
            if (entity->Type() == T::Kind)
                found.push_back(static_cast<T*>(entity));
        return found;
    }
    // Never below 0.
    template <class T>
    int GetHighOrder() const {
        int highest = 0;
        for (const T* entity : AllEntity<T>())
            highest = std::max(highest, entity->GetOrder());
        return highest;
    }

private:
    using Originals = std::map<std::string_view, engine::Ref<BaseEntity>>;

    BaseEntity* Create(std::string_view kind, const std::string& resourceName,
                       const std::string& instanceName);
    BaseEntity* Find(const std::string& instanceName) const;

    std::shared_ptr<Originals> originalEntities = std::make_shared<Originals>();
    std::map<std::string, engine::Ref<BaseEntity>> entities;
};

}  // namespace pemmit::Scenario::Container
