#pragma once

#include <optional>

#include "data/master/MasterTable.h"
#include "data/master/MessagePack.h"
#include "gk/Bytes.h"

namespace N7::Data {

struct MasterDataContainer;

// The MessagePack form of one type, seen without its template.
class AnyFormatter {
public:
    virtual ~AnyFormatter() = default;
    virtual void Write(msgpack_packer& packer, const void* value) const = 0;
    virtual void Read(MessagePackReader& reader, void* value) const = 0;

    int WriteAt(gk::Bytes& bytes, size_t offset, const void* value) const;
};

// Writes and reads single values of the master data. Any thread may use it.
template <class T>
class Formatter {
public:
    explicit Formatter(const AnyFormatter& form) : form(form) {}

    // Null is nil. The buffer grows as needed; gives the number of bytes written.
    int Serialize(gk::Bytes& bytes, size_t offset, const T* value) const {
        return form.WriteAt(bytes, offset, value);
    }
    // Null for nil, which no enumeration is. Throws DataError for what does not fit.
    std::shared_ptr<T> Deserialize(gk::ByteView bytes, size_t offset, int& readSize) const {
        MessagePackReader reader(bytes.subspan(std::min(offset, bytes.size())));
        std::shared_ptr<T> value;
        if (std::is_enum_v<T> || !reader.TakeNil()) {
            value = std::make_shared<T>();
            form.Read(reader, value.get());
        }
        readSize = static_cast<int>(bytes.size() - offset - reader.Rest().size());
        return value;
    }

private:
    const AnyFormatter& form;
};

// Knows the container, its tables, their records, the two sets of a skill and the enumerations in records.
class GeneratedResolver {
public:
    // Null for any other type. Each answer is found once.
    template <class T>
    static const Formatter<T>* GetFormatter() {
        static const auto answer = [] {
            const AnyFormatter* form = Find<T>();
            return form ? std::optional<Formatter<T>>(*form) : std::nullopt;
        }();
        return answer ? &*answer : nullptr;
    }
    // Throws DataError instead.
    template <class T>
    static const Formatter<T>& GetFormatterWithVerify() {
        if (!GetFormatter<T>())
            throw engine::DataError(std::string(engine::FullNameOf<T>()) +
                                    " is not registered in this resolver. resolver:GeneratedResolver");
        return *GetFormatter<T>();
    }

private:
    template <class T>
    static const AnyFormatter* Find() {
        if constexpr (std::is_same_v<T, MasterDataContainer>)
            return OfContainer();
        else if constexpr (std::is_base_of_v<MasterRows, T>)
            return OfTable(T().RecordClass());
        else if constexpr (std::is_enum_v<T>)
            return OfEnumeration(engine::TypeOf<T>());
        else if constexpr (engine::detail::HasMembers<T>)
            return OfRecord(engine::ClassOf<T>());
        else
            return nullptr;
    }
    static const AnyFormatter* OfContainer();
    static const AnyFormatter* OfTable(const engine::Class& record);
    static const AnyFormatter* OfRecord(const engine::Class& record);
    static const AnyFormatter* OfEnumeration(const engine::Type& type);
};

}  // namespace N7::Data
