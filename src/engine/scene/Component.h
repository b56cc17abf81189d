#pragma once

#include "engine/scene/Ref.h"
#include "engine/scene/Routine.h"

namespace engine {

class Node;

// A behaviour of one node. Derive, list the members that layouts fill (MEMBERS) and the methods they may call
// (ACTIONS), and register the class in its source file: COMPONENT(PageDots).
class Component : public Object {
public:
    Node* node = nullptr;  // set before OnCreate, valid as long as the component

    // The component's own switch; hooks between OnEnable and OnDisable need the node active too.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);
    bool IsActive() const;  // enabled, on a node that is active in the tree

    // Runs the first step at once. The routine ends with this component, and when its node is switched off.
    RoutineRef Start(Routine routine);
    void Stop(const RoutineRef& routine);
    void StopAll();

    RECORD(Component, enabled)

    // --- Hooks, in order. An exception ends the hook, not the frame.
    virtual void OnCreate() {}  // inside the call that makes or first activates the node
    virtual void OnEnable() {}
    virtual void OnStart() {}  // once, before the first update: the maker could fill fields in between
    // Only overriding classes cost time in each frame: never call these two of the base.
    virtual void OnUpdate();
    virtual void OnLateUpdate();
    virtual void OnFixedUpdate();  // 50 times a second of game time
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnPause(bool) {}  // the whole program went to or came from the background

private:
    friend class World;
    friend struct NodeAccess;

    bool enabled = true;
    bool created = false;
    bool running = false;  // between OnEnable and OnDisable
    bool started = false;
    bool ending = false;
    uint8_t idle = 0;    // which of the frame's hooks the class does not use
    uint8_t listed = 0;  // in which of their lists it stands
};

// Makes a component by its class name as layouts write it: bare, or with its namespaces
// ("N7::View::BaseView") where two classes share a name.
struct ComponentType {
    std::string_view fullName;
    std::unique_ptr<Component> (*make)();
    const Class& (*info)();

    static const ComponentType* Find(std::string_view name);
    static const ComponentType* Of(const Component& component);
    static bool Register(ComponentType type, const std::type_info& id);
};

template <class T>
ComponentType MakeComponentType() {
    return {FullNameOf<T>(), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
            &ClassOf<T>};
}

#define COMPONENT(T)                                                                    \
    [[maybe_unused]] static const bool MEMBER_JOIN(componentRegistered_, __COUNTER__) = \
        engine::ComponentType::Register(engine::MakeComponentType<T>(), typeid(T));

}  // namespace engine
