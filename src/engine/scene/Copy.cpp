/*
 * Copies node trees and swaps one component for another that takes over its members. Both work in
 * two stages: members are first copied as they are, references included; then the member lists are
 * walked with a map of old to new objects, and each reference to a mapped object is turned to its
 * counterpart. The member descriptions of the registered classes drive both stages.
 */
#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/WorldData.h"

namespace engine {
namespace {

using Pairs = std::unordered_map<const Object*, Object*>;

void Rewire(const Type& type, void* value, const Pairs& pairs);

void RewireMembers(const Class& info, void* object, const Pairs& pairs) {
    for (const auto& member : info.members)
        if (!member.compute)
            Rewire(member.type(), member.In(object), pairs);
}

// References from inside the copied tree to inside it must point into the copy.
void Rewire(const Type& type, void* value, const Pairs& pairs) {
    switch (type.kind) {
        case Kind::Reference: {
            // A target outside the map is left alone, so a copy keeps pointing at the same outside
            // object as the original.
            const auto pair = pairs.find(type.target(value));
            if (pair != pairs.end())
                type.bind(value, pair->second);
            return;
        }
        case Kind::Record:
            return RewireMembers(type.record(), value, pairs);
        case Kind::List:
            for (size_t i = 0; i < type.count(value); ++i)
                Rewire(type.element(), type.at(value, i), pairs);
            return;
        case Kind::Map:
            return type.each(value, [&](const std::string&, const void* entry) {
                Rewire(type.element(), const_cast<void*>(entry), pairs);
            });
        case Kind::Optional:
            if (const void* inner = type.get(value))
                Rewire(type.element(), const_cast<void*>(inner), pairs);
            return;
        default:
            return;
    }
}

void RewireComponent(Component& component, const Pairs& pairs) {
    RewireMembers(ComponentType::Of(component)->info(), dynamic_cast<void*>(&component), pairs);
}

// To one of the same class, or of a derived one, whose list begins with the same members.
void CopyMembers(const Component& from, Component& to) {
    const auto& sources = ComponentType::Of(from)->info().members;
    const auto& targets = ComponentType::Of(to)->info().members;
    for (size_t i = 0; i < sources.size(); ++i) {
        const Member& member = sources[i];
        if (!(member.flags & (Member::Alias | Member::Computed)) && member.type == targets[i].type &&
            member.type().copy)
            member.type().copy(targets[i].In(dynamic_cast<void*>(&to)),
                               member.In(dynamic_cast<const void*>(&from)));
    }
}

}  // namespace

Component& NodeAccess::Replace(Component& base, std::unique_ptr<Component> heir) {
    // Frees the old component on leaving, after the references to it have been found by its
    // address and turned.
    const std::unique_ptr<Component> old(&base);
    Node& node = *base.node;
    const auto place = std::ranges::find(node.components, &base) - node.components.begin();
    Component& made = *heir.release();
    CopyMembers(base, made);
    Remove(base);
    Add(made, node);
    // Add has put the new one last; this moves it to the old place. With A, C, made and place 1
    // the result is A, made, C.
    std::rotate(node.components.begin() + place, node.components.end() - 1, node.components.end());
    const Pairs pairs{{&base, &made}};
    // The whole tree is searched, since a component anywhere in it may refer to the replaced one.
    for (Component* component : node.Root()->GetAllInChildren<Component>(true))
        RewireComponent(*component, pairs);
    return made;
}

// Works depth first and notes each copied node and component in pairs. References still point to
// the originals afterwards: one may lead to a node that is not yet copied, so the caller rewires
// once the tree is complete.
Node* NodeAccess::Copy(const Node& original, Pairs& pairs) {
    Node* copy = new Node();
    pairs[&original] = copy;
    copy->name = original.name;
    copy->layer = original.layer;
    copy->active = original.active;
    copy->position = original.position;
    copy->rotation = original.rotation;
    copy->scale = original.scale;
    copy->anchoring = original.anchoring;
    for (const Component* component : original.components) {
        const ComponentType* type = ComponentType::Of(*component);
        if (!type) {
            // With no entry in pairs, references to this component go on pointing at the original.
            LogError(original.Path() + ": a component that is not registered cannot be copied");
            continue;
        }
        Component* made = type->make().release();
        CopyMembers(*component, *made);
        NodeAccess::Add(*made, *copy);
        pairs[component] = made;
    }
    for (const Node* child : original.children) {
        Node* below = Copy(*child, pairs);
        below->parent = copy;
        copy->children.push_back(below);
    }
    return copy;
}

std::unique_ptr<Node> CopyDetached(const Node& original) {
    Pairs pairs;
    std::unique_ptr<Node> copy(NodeAccess::Copy(original, pairs));
    // Nodes are in the map only as targets; it is the components whose members need rewiring.
    for (const auto& [from, made] : pairs)
        if (auto* component = dynamic_cast<Component*>(made))
            RewireComponent(*component, pairs);
    return copy;
}

Node& Instantiate(const Node& original, Node* parent) {
    Node* const copy = CopyDetached(original).release();
    // Only the top node is renamed, and before it is attached.
    copy->name += "(Clone)";
    NodeAccess::Attach(*copy, parent, parent ? nullptr : Scenes::Active(), -1);
    return *copy;
}

}  // namespace engine
