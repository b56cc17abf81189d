#pragma once

#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/MemberMacros.h"
#include "engine/base/OrderedMap.h"

// A class names its members once, and everything that works by member name (JSON, tables, settings, layouts,
// copies, dumps) walks that list without templates of its own:
//
//     struct Price { int64_t id = 0; std::string name; RECORD(Price, id, name) };
//     struct Sale : Price { int32_t rate = 0; MEMBERS(Sale, Price, rate, hidden(secret), noColumn(cache)) };
//
// Marks around one or more members: `hidden` (not in JSON), `noColumn` (not in database tables),
// `computed(Total)` (a getter's value, written and never read), `alias(name, member)` (a second name under
// which a value can be read by name; never written or filled), `called(name, member)` (data know the member
// by another name), `required` (a layout that leaves it empty does not load). A member that a base class
// lists too takes the place of that entry.

#define RECORD(Self, ...) MEMBERS(Self, void, __VA_ARGS__)
#define MEMBERS(Self, Base, ...)                                 \
    using MembersSelf = Self;                                    \
    using MembersBase = Base;                                    \
    template <class MemberList>                                  \
    static void ListMembers([[maybe_unused]] MemberList& list) { \
        MEMBER_EACH(MEMBER_ITEM, __VA_ARGS__)                    \
    }

// Methods that layouts and animation clips may call by name; they take nothing or one value.
#define ACTIONS(...)                            \
    template <class MemberList>                 \
    static void ListActions(MemberList& list) { \
        MEMBER_EACH(MEMBER_ACTION, __VA_ARGS__) \
    }

// Stands after the enumeration, in its namespace. Names are read in any letter case.
#define ENUM_NAMES(Enumeration, ...)                                                   \
    [[maybe_unused]] inline const engine::EnumTable& NamesOf(Enumeration) {            \
        using Enum = Enumeration;                                                      \
        static const engine::EnumTable table{{MEMBER_EACH(MEMBER_ENUM, __VA_ARGS__)}}; \
        return table;                                                                  \
    }

#define MEMBER_ENUM(x) {#x, static_cast<int64_t>(Enum::x)},
#define MEMBER_ACTION(x) list.template Action<&MembersSelf::x>(#x);
#define MEMBER_ITEM(x) MEMBER_JOIN(MEMBER_ITEM_, MEMBER_TAGGED(MEMBER_PROBE_##x, 0))(x)
#define MEMBER_TAGGED(...) MEMBER_SECOND(__VA_ARGS__)
#define MEMBER_SECOND(a, b, ...) b
#define MEMBER_PROBE_hidden(...) ~, 1
#define MEMBER_PROBE_required(...) ~, 1
#define MEMBER_PROBE_noColumn(...) ~, 1
#define MEMBER_PROBE_computed(...) ~, 1
#define MEMBER_PROBE_alias(...) ~, 1
#define MEMBER_PROBE_called(...) ~, 1
#define MEMBER_ITEM_0(x) list.Add(#x, &MembersSelf::x, 0);
#define MEMBER_ITEM_1(x) MEMBER_MARK_##x
#define MEMBER_MARK_hidden(...) MEMBER_SUB(MEMBER_HIDDEN, __VA_ARGS__)
#define MEMBER_MARK_required(...) MEMBER_SUB(MEMBER_REQUIRED, __VA_ARGS__)
#define MEMBER_MARK_noColumn(...) MEMBER_SUB(MEMBER_NO_COLUMN, __VA_ARGS__)
#define MEMBER_MARK_computed(...) MEMBER_SUB(MEMBER_COMPUTED, __VA_ARGS__)
#define MEMBER_MARK_alias(name, member) list.Add(#name, &MembersSelf::member, engine::Member::Alias);
#define MEMBER_MARK_called(name, member) list.Add(#name, &MembersSelf::member, 0);
#define MEMBER_HIDDEN(x) list.Add(#x, &MembersSelf::x, engine::Member::Hidden);
#define MEMBER_REQUIRED(x) list.Add(#x, &MembersSelf::x, engine::Member::Required);
#define MEMBER_NO_COLUMN(x) list.Add(#x, &MembersSelf::x, engine::Member::NoColumn);
#define MEMBER_COMPUTED(x) list.template Compute<&MembersSelf::x>(#x);

namespace engine {

struct Class;
struct Type;
class Object;

// What a file, a reply or a layout holds does not fit the member it is meant for.
class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct EnumTable {
    std::vector<std::pair<std::string_view, int64_t>> entries;  // in the order of the declaration

    std::optional<int64_t> Value(std::string_view name) const;
    std::string_view Name(int64_t value) const;  // empty when there is none
};

enum class Kind : uint8_t {
    Bool,
    Int,        // `size` and `isSigned` tell which
    Real,       // float or double
    Text,       // std::string
    Enum,       // an integer with names
    Optional,   // std::optional, std::shared_ptr, std::unique_ptr: a value or none
    List,       // std::vector, std::array
    Map,        // keys have a text form
    Record,     // a class with a member list
    Custom,     // a value with a text form of its own
    Reference,  // a Ref to a node or component
    Any,        // engine::Json
};

// One value type, seen without its template. Which functions are set depends on the kind.
struct Type {
    Kind kind;
    uint8_t size = 0;
    bool isSigned = false;
    const EnumTable* names = nullptr;
    void (*copy)(void* to, const void* from) = nullptr;      // null when the type cannot be copied
    const Type& (*element)() = nullptr;                      // Optional, List, Map
    const Class& (*record)() = nullptr;                      // Record
    const void* (*get)(const void*) = nullptr;               // Optional: the value or null
    void* (*make)(void*) = nullptr;                          // Optional: a fresh value
    void (*clear)(void*) = nullptr;                          // Optional, List, Map
    size_t (*count)(const void*) = nullptr;                  // List, Map
    void (*reserve)(void*, size_t) = nullptr;                // List, Map; null when there is no need
    void* (*at)(void*, size_t) = nullptr;                    // List
    void* (*append)(void*) = nullptr;                        // List; null when an array is full
    void* (*insert)(void*, std::string_view key) = nullptr;  // Map; null when the key does not fit
    void (*each)(const void*,
                 const std::function<void(const std::string& key, const void* value)>&) = nullptr;
    std::string (*write)(const void*) = nullptr;      // Custom
    bool (*read)(void*, std::string_view) = nullptr;  // Custom
    Object* (*target)(const void*) = nullptr;         // Reference
    bool (*bind)(void*, Object*) = nullptr;           // Reference; false when the type differs
};

struct Member {
    enum Flag : uint8_t { Hidden = 1, NoColumn = 2, Alias = 4, Computed = 8, Required = 16 };
    using Use = std::function<void(const Type&, const void* value)>;

    std::string_view name;
    const Type& (*type)() = nullptr;
    ptrdiff_t offset = 0;
    uint8_t flags = 0;
    void (*compute)(const void* object, const Use&) = nullptr;  // Computed

    void* In(void* object) const { return static_cast<char*>(object) + offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
    bool Is(Flag flag) const { return flags & flag; }
};

struct ActionEntry {
    std::string_view name;
    void (*call)(void* object, std::string_view value) = nullptr;
};

struct Class {
    std::string_view name;
    const Class* base = nullptr;
    std::vector<Member> members;  // the inherited ones first
    std::vector<ActionEntry> actions;

    const Member* Find(std::string_view name) const;
    const ActionEntry* FindAction(std::string_view name) const;

    std::unordered_map<std::string_view, uint32_t> index;
};

template <class T>
const Class& ClassOf();
template <class T>
const Type& TypeOf();

int64_t ReadInt(const Type& type, const void* value);
// Throws DataError when the number does not fit the member.
void WriteInt(const Type& type, void* value, int64_t number);
double ReadReal(const Type& type, const void* value);
void WriteReal(const Type& type, void* value, double number);

// The text form of numbers, texts, enumerations, custom values and lists of them (separated by blanks or
// commas): what layout attributes, map keys and action arguments use. False when the text does not fit.
bool ReadText(const Type& type, void* value, std::string_view text);
std::string WriteText(const Type& type, const void* value);

template <class T>
bool ReadText(T& value, std::string_view text) {
    return ReadText(TypeOf<T>(), &value, text);
}
template <class T>
std::string WriteText(const T& value) {
    return WriteText(TypeOf<T>(), &value);
}

// Values with an own text form specialise this: static std::string Write(const T&), bool Read(T&,
// string_view).
template <class T>
struct TextForm;

// Other kinds of values specialise this with a static Type Make().
template <class T>
struct TypeMaker;

namespace detail {

template <class T>
concept HasMembers = requires {
    typename T::MembersSelf;
};
template <class T>
concept HasTextForm = requires(T& value) {
    TextForm<T>::Read(value, std::string_view());
};
template <class T>
concept HasNames = std::is_enum_v<T> && requires {
    NamesOf(T{});
};

template <class T>
Type NumberType() {
    Type type{};
    if constexpr (std::is_same_v<T, bool>)
        type.kind = Kind::Bool;
    else if constexpr (std::is_floating_point_v<T>)
        type.kind = Kind::Real;
    else if constexpr (std::is_enum_v<T>)
        type.kind = Kind::Enum;
    else
        type.kind = Kind::Int;
    type.size = sizeof(T);
    if constexpr (std::is_enum_v<T>)
        type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
    else
        type.isSigned = std::is_signed_v<T>;
    if constexpr (HasNames<T>)
        type.names = &NamesOf(T{});
    return type;
}

template <class Box>
Type BoxType() {
    using T = std::remove_cvref_t<decltype(*std::declval<Box&>())>;
    Type type{Kind::Optional};
    type.element = &TypeOf<T>;
    type.get = [](const void* box) -> const void* {
        const auto& value = *static_cast<const Box*>(box);
        return value ? &*value : nullptr;
    };
    type.make = [](void* box) -> void* {
        auto& value = *static_cast<Box*>(box);
        if constexpr (requires { value.emplace(); })
            return &value.emplace();
        else
            value = Box(new T());
        return &*value;
    };
    type.clear = [](void* box) { static_cast<Box*>(box)->reset(); };
    return type;
}

template <class Map>
Type MapType() {
    using Key = std::remove_cvref_t<decltype(std::declval<Map&>().begin()->first)>;
    using Value = std::remove_cvref_t<decltype(std::declval<Map&>().begin()->second)>;
    Type type{Kind::Map};
    type.element = &TypeOf<Value>;
    type.clear = [](void* map) { static_cast<Map*>(map)->clear(); };
    type.count = [](const void* map) { return static_cast<const Map*>(map)->size(); };
    if constexpr (requires(Map & map) { map.reserve(1); })
        type.reserve = [](void* map, size_t count) { static_cast<Map*>(map)->reserve(count); };
    type.insert = [](void* map, std::string_view text) -> void* {
        Key key{};
        return ReadText(TypeOf<Key>(), &key, text) ? &(*static_cast<Map*>(map))[key] : nullptr;
    };
    type.each = [](const void* map, const std::function<void(const std::string&, const void*)>& use) {
        for (const auto& [key, value] : *static_cast<const Map*>(map))
            use(WriteText(TypeOf<Key>(), &key), &value);
    };
    return type;
}

template <class T>
Type MakeType() {
    if constexpr (HasTextForm<T>) {
        Type type{Kind::Custom};
        type.write = [](const void* value) { return TextForm<T>::Write(*static_cast<const T*>(value)); };
        type.read = [](void* value, std::string_view text) {
            return TextForm<T>::Read(*static_cast<T*>(value), text);
        };
        return type;
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        return NumberType<T>();
    } else if constexpr (HasMembers<T>) {
        Type type{Kind::Record};
        type.record = &ClassOf<T>;
        return type;
    } else {
        return TypeMaker<T>::Make();
    }
}

}  // namespace detail

template <>
struct TypeMaker<std::string> {
    static Type Make() { return {Kind::Text}; }
};
template <class T>
struct TypeMaker<std::optional<T>> {
    static Type Make() { return detail::BoxType<std::optional<T>>(); }
};
template <class T>
struct TypeMaker<std::shared_ptr<T>> {
    static Type Make() { return detail::BoxType<std::shared_ptr<T>>(); }
};
template <class T>
struct TypeMaker<std::unique_ptr<T>> {
    static Type Make() { return detail::BoxType<std::unique_ptr<T>>(); }
};
template <class K, class V>
struct TypeMaker<OrderedMap<K, V>> {
    static Type Make() { return detail::MapType<OrderedMap<K, V>>(); }
};
template <class K, class V>
struct TypeMaker<std::map<K, V>> {
    static Type Make() { return detail::MapType<std::map<K, V>>(); }
};
template <class K, class V>
struct TypeMaker<std::unordered_map<K, V>> {
    static Type Make() { return detail::MapType<std::unordered_map<K, V>>(); }
};
template <class T>
struct TypeMaker<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "lists of bool have no elements to point at: use uint8_t");
    static Type Make() {
        Type type{Kind::List};
        type.element = &TypeOf<T>;
        type.clear = [](void* list) { static_cast<std::vector<T>*>(list)->clear(); };
        type.count = [](const void* list) { return static_cast<const std::vector<T>*>(list)->size(); };
        type.reserve = [](void* list, size_t count) { static_cast<std::vector<T>*>(list)->reserve(count); };
        type.at = [](void* list, size_t i) -> void* { return &(*static_cast<std::vector<T>*>(list))[i]; };
        type.append = [](void* list) -> void* { return &static_cast<std::vector<T>*>(list)->emplace_back(); };
        return type;
    }
};
// An array's elements are there from the start: `append` is not set, readers fill them in order through `at`.
template <class T, size_t N>
struct TypeMaker<std::array<T, N>> {
    static Type Make() {
        Type type{Kind::List};
        type.element = &TypeOf<T>;
        type.clear = [](void* list) { *static_cast<std::array<T, N>*>(list) = {}; };
        type.count = [](const void*) { return N; };
        type.at = [](void* list, size_t i) -> void* { return &(*static_cast<std::array<T, N>*>(list))[i]; };
        return type;
    }
};

template <class T>
const Type& TypeOf() {
    static const Type type = [] {
        Type made = detail::MakeType<T>();
        if constexpr (std::is_copy_assignable_v<T>)
            made.copy = [](void* to, const void* from) {
                *static_cast<T*>(to) = *static_cast<const T*>(from);
            };
        return made;
    }();
    return type;
}

namespace detail {

// Collects what the member list of class T names.
template <class T>
struct MemberList {
    Class& out;

    template <class Value, class Owner>
    void Add(std::string_view name, Value Owner::*member, int flags) {
        // The address only has to be a valid one for the offset of a base; nothing is read from it.
        const auto at = reinterpret_cast<T*>(uintptr_t{1} << 16);
        const ptrdiff_t base = reinterpret_cast<char*>(static_cast<Owner*>(at)) - reinterpret_cast<char*>(at);
        out.members.push_back(
            {name, &TypeOf<Value>, base + std::bit_cast<ptrdiff_t>(member), static_cast<uint8_t>(flags)});
    }

    template <auto Getter>
    void Compute(std::string_view name) {
        Member member{name};
        member.flags = Member::Computed | Member::NoColumn;
        member.compute = [](const void* object, const Member::Use& use) {
            const auto value = (static_cast<const T*>(object)->*Getter)();
            use(TypeOf<std::remove_cvref_t<decltype(value)>>(), &value);
        };
        out.members.push_back(member);
    }

    template <auto Method>
    void Action(std::string_view name) {
        out.actions.push_back(MakeAction(name, Method, std::integral_constant<decltype(Method), Method>()));
    }

private:
    template <class Owner, class Result, class Constant>
    ActionEntry MakeAction(std::string_view name, Result (Owner::*)(), Constant) {
        return {name, [](void* object, std::string_view) { (static_cast<T*>(object)->*Constant::value)(); }};
    }
    template <class Owner, class Result, class Value, class Constant>
    ActionEntry MakeAction(std::string_view name, Result (Owner::*)(Value), Constant) {
        return {name, [](void* object, std::string_view text) {
                    std::remove_cvref_t<Value> value{};
                    if (!ReadText(value, text))
                        throw DataError("an action cannot take the value \"" + std::string(text) + "\"");
                    (static_cast<T*>(object)->*Constant::value)(value);
                }};
    }
};

void Finish(Class& info, const Class* base, ptrdiff_t baseOffset);

template <class T>
Class MakeClass(std::string_view name) {
    Class info{name};
    MemberList<T> list{info};
    T::ListMembers(list);
    if constexpr (requires { T::ListActions(list); })
        T::ListActions(list);
    if constexpr (std::is_void_v<typename T::MembersBase>) {
        Finish(info, nullptr, 0);
    } else {
        using Base = typename T::MembersBase;
        const auto at = reinterpret_cast<T*>(uintptr_t{1} << 16);
        Finish(info, &ClassOf<Base>(),
               reinterpret_cast<char*>(static_cast<Base*>(at)) - reinterpret_cast<char*>(at));
    }
    return info;
}

template <class T>
constexpr std::string_view NameOfClass() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    constexpr size_t from = text.find("T = ") + 4;
    constexpr size_t to = text.find_first_of(";]", from);
    return text.substr(from, to - from);
}

}  // namespace detail

// The name with its namespaces, as in "N7::Data::MasterCardData".
template <class T>
constexpr std::string_view FullNameOf() {
    return detail::NameOfClass<T>();
}

template <class T>
const Class& ClassOf() {
    static const Class info =
        detail::MakeClass<typename T::MembersSelf>(FullNameOf<typename T::MembersSelf>());
    return info;
}

}  // namespace engine
