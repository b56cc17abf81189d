/*
 * Switches components on and off, ties routines to them, and keeps the table through which classes
 * are found by name or by the runtime type of an object. Classes enter that table through
 * Register, under their full name and, if it has namespaces, also the bare one; a lookup by a bare
 * name that several share throws.
 */
#include "engine/scene/Component.h"

#include <typeindex>

#include "engine/base/Log.h"
#include "engine/scene/WorldData.h"

namespace engine {
namespace {

struct TypeTable {
    std::unordered_map<std::string_view, std::vector<const ComponentType*>> byName;
    std::unordered_map<std::type_index, const ComponentType*> byId;
    std::vector<std::unique_ptr<ComponentType>> all;
};

// Built on first use, because static objects of other source files register here in no fixed
// order.
TypeTable& Types() {
    static TypeTable table;
    return table;
}

std::string_view BareName(std::string_view fullName) {
    const size_t colons = fullName.rfind("::");
    return colons == std::string_view::npos ? fullName : fullName.substr(colons + 2);
}

}  // namespace

void Component::SetEnabled(bool wanted) {
    if (enabled == wanted)
        return;
    enabled = wanted;
    // Hooks run now only on a node active in the tree; otherwise just the flag changes.
    if (node && node->IsActiveInTree()) {
        node->TouchStructure();
        if (wanted)
            NodeAccess::Awaken({this});
        else
            NodeAccess::Sleep(*this);
    }
}

bool Component::IsActive() const {
    return enabled && node && node->IsActiveInTree();
}

// Being reached at all shows that the class did not override the hook, and the bit records that.
// An override that called this would be marked idle as well.
void Component::OnUpdate() {
    idle |= 1 << World::Data::Update;
}
void Component::OnLateUpdate() {
    idle |= 1 << World::Data::Late;
}
void Component::OnFixedUpdate() {
    idle |= 1 << World::Data::Fixed;
}

RoutineRef Component::Start(Routine routine) {
    return engine::Start(std::move(routine), this);
}

void Component::Stop(const RoutineRef& routine) {
    engine::Stop(routine);
}

void Component::StopAll() {
    auto& hosted = World::Current().Inner().hosted;
    const auto own = hosted.find(this);
    if (own == hosted.end())
        return;
    // Taken out of the table first, so the loop does not rely on it while routines end.
    const auto routines = std::move(own->second);
    hosted.erase(own);
    for (const auto& routine : routines)
        engine::Stop(RoutineRef(routine));
}

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = Types().byName.find(name);
    if (found == Types().byName.end())
        return nullptr;
    for (const ComponentType* type : found->second)
        if (type->fullName == name)  // one outside all namespaces has no other name
            return type;
    if (found->second.size() > 1)
        throw DataError("several components are called " + std::string(name) + ": write the namespace too");
    return found->second.front();
}

const ComponentType* ComponentType::Of(const Component& component) {
    const auto found = Types().byId.find(typeid(component));
    return found == Types().byId.end() ? nullptr : found->second;
}

bool ComponentType::Register(ComponentType type, const std::type_info& id) {
    auto& table = Types();
    // Held by pointer, so the addresses in the maps stay valid as the list grows.
    const ComponentType* own = table.all.emplace_back(std::make_unique<ComponentType>(type)).get();
    table.byId[id] = own;
    table.byName[own->fullName].push_back(own);
    if (BareName(own->fullName) != own->fullName)
        table.byName[BareName(own->fullName)].push_back(own);
    return true;
}

}  // namespace engine
