#pragma once

#include <any>
#include <mutex>
#include <optional>

#include "data/master/MasterTable.h"
#include "data/master/MessagePack.h"
#include "gk/Bytes.h"

// A formatter writes and reads one type as MessagePack; a resolver knows the formatters of some types. A
// formatter is handed a resolver, and asks it for the values inside its own. Any thread may use both.

namespace N7::Data {

struct MasterDataContainer;
class IFormatterResolver;

// A formatter, seen without its template.
class AnyFormatter {
public:
    virtual ~AnyFormatter() = default;
    virtual void Write(msgpack_packer& packer, const void* value,
                       const IFormatterResolver& resolver) const = 0;
    // A plain value is read and dropped when there is no place for it.
    virtual void Read(MessagePackReader& reader, void* value, const IFormatterResolver& resolver) const = 0;

    int WriteAt(gk::Bytes& bytes, size_t offset, const void* value, const IFormatterResolver& resolver) const;
};

// The type that a resolver is asked for.
struct FormatterKey {
    enum class Shape { Value, Record, Table, Container, Object, Other };

    Shape shape = Shape::Other;
    const void* type =
        nullptr;  // an engine::Type for a value, the engine::Class of a record or a table's rows
    std::string_view name;
    const AnyFormatter* own = nullptr;  // what the type's `MessagePackFormatter()` gives

    template <class T>
    static FormatterKey Of();
};

template <class T>
class Formatter {
public:
    explicit Formatter(const AnyFormatter& form) : form(form) {}

    // Null is nil. The buffer grows as needed; gives the number of bytes written.
    int Serialize(gk::Bytes& bytes, size_t offset, const T* value, const IFormatterResolver& resolver) const {
        return form.WriteAt(bytes, offset, value, resolver);
    }
    // Null for nil, which no enumeration or number is. Throws DataError for what does not fit.
    std::shared_ptr<T> Deserialize(gk::ByteView bytes, size_t offset, const IFormatterResolver& resolver,
                                   int& readSize) const {
        MessagePackReader reader(bytes.subspan(std::min(offset, bytes.size())));
        std::shared_ptr<T> value;
        if (std::is_scalar_v<T> || !reader.TakeNil()) {
            value = std::make_shared<T>();
            form.Read(reader, value.get(), resolver);
        }
        readSize = static_cast<int>(bytes.size() - offset - reader.Rest().size());
        return value;
    }

private:
    const AnyFormatter& form;
};

class IFormatterResolver {
public:
    virtual ~IFormatterResolver() = default;
    virtual const AnyFormatter* Find(const FormatterKey& key) const = 0;  // null for a type it doesn't know
    const AnyFormatter& FindWithVerify(const FormatterKey& key) const;    // throws DataError instead

    template <class T>
    std::optional<Formatter<T>> GetFormatter() const {
        const AnyFormatter* form = Find(FormatterKey::Of<T>());
        return form ? std::optional<Formatter<T>>(*form) : std::nullopt;
    }
    template <class T>
    Formatter<T> GetFormatterWithVerify() const {
        return Formatter<T>(FindWithVerify(FormatterKey::Of<T>()));
    }

protected:
    explicit IFormatterResolver(std::string_view name) : name(name) {}

private:
    std::string_view name;
};

// A number, a truth, a text, a moment or an enumeration.
class ValueFormatter : public AnyFormatter {
public:
    explicit ValueFormatter(const engine::Type& type) : type(type) {}
    void Write(msgpack_packer& packer, const void* value, const IFormatterResolver&) const override {
        WriteValue(packer, type, value);
    }
    void Read(MessagePackReader& reader, void* value, const IFormatterResolver&) const override {
        reader.Read(type, value);
    }

private:
    const engine::Type& type;
};

// Numbers, truths, texts and moments.
struct BuiltinResolver : IFormatterResolver {
    static const BuiltinResolver Instance;
    BuiltinResolver() : IFormatterResolver("BuiltinResolver") {}
    const AnyFormatter* Find(const FormatterKey& key) const override;
};

// Types that name their formatter: `static const AnyFormatter& MessagePackFormatter()`.
struct AttributeFormatterResolver : IFormatterResolver {
    static const AttributeFormatterResolver Instance;
    AttributeFormatterResolver() : IFormatterResolver("AttributeFormatterResolver") {}
    const AnyFormatter* Find(const FormatterKey& key) const override { return key.own; }
};

// A std::any that holds nothing, a bool, an int64_t, a double or a std::string.
struct PrimitiveObjectResolver : IFormatterResolver {
    static const PrimitiveObjectResolver Instance;
    PrimitiveObjectResolver() : IFormatterResolver("PrimitiveObjectResolver") {}
    const AnyFormatter* Find(const FormatterKey& key) const override;
};

// Of its resolvers the first that knows a type answers.
class CompositeResolver : public IFormatterResolver {
public:
    CompositeResolver() : IFormatterResolver("CompositeResolver") {}

    // False once it has been asked for a type: its answers never change.
    bool Register(std::vector<const IFormatterResolver*> inOrder);
    const AnyFormatter* Find(const FormatterKey& key) const override;

private:
    mutable std::mutex guard;
    mutable bool wasAsked = false;
    std::vector<const IFormatterResolver*> resolvers;
};

template <class T>
FormatterKey FormatterKey::Of() {
    FormatterKey key{.name = engine::FullNameOf<T>()};
    if constexpr (requires { T::MessagePackFormatter(); }) {
        key.own = &T::MessagePackFormatter();
    } else if constexpr (std::is_same_v<T, MasterDataContainer>) {
        key.shape = Shape::Container;
    } else if constexpr (std::is_same_v<T, std::any>) {
        key.shape = Shape::Object;
    } else if constexpr (std::is_base_of_v<MasterRows, T>) {
        key.shape = Shape::Table;
        key.type = &T().RecordClass();
    } else if constexpr (engine::detail::HasMembers<T>) {
        key.shape = Shape::Record;
        key.type = &engine::ClassOf<T>();
    } else {
        key.shape = Shape::Value;
        key.type = &engine::TypeOf<T>();
    }
    return key;
}

}  // namespace N7::Data
