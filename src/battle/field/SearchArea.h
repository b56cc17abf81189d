#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Areas.h"

namespace Battle {

// A unit's reach: keeps the ids of those it touches in a list, each once, in the order of their coming. Who
// leaves it or is destroyed leaves the list.
class SearchArea : public engine::Component, public engine::IAreaContact {
public:
    void OnAreaEnter(engine::Node& other) override;
    void OnAreaStay(engine::Node& other) override { OnAreaEnter(other); }
    void OnAreaExit(engine::Node& other) override;
    void OnFixedUpdate() override;

protected:
    virtual std::vector<int>* List() = 0;  // null while it has no owner
    // The id under which the unit is listed; nothing when it doesn't count, or not yet.
    virtual std::optional<int> Admit(engine::Node& unit) const = 0;

private:
    struct Contact {
        engine::Ref<engine::Node> unit;
        int id;
    };
    void Drop(const engine::Node* unit);

    std::vector<Contact> contacts;
};

}  // namespace Battle
