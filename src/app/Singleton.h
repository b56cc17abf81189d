#pragma once

#include <memory>
#include <mutex>

#include "engine/scene/World.h"

namespace pemmit::Utils {

// The one component of its kind, found in the loaded scenes or made on a node that is kept across them.
//
//     class APIClient : public pemmit::Utils::SingletonComponent<APIClient> { ... };
//     APIClient::Instance()->Send(request);
template <class T>
class SingletonComponent : public engine::Component {
public:
    // Empty for the rest of the run once the component was destroyed.
    static engine::Ref<T> Instance() {
        State& state = *Kept();
        if (!state.finished && !state.instance) {
            state.instance = engine::Find<T>();
            if (!state.instance)
                state.instance = &Create();
            state.initialized = true;
        }
        return state.instance;
    }
    static bool Initialized() { return Kept()->initialized; }
    static void SetInitialized(bool initialized) { Kept()->initialized = initialized; }

protected:
    virtual void OnFinalize() {}

    void OnDestroy() final {
        Kept()->finished = true;
        OnFinalize();
    }

private:
    struct State {
        engine::Ref<T> instance;
        bool initialized = false;
        bool finished = false;
    };

    static engine::Global<State>& Kept() {
        static engine::Global<State> state;
        return state;
    }

    static T& Create() {
        engine::Node& node =
            engine::CreateNode("(SingletonComponent) " + std::string(engine::FullNameOf<T>()));
        engine::Scenes::Keep(&node);
        return node.template Add<T>();
    }
};

// The one plain object of its kind, made on first use; from any thread.
template <class T>
class Singleton {
public:
    static T& Instance() {
        static std::mutex lock;
        static engine::Global<std::unique_ptr<T>> instance;
        std::lock_guard guard(lock);
        if (!*instance)
            *instance = std::make_unique<T>();
        return **instance;
    }
};

}  // namespace pemmit::Utils
