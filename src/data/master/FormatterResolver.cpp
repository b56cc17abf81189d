/*
 * Finds formatters by type and lets them write into a growing byte buffer. A resolver answers a
 * FormatterKey with a formatter or null, and CompositeResolver asks its list in turn until one
 * answers. WriteAt joins a formatter to msgpack's packer through Pen. The resolvers hand out
 * pointers to long-lived formatters, so callers may keep them.
 */
#include "data/master/FormatterResolver.h"

#include <msgpack.h>

#include <map>

#include "data/master/DateTimeText.h"

namespace N7::Data {
namespace {

// Keyed by the address of the engine's type description, the same address that FormatterKey::Of
// puts in `type` for a value.
template <class... T>
std::map<const void*, ValueFormatter> FormattersOf() {
    return {{&engine::TypeOf<T>(), ValueFormatter(engine::TypeOf<T>())}...};
}

class ObjectFormatter : public AnyFormatter {
public:
    // The `&&` chain stops at the first type that matches, so one value is written. std::any
    // matches exact types: one that holds an int32_t or a const char* throws.
    void Write(msgpack_packer& packer, const void* value, const IFormatterResolver&) const override {
        const auto& object = *static_cast<const std::any*>(value);
        if (!object.has_value())
            msgpack_pack_nil(&packer);
        else if (!WriteAs<bool>(packer, object) && !WriteAs<int64_t>(packer, object) &&
                 !WriteAs<double>(packer, object) && !WriteAs<std::string>(packer, object))
            throw engine::DataError("only plain values can be written without their type");
    }
    void Read(MessagePackReader& reader, void* value, const IFormatterResolver&) const override {
        auto& object = *static_cast<std::any*>(value);
        if (reader.TakeNil())
            return object.reset();
        switch (reader.NextKind()) {
            case engine::Kind::Bool:
                return ReadAs<bool>(reader, object);
            case engine::Kind::Real:
                return ReadAs<double>(reader, object);
            case engine::Kind::Text:
                return ReadAs<std::string>(reader, object);
            // Whole numbers land here, so callers must cast the result to int64_t even for small
            // ones.
            default:
                return ReadAs<int64_t>(reader, object);
        }
    }

private:
    template <class T>
    static bool WriteAs(msgpack_packer& packer, const std::any& object) {
        const T* held = std::any_cast<T>(&object);
        if (held)
            WriteValue(packer, engine::TypeOf<T>(), held);
        return held != nullptr;
    }
    template <class T>
    static void ReadAs(MessagePackReader& reader, std::any& object) {
        // The old value is gone before reading starts; if the read throws, the std::any is left
        // with a fresh T.
        reader.Read(engine::TypeOf<T>(), &object.emplace<T>());
    }
};

// A place in a buffer that the packer writes on from.
struct Pen {
    gk::Bytes& bytes;
    size_t at;

    // Called by msgpack for each piece of output, with `own` being the Pen; 0 means success. With
    // 10 bytes and `at` 8, five more bytes grow the buffer to 13. A longer buffer keeps its size
    // and whatever lies past the pen.
    static int Write(void* own, const char* more, size_t size) {
        auto& pen = *static_cast<Pen*>(own);
        if (pen.bytes.size() < pen.at + size)
            pen.bytes.resize(pen.at + size);
        std::copy_n(more, size, pen.bytes.data() + pen.at);
        pen.at += size;
        return 0;
    }
};

}  // namespace

int AnyFormatter::WriteAt(gk::Bytes& bytes, size_t offset, const void* value,
                          const IFormatterResolver& resolver) const {
    Pen pen{bytes, offset};
    msgpack_packer packer;
    msgpack_packer_init(&packer, &pen, Pen::Write);
    // Null ends here as nil, so the virtual Write is not handed a null value from this path.
    if (value)
        Write(packer, value, resolver);
    else
        msgpack_pack_nil(&packer);
    return static_cast<int>(pen.at - offset);
}

const AnyFormatter& IFormatterResolver::FindWithVerify(const FormatterKey& key) const {
    const AnyFormatter* form = Find(key);
    if (!form)
        throw engine::DataError(std::string(key.name) +
                                " is not registered in this resolver. resolver:" + std::string(name));
    return *form;
}

const BuiltinResolver BuiltinResolver::Instance;
const AttributeFormatterResolver AttributeFormatterResolver::Instance;
const PrimitiveObjectResolver PrimitiveObjectResolver::Instance;

const AnyFormatter* BuiltinResolver::Find(const FormatterKey& key) const {
    static const auto forms = FormattersOf<bool, int32_t, int64_t, float, double, std::string,
                                           std::optional<std::string>, std::optional<int64_t>, DateTime>();
    const auto found = forms.find(key.type);
    return found == forms.end() ? nullptr : &found->second;
}

const AnyFormatter* PrimitiveObjectResolver::Find(const FormatterKey& key) const {
    static const ObjectFormatter form;
    return key.shape == FormatterKey::Shape::Object ? &form : nullptr;
}

// Replaces the list rather than adding to it. The resolvers are not owned and must outlive this
// one. Their order decides who answers when several know a type.
bool CompositeResolver::Register(std::vector<const IFormatterResolver*> inOrder) {
    const std::lock_guard lock(guard);
    if (wasAsked)
        return false;
    resolvers = std::move(inOrder);
    return true;
}

const AnyFormatter* CompositeResolver::Find(const FormatterKey& key) const {
    // The lock is held while the listed resolvers are asked, and it is not recursive, so a
    // composite must not contain itself.
    const std::lock_guard lock(guard);
    // Set even when nobody knows the type, since that answer too must not change later.
    wasAsked = true;
    for (const IFormatterResolver* resolver : resolvers)
        if (const AnyFormatter* form = resolver->Find(key))
            return form;
    return nullptr;
}

}  // namespace N7::Data
