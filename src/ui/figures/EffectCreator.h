#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "ui/figures/SDCharacter.h"

namespace N7 {

// Copies of built-in effects: EffectCreator::Create<SkillCutsceneController>("Effects/Prefabs/...", parent).
// A template that is missing throws DataError; a copy without that component is not kept, and gives null.
struct EffectCreator {
    static engine::Node* Create(const std::string& path, engine::Node* parent = nullptr,
                                bool worldPositionStays = false);
    template <class T>
    static T* Create(const std::string& path, engine::Node* parent = nullptr,
                     bool worldPositionStays = false) {
        engine::Node* copy = Create(path, parent, worldPositionStays);
        T* wanted = copy->template Get<T>();
        if (!wanted)
            Discard(*copy, path);
        return wanted;
    }

    static SDCharacterController* CreateSDCharacter(int64_t charaId, engine::Node* parent);
    static SDCharacterController* CreateSDCharacter(engine::Node* parent);  // any of the waykeepers

private:
    static void Discard(engine::Node& copy, const std::string& path);
};

}  // namespace N7
