#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Members.h"

namespace engine {

// A JSON value whose shape only the moment tells. Records read and write themselves by their members instead.
class Json {
public:
    using List = std::vector<Json>;
    using Map = OrderedMap<std::string, Json>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : data(value) {}
    template <class T>
    requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) Json(T value)
        : data(static_cast<int64_t>(value)) {}
    Json(double value) : data(value) {}
    Json(std::string value) : data(std::move(value)) {}
    Json(std::string_view value) : data(std::string(value)) {}
    Json(const char* value) : data(std::string(value)) {}
    Json(List value) : data(std::make_shared<List>(std::move(value))) {}
    Json(Map value) : data(std::make_shared<Map>(std::move(value))) {}
    static Json Object(std::initializer_list<std::pair<std::string, Json>> entries) { return Map(entries); }

    bool IsNull() const { return std::holds_alternative<std::monostate>(data); }
    bool IsBool() const { return std::holds_alternative<bool>(data); }
    bool IsInt() const { return std::holds_alternative<int64_t>(data); }
    bool IsReal() const { return std::holds_alternative<double>(data); }
    bool IsText() const { return std::holds_alternative<std::string>(data); }
    bool IsList() const { return std::holds_alternative<std::shared_ptr<List>>(data); }
    bool IsMap() const { return std::holds_alternative<std::shared_ptr<Map>>(data); }

    // The value, or the fallback when it is of another kind.
    bool Bool(bool fallback = false) const;
    int64_t Int(int64_t fallback = 0) const;
    double Real(double fallback = 0) const;
    const std::string& Text() const;

    // Reading: null for what is not there. Writing: makes this value a map or list when it is null.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](size_t index) const;
    Json& operator[](std::string_view key);
    void Append(Json value);
    const List& Items() const;
    const Map& Entries() const;
    bool Has(std::string_view key) const;
    size_t size() const;

    bool operator==(const Json& other) const;

private:
    // Copies share their list or map until one of them is written to.
    std::variant<std::monostate, bool, int64_t, double, std::string, std::shared_ptr<List>,
                 std::shared_ptr<Map>>
        data;
};

template <>
struct TypeMaker<Json> {
    static Type Make() { return {Kind::Any}; }
};

// Keys that the record lacks are skipped, members that the text lacks keep their value. Throws DataError when
// the text is no JSON or a value does not fit its member.
void FromJson(std::string_view text, const Type& type, void* value);
// Compact, in declaration order, everything outside printable ASCII escaped.
std::string ToJson(const Type& type, const void* value);

template <class T>
void FromJson(std::string_view text, T& value) {
    FromJson(text, TypeOf<T>(), &value);
}
template <class T>
T FromJson(std::string_view text) {
    T value{};
    FromJson(text, TypeOf<T>(), &value);
    return value;
}
template <class T>
std::string ToJson(const T& value) {
    return ToJson(TypeOf<T>(), &value);
}

}  // namespace engine
