#include "battle/field/SearchArea.h"

#include "engine/scene/Node.h"

namespace Battle {

void SearchArea::OnAreaEnter(engine::Node& other) {
    std::vector<int>* list = List();
    if (!list)
        return;
    const auto known =
        std::ranges::find_if(contacts, [&](const Contact& contact) { return contact.unit == &other; });
    // Owners strike ids off their list themselves; who is still here is then admitted anew.
    if (known != contacts.end() && std::ranges::find(*list, known->id) != list->end())
        return;
    const std::optional<int> id = Admit(other);
    if (!id)
        return;
    if (known == contacts.end())
        contacts.push_back({&other, *id});
    if (std::ranges::find(*list, *id) == list->end())
        list->push_back(*id);
}

void SearchArea::OnAreaExit(engine::Node& other) {
    Drop(&other);
}

// The destroyed leave without a word, and a revived pair must not be in reach under its old id.
void SearchArea::OnFixedUpdate() {
    if (!contacts.empty())
        Drop(nullptr);
}

void SearchArea::Drop(const engine::Node* unit) {
    std::erase_if(contacts, [&](const Contact& contact) {
        if (contact.unit.get() != unit)
            return false;
        if (std::vector<int>* list = List())
            std::erase(*list, contact.id);
        return true;
    });
}

}  // namespace Battle
