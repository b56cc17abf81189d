#pragma once

#include "engine/scene/Component.h"

// A layer over everything that swallows all touches. It is there from the first call of Instance until Hide.
class BlockInputManager : public engine::Component {
public:
    MEMBERS(BlockInputManager, Component)

    static BlockInputManager& Instance();
    static bool Exists();

    BlockInputManager& SetParent(engine::Node* parent);
    void AddChild(engine::Node* child);
    void Hide();
};
