/*
 * Builds node trees out of XML text and keeps the originals of templates for copying. A Reader
 * walks the elements once, making nodes and components and writing plain values as it goes;
 * references and actions wait in `later`, and checks of required members in `last`, because both
 * need the finished tree. Read runs `later`, frees the removed nodes, then runs `last`, and that
 * order matters. A <use> element goes through LoadTemplate, which may start another Reader for the
 * template's file. Until Read hands the nodes over, the Reader owns them, so a DataError on the
 * way frees what was built.
 */
#include "engine/scene/Layout.h"

#include <cstring>
#include <pugixml.hpp>
#include <set>

#include "engine/base/Content.h"
#include "engine/base/Corner.h"
#include "engine/base/Strings.h"
#include "engine/base/XmlSource.h"
#include "engine/scene/Action.h"
#include "engine/scene/Shelf.h"
#include "engine/scene/WorldData.h"

namespace engine {
namespace {

std::string FileOfTemplate(std::string_view path) {
    return "templates/" + std::string(path) + ".xml";
}

// Names that only fail when they are used: of templates, and numbers that stand for an enumeration's value.
void CheckNames(std::string_view name, const Type& type, void* value) {
    // Items are checked under the list's own name, so the message names the member that was
    // written.
    if (type.kind == Kind::List)
        for (size_t i = 0; i < type.count(value); ++i)
            CheckNames(name, type.element(), type.at(value, i));
    if (type.kind == Kind::Enum && type.names && type.names->Name(ReadInt(type, value)).empty())
        throw DataError(std::string(name) + " cannot be " + WriteText(type, value));
    // Types are told apart by address, and this match is what makes the cast to Template valid. An
    // empty path passes here; whether it may stay empty is for CheckRequired to say.
    if (&type == &TypeOf<Template>())
        if (const auto& named = *static_cast<Template*>(value);
            named && !Content::Find(FileOfTemplate(named.path)))
            throw DataError("there is no template \"" + named.path + "\"");
}

// What counts as unset depends on the kind: a null reference, a list or map without entries, an
// optional without a value, an Action without calls, or a value whose written form is empty.
bool IsLeftEmpty(const Type& type, void* value) {
    switch (type.kind) {
        case Kind::Reference:
            return !type.target(value);
        case Kind::List:
            // One null among the references is enough: a list of three with one unbound counts as
            // unset, just like a list of none.
            for (size_t i = 0; i < type.count(value); ++i)
                if (type.element().kind == Kind::Reference && IsLeftEmpty(type.element(), type.at(value, i)))
                    return true;
            return type.count(value) == 0;
        case Kind::Map:
            return type.count(value) == 0;
        case Kind::Optional:
            return !type.get(value);
        case Kind::Record:
            // Other records are never unset as a whole; CheckRequired goes into their members
            // instead.
            return &type == &TypeOf<Action>() && static_cast<Action*>(value)->IsEmpty();
        case Kind::Enum:
            // Only an enumeration with a value named "Empty" can be unset; others always pass.
            return WriteText(type, value) == "Empty";
        default:
            return WriteText(type, value).empty();
    }
}

// Works on any described object by its address, so that it can call itself for records inside
// records and for records in lists. It throws at the first required member found unset.
void CheckRequired(const Class& info, void* object) {
    for (const Member& member : info.members) {
        // MemberOf refuses to set computed members from a file, so they can't be demanded of one
        // either.
        if (member.compute)
            continue;
        const Type& type = member.type();
        if (member.Is(Member::Required) && IsLeftEmpty(type, member.In(object)))
            throw DataError(std::string(info.name) + " needs \"" + std::string(member.name) + "\"");
        if (type.kind == Kind::Record)
            CheckRequired(type.record(), member.In(object));
        if (type.kind == Kind::List && type.element().kind == Kind::Record)
            for (size_t i = 0; i < type.count(member.In(object)); ++i)
                CheckRequired(type.element().record(), type.at(member.In(object), i));
    }
}

void CheckRequired(Component& component) {
    // The cast to void* gives the start of the most derived object, which is where member places
    // are counted from. A plain Component pointer may point elsewhere in it.
    CheckRequired(ComponentType::Of(component)->info(), dynamic_cast<void*>(&component));
}

// True for real descendants only, not for the class itself. With C from B and B from A, asking for
// C and A finds that B is not A, asks again for B and A, and gets true.
bool IsDerived(const Class& derived, const Class& base) {
    return derived.base && (derived.base == &base || IsDerived(*derived.base, base));
}

// One file on its way to nodes. References are set when all nodes are there.
class Reader : public XmlSource {
public:
    using XmlSource::XmlSource;

    // References come before the checks, which would otherwise find them all unset. Clearing
    // `removed` between the two means the checks see the tree as it is without the removed nodes,
    // while the references could still be written into them.
    std::vector<std::unique_ptr<Node>> Read(const char* rootElement) {
        // The added flag keeps text of mere whitespace where it is an element's only child, so
        // loops over children have to test for node_element.
        const auto root = Root(rootElement, pugi::parse_default | pugi::parse_ws_pcdata_single);
        // The other scene's nodes must be in `tops` before the elements below are read, since <at>
        // elements look them up there.
        if (const auto like = root.attribute("like"))
            Located(root, [&] { TakeScene(like.value()); });
        for (const auto& element : root.children())
            if (element.type() == pugi::node_element)
                ReadTop(element);
        for (const auto& [element, wire] : later)
            Located(element, wire);
        removed.clear();
        for (const auto& [element, check] : last)
            Located(element, check);
        return std::move(tops);
    }

private:
    using Element = pugi::xml_node;

    // Keeps the recursion of Fill and ReadNode bounded. The document and its root element count
    // too: a top node has depth 3, so nodes can nest 98 deep and the 99th throws.
    static void CheckDepth(Element element) {
        constexpr int deepest = 100;
        for (int depth = 0; element; element = element.parent())
            if (++depth > deepest)
                throw DataError("nodes are nested too deeply");
    }

    // Begins with the nodes of another scene, which must have its own.
    void TakeScene(const std::string& scene) {
        // One step is the limit, which also stops two scenes that are like each other from reading
        // in a ring.
        if (isTaken)
            throw DataError("a scene that others are like can't be like another");
        const std::string file = "scenes/" + scene + ".xml", otherText = Content::Read(file);
        Reader other(otherText, file);
        other.isTaken = true;
        // These nodes come with their references set and their checks done. Only the owning
        // pointers move, not the nodes, so those references stay good.
        tops = other.Read("scene");
    }

    void ReadTop(Element element) {
        // An <at> with nothing before it goes to ReadNode too, which throws because it is neither
        // a node nor a use.
        if (std::strcmp(element.name(), "at") || tops.empty())
            return tops.push_back(ReadNode(element, nullptr));
        // Relative paths start at the first top node; a leading slash reaches the others, as in
        // "/Menu/Bar".
        Located(element, [&] { Fill(element, *NodeAt(element.attribute("path").value(), *tops.front())); });
    }

    // Returns the node only when it has no parent. With a parent, the parent owns it and the
    // result is null, which is why Fill ignores it.
    std::unique_ptr<Node> ReadNode(Element element, Node* parent) {
        std::unique_ptr<Node> made;
        Located(element, [&] {
            if (!std::strcmp(element.name(), "use"))
                made = CopyDetached(LoadTemplate(element.attribute("template").value()));
            else if (!std::strcmp(element.name(), "node"))
                made = std::make_unique<Node>();
            else
                throw DataError(std::string("<") + element.name() + "> stands where a node should");
        });
        Node* node = made.get();
        // Attached before it is filled: paths inside it may lead upward, and a position on an
        // anchored node is measured from the parent's rectangle.
        if (parent)
            NodeAccess::Attach(*made.release(), parent, nullptr, -1);
        Fill(element, *node);
        return made;
    }

    // Attributes, components and children of a node that is there already.
    void Fill(Element element, Node& node) {
        Located(element, [&] {
            CheckDepth(element);
            // Attributes work in the order they are written. A word for anchor also sets the
            // pivot, so a different pivot has to follow it, and fill counts its margins from the
            // pivot of that moment, so pivot has to precede fill.
            for (const auto& attribute : element.attributes())
                Place(node, attribute.name(), attribute.value());
            // A copy of a template brings its name along, so in practice this is met by a plain
            // <node> without one.
            if (node.name.empty())
                throw DataError("a node needs a name");
        });
        // Children are taken in file order, so <at> and <remove> find only what a template, a
        // taken scene or an earlier element has put there.
        for (const auto& child : element.children()) {
            if (child.type() != pugi::node_element)
                continue;
            if (!std::strcmp(child.name(), "node") || !std::strcmp(child.name(), "use"))
                ReadNode(child, &node);
            else if (!std::strcmp(child.name(), "at"))
                Located(child, [&] { Fill(child, *NodeAt(child.attribute("path").value(), node)); });
            else if (!std::strcmp(child.name(), "remove"))
                Located(child, [&] { Remove(child, node); });
            else
                Located(child, [&] { ReadComponent(child, node); });
        }
    }

    // The node leaves the tree at once, so later paths no longer find it, but it stays in memory
    // because entries in `later` may point into its components.
    void Remove(Element element, Node& from) {
        Node* const node = NodeAt(element.attribute("path").value(), from);
        // IsBelow counts a node as below itself, hence the first test. The second catches paths
        // that lead out through ".." or "/".
        if (node == &from || !node->IsBelow(&from))
            throw DataError("only a node below this one can be removed");
        // The loss can empty a required reference in a component this file never mentions, so the
        // whole tree is checked again, inactive nodes included.
        last.emplace_back(element, [top = Ref<Node>(from.Root())] {
            if (top)
                for (Component* component : top->GetAllInChildren<Component>(true))
                    CheckRequired(*component);
        });
        NodeAccess::Detach(*node);
        // Detach leaves the node without an owner, so this list has to take it.
        removed.emplace_back(node);
    }

    // Sets one attribute of a node. The anchoring attributes change a copy of the present
    // rectangle and hand it back whole, so each keeps what the others have set; using one of them
    // gives a rectangle to a node that had none.
    void Place(Node& node, std::string_view key, const char* written) {
        Anchoring rect = NodeAccess::RectOf(node);
        Vec3 three;
        if (key == "name") {
            node.name = written;
        } else if (key == "active") {
            bool active = true;
            Set("active", active, written);
            NodeAccess::SetActiveQuietly(node, active);
        } else if (key == "layer") {
            node.layer = written;
        } else if (key == "position") {
            Set("position", three, written);
            node.SetPosition(three);
        } else if (key == "rotation") {
            // One number turns in the plane.
            float turn = 0;
            // "90" becomes (0, 0, 90); text that is no single number is read as a vector.
            if (ReadText(turn, written))
                three.z = turn;
            else
                Set("rotation", three, written);
            node.SetRotation(three);
        } else if (key == "scale") {
            three = {1, 1, 1};
            float both = 1;
            // "2" becomes (2, 2, 1): one number leaves the depth as it is.
            if (ReadText(both, written))
                three = {both, both, 1};
            else
                Set("scale", three, written);
            node.SetScale(three);
        } else if (key == "anchor") {
            ReadAnchor(rect, written);
            node.SetAnchoring(rect);
        } else if (key == "pivot") {
            if (!ReadWord(rect.pivot, written))
                Set("pivot", rect.pivot, written);
            node.SetAnchoring(rect);
        } else if (key == "at") {
            Set("at", rect.at, written);
            node.SetAnchoring(rect);
        } else if (key == "size") {
            Set("size", rect.size, written);
            node.SetAnchoring(rect);
        } else if (key == "fill") {
            ReadFill(node, written);
        } else if (key != "template" && key != "path") {
            // `template` and `path` are let through because ReadNode, ReadTop and Fill read them
            // straight from the element.
            throw DataError("a node has no \"" + std::string(key) + "\"");
        }
    }

    // Leaves the point as it was when the text is no such word, so callers can go on to try
    // numbers.
    static bool ReadWord(Vec2& point, std::string_view written) {
        Corner corner;
        if (!ReadText(corner, written))
            return false;
        point = corner.part;
        return true;
    }

    // A word sets anchor and pivot alike; "top stretch" and the like, or four numbers, span the parent.
    static void ReadAnchor(Anchoring& rect, std::string_view written) {
        // With both anchors on one point nothing stretches, and the rectangle's size is its full
        // size.
        if (ReadWord(rect.anchorMin, written)) {
            rect.anchorMax = rect.pivot = rect.anchorMin;
            return;
        }
        // The 8 is the length of " stretch"; what stands before it has to be a word by itself.
        if (written.ends_with(" stretch") &&
            ReadWord(rect.anchorMin, written.substr(0, written.size() - 8))) {
            rect.anchorMax = rect.pivot = rect.anchorMin;
            // Picks the axis that spans. "top stretch" runs x from 0 to 1 and keeps the word's y;
            // "left stretch" runs y from 0 to 1 and keeps its x. "center stretch" counts as wide.
            const bool wide =
                written.starts_with("top") || written.starts_with("bottom") || written.starts_with("center");
            (wide ? rect.anchorMin.x : rect.anchorMin.y) = 0;
            (wide ? rect.anchorMax.x : rect.anchorMax.y) = 1;
            return;
        }
        // The order is min x, min y, max x, max y. Unlike the words, numbers leave the pivot
        // alone.
        std::array<float, 4> numbers;
        if (!ReadText(numbers, written))
            throw DataError("anchor cannot be \"" + std::string(written) + "\"");
        rect.anchorMin = {numbers[0], numbers[1]};
        rect.anchorMax = {numbers[2], numbers[3]};
    }

    // Fills the parent up to a margin: one for all sides, or left, top, right and bottom.
    static void ReadFill(Node& node, std::string_view written) {
        std::vector<float> margins;
        if (!ReadText(margins, written) || (margins.size() != 1 && margins.size() != 4))
            throw DataError("fill takes one margin or four");
        // One margin is repeated for all sides: {5} becomes {5, 5, 5, 5}. Four stay as they are.
        margins.resize(4, margins[0]);
        const Vec2 pivot = NodeAccess::RectOf(node).pivot;
        const float left = margins[0], top = margins[1], right = margins[2], bottom = margins[3];
        // The offset makes up for the pivot. With left 10, right 30, pivot 0.5 and a parent 200
        // wide, the width is 200 - 40 = 160 and the pivot lies at 100 + 5 - 15 = 90, so the edges
        // come to 10 and 170. Since y grows upward, bottom takes the part of left.
        node.SetAnchoring({{0, 0},
                           {1, 1},
                           pivot,
                           {left * (1 - pivot.x) - right * pivot.x, bottom * (1 - pivot.y) - top * pivot.y},
                           {-left - right, -top - bottom}});
    }

    // A component that is there already (from a used template) is changed, or replaced by one of a derived
    // class; else a new one is made.
    void ReadComponent(Element element, Node& node) {
        const ComponentType* type = ComponentType::Find(element.name());
        if (!type)
            throw DataError(std::string("there is no component ") + element.name());
        Component *component = nullptr, *base = nullptr;
        for (Component* own : node.Components()) {
            // Those were written by an earlier element of this file. Passing over them lets two
            // elements of one name make two components, and keeps Replace from a component that
            // entries in `later` still point into.
            if (made.contains(own))
                continue;
            const ComponentType* const ownType = ComponentType::Of(*own);
            // The exact type wins over a base class, and among several that fit the last one is
            // taken.
            if (ownType == type)
                component = own;
            else if (IsDerived(type->info(), ownType->info()))
                base = own;
        }
        // A new component runs no hooks here: the nodes being read are in no scene, so Attach
        // finds them inactive.
        if (!component)
            component = base ? &NodeAccess::Replace(*base, type->make()) : &node.Attach(type->make());
        made.insert(component);
        // Held as a Ref because a later <remove> may free the component before this check runs.
        last.emplace_back(element, [own = Ref<Component>(component)] {
            if (own)
                CheckRequired(*own);
        });
        ReadMembers(element, type->info(), dynamic_cast<void*>(component), *component->node);
    }

    void ReadMembers(Element element, const Class& info, void* object, Node& node) {
        // A second value would pull the places of the first away from under references still to be set.
        std::set<const Member*> read;
        // Attributes and child elements share the one set, so a member given once in each form is
        // refused too.
        const auto memberOnce = [&](const char* name) -> const Member& {
            const Member& member = MemberOf(info, name);
            if (!read.insert(&member).second)
                throw DataError(std::string(name) + " is set twice");
            return member;
        };
        // `key` belongs to the map item that the record stands in and is no member of the record.
        for (const auto& attribute : element.attributes())
            if (std::strcmp(attribute.name(), "key")) {
                const Member& member = memberOnce(attribute.name());
                ReadValue(element, member.name, member.type(), member.In(object), attribute.value(), node);
            }
        for (const auto& child : element.children())
            if (child.type() == pugi::node_element)
                Located(child, [&] {
                    const Member& member = memberOnce(child.name());
                    ReadNested(child, member.type(), member.In(object), node);
                });
    }

    // A computed member is reported like an unknown one, since there is nothing to write into.
    static const Member& MemberOf(const Class& info, const char* name) {
        const Member* member = info.Find(name);
        if (!member || member->compute)
            throw DataError(std::string(info.name) + " has no member \"" + name + "\"");
        return *member;
    }

    // A map makes its place by key and a growing list by appending. A list of fixed length has its
    // places already, so with four of them index 3 passes and index 4 fails.
    static bool MakePlace(const Type& type, void* value, Element item, size_t index) {
        if (type.kind == Kind::Map)
            return type.insert(value, item.attribute("key").value());
        return type.append ? type.append(value) != nullptr : index < type.count(value);
    }

    // Reads a member written as an element. Records go on to their members, optionals are made and
    // then read as what they hold, lists and maps take <item> children, and the rest comes from a
    // `value` attribute. Action is a record but is written as text, so it is kept out of the first
    // branch.
    void ReadNested(Element element, const Type& type, void* value, Node& node) {
        if (type.kind == Kind::Record && &type.record() != &ClassOf<Action>())
            return ReadMembers(element, type.record(), value, node);
        if (type.kind == Kind::Optional)
            return ReadNested(element, type.element(), type.make(value), node);
        if (type.kind != Kind::List && type.kind != Kind::Map)
            return ReadValue(element, element.name(), type, value, element.attribute("value").value(), node);
        // The items replace what a template or the class put there; they are not added to it.
        type.clear(value);
        // All places first: pointers into a growing list would not last until the references are set.
        size_t index = 0;
        for (const auto& item : element.children("item")) {
            if (!MakePlace(type, value, item, index++))
                throw DataError(std::string("no place for the item ") + item.attribute("key").value());
        }
        index = 0;
        for (const auto& item : element.children("item")) {
            // Asking the map for the same key again gives the place made in the first pass.
            void* place = type.kind == Kind::Map ? type.insert(value, item.attribute("key").value())
                                                 : type.at(value, index);
            ++index;
            const Type& inner = type.element();
            Located(item, [&] {
                if (inner.kind == Kind::Record && &inner.record() != &ClassOf<Action>())
                    ReadMembers(item, inner.record(), place, node);
                else if (const auto written = item.attribute("value"))
                    ReadValue(item, "item", inner, place, written.value(), node);
                else
                    ReadNested(item, inner, place, node);
            });
        }
    }

    // Queued entries copy the text but keep bare pointers to the value and the node. Both must
    // stay where they are until Read gets to `later`, so nothing may grow a list or replace a
    // component that has been written.
    void ReadValue(Element element, std::string_view name, const Type& type, void* value, std::string written,
                   Node& node) {
        // A list of references waits as a whole, and Bind splits it.
        const Type& inner = type.kind == Kind::List ? type.element() : type;
        if (inner.kind == Kind::Reference) {
            later.emplace_back(element, [=, this, &type, &node] { Bind(type, value, written, node); });
        } else if (type.kind == Kind::Record && &type.record() == &ClassOf<Action>()) {
            later.emplace_back(
                element, [=, this, &node] { *static_cast<Action*>(value) = ReadAction(written, node); });
        } else if (!ReadText(type, value, written)) {
            throw DataError(std::string(name) + " cannot be \"" + written + "\"");
        } else {
            CheckNames(name, type, value);
        }
    }

    // Sets a reference from its text, or a list of them by calling itself for each part between
    // commas. Empty text binds null.
    void Bind(const Type& type, void* value, const std::string& written, Node& node) {
        if (type.kind == Kind::List) {
            type.clear(value);
            for (const auto part : FieldsOf(written, ',')) {
                // Each place is filled before the next is appended, so growth can't leave this
                // pointer stale.
                void* place = type.append(value);
                Bind(type.element(), place, std::string(part), node);
            }
            return;
        }
        if (written.empty()) {
            type.bind(value, nullptr);
            return;
        }
        // "PATH" or "PATH Component": the component tells which, where a node has several that fit.
        const size_t blank = written.rfind(' ');
        // The last word is split off only if it names a component type. In "Panel/Big Box" with no
        // component called Box, the whole text is the path, so node names may contain blanks.
        const ComponentType* wanted = blank == std::string::npos
                                          ? nullptr
                                          : ComponentType::Find(std::string_view(written).substr(blank + 1));
        Node* const target = NodeAt(wanted ? std::string_view(written).substr(0, blank) : written, node);
        // `bind` says whether the type fits. The node itself is tried first, then its components
        // in order, and the first fit is taken.
        if (!wanted && type.bind(value, target))
            return;
        for (Component* component : target->Components())
            if ((!wanted || ComponentType::Of(*component) == wanted) && type.bind(value, component))
                return;
        throw DataError("\"" + written + "\" has no component of the type that is asked for");
    }

    // Reads calls separated by semicolons, each "PATH Component.Method(value)" with path and value
    // optional. It runs from `later`, when the components it looks for are there.
    Action ReadAction(const std::string& written, Node& node) {
        Action action;
        for (auto part : FieldsOf(written, ';')) {
            Action::Call call;
            const size_t bracket = part.find('(');
            if (bracket != std::string_view::npos) {
                if (!part.ends_with(')'))
                    throw DataError("a bracket is not closed in \"" + std::string(part) + "\"");
                // In "Door Lock.Open(3)" the bracket is at 14 of 17 characters, so one character
                // from 15 on is the value. Cutting it off first keeps its blanks and dots out of
                // the searches below.
                call.value = std::string(part.substr(bracket + 1, part.size() - bracket - 2));
                part = part.substr(0, bracket);
            }
            const size_t blank = part.rfind(' ');
            Node* const target =
                blank == std::string_view::npos ? &node : NodeAt(part.substr(0, blank), node);
            // Without a blank, npos + 1 wraps to 0 and the name is the whole part, called on the
            // node itself.
            const auto name = part.substr(blank + 1);
            const size_t dot = name.rfind('.');
            const ComponentType* type =
                ComponentType::Find(name.substr(0, dot == std::string_view::npos ? 0 : dot));
            if (!type)
                throw DataError("\"" + std::string(part) + "\" names no component");
            call.method = name.substr(dot + 1);
            // A misspelt action fails here, with its place in the file, and not when it is first
            // called.
            if (!type->info().FindAction(call.method))
                throw DataError("there is no action " + std::string(name));
            // The type has to match exactly; of several such components the last is called.
            for (Component* component : target->Components())
                if (ComponentType::Of(*component) == type)
                    call.target = component;
            if (!call.target)
                throw DataError("\"" + std::string(part) + "\" names a component that is not there");
            action.calls.push_back(std::move(call));
        }
        return action;
    }

    // An empty path is the starting node itself. "." stays, ".." goes up, other steps go to a
    // child by name, and a step that leads nowhere ends in a DataError with the whole path.
    Node* NodeAt(const std::string_view whole, Node& from) {
        std::string_view path = whole;
        Node* node = &from;
        if (path.starts_with('/')) {
            path.remove_prefix(1);
            const auto first = path.substr(0, path.find('/'));
            node = nullptr;
            for (const auto& top : tops)
                if (top->name == first)
                    node = top.get();
            // A top node still being read is not in the list yet, but all paths go through it.
            if (!node && from.Root()->name == first)
                node = from.Root();
            // "/Menu/Bar" leaves "Bar" to walk; "/Menu" leaves nothing, and the top node is the
            // answer.
            path = first.size() < path.size() ? path.substr(first.size() + 1) : std::string_view();
        }
        while (node && !path.empty()) {
            const auto step = path.substr(0, path.find('/'));
            if (step == "..")
                node = node->Parent();
            else if (step != ".")
                node = node->Child(step);
            path = step.size() < path.size() ? path.substr(step.size() + 1) : std::string_view();
        }
        if (!node)
            throw DataError("there is no node at " + std::string(whole));
        return node;
    }

    bool isTaken = false;
    std::vector<std::unique_ptr<Node>> tops;
    std::vector<std::unique_ptr<Node>> removed;  // kept until all references are set
    // Each entry keeps its element, so a failure long after the walk is still reported where it
    // was written.
    std::vector<std::pair<Element, std::function<void()>>> later, last;
    // Components that an element of this file has made or changed.
    std::set<Component*> made;
};

// Owns the originals. Pointers to them stay good while others are added, since the map holds each
// by unique_ptr.
Global<std::map<std::string, std::unique_ptr<Node>, std::less<>>> templates;

}  // namespace

std::vector<std::unique_ptr<Node>> Layout::ReadScene(std::string_view text, std::string_view fileName) {
    return Reader(text, fileName).Read("scene");
}

std::unique_ptr<Node> Layout::ReadTemplate(std::string_view text, std::string_view fileName) {
    auto nodes = Reader(text, fileName).Read("template");
    // There is no single element to blame here, so the message names the file by itself.
    if (nodes.size() != 1)
        throw DataError(std::string(fileName) + ": a template has one top node");
    return std::move(nodes.front());
}

Node* FindTemplate(std::string_view path) {
    if (Shelf* shelf = Shelf::InUse())
        if (Node* own = shelf->FindTemplate(path))
            return own;
    const Shelf::Use builtIn(nullptr);
    // A template that uses itself, directly or through others, finds its own empty entry here and
    // gets null, which LoadTemplate turns into an error.
    if (const auto known = templates->find(path); known != templates->end())
        return known->second.get();
    const std::string file = FileOfTemplate(path);
    if (!Content::Find(file))
        return nullptr;
    // Known but empty while it is read: a template cannot be a part of itself.
    const auto place = templates->try_emplace(std::string(path)).first;
    try {
        // Reading may add further templates; a map's iterators outlast that, so `place` is still
        // this entry.
        place->second = Layout::ReadTemplate(Content::Read(file), file);
    } catch (...) {
        // A leftover empty entry would make later calls say that there is no such template, hiding
        // the real error.
        templates->erase(place);
        throw;
    }
    return place->second.get();
}

// The original stays with its owner, so callers copy it, as ReadNode does, and don't take it into
// a tree.
Node& LoadTemplate(std::string_view path) {
    Node* const original = FindTemplate(path);
    if (!original)
        throw DataError("there is no template \"" + std::string(path) + "\"");
    return *original;
}

}  // namespace engine
