#include "data/master/GeneratedResolver.h"

#include <msgpack.h>

#include <map>
#include <set>

#include "data/master/MasterDataContainer.h"
#include "data/master/StoryConstants.h"

namespace N7::Data {
namespace {

class EnumFormatter : public AnyFormatter {
public:
    explicit EnumFormatter(const engine::Type& type) : type(type) {}

    void Write(msgpack_packer& packer, const void* value) const override {
        msgpack_pack_int64(&packer, engine::ReadInt(type, value));
    }
    void Read(MessagePackReader& reader, void* value) const override { reader.Read(type, value); }

private:
    const engine::Type& type;
};

class RecordFormatter : public AnyFormatter {
public:
    explicit RecordFormatter(const engine::Class& record) : record(record), keys(MessagePackKeys(record)) {}

    void Write(msgpack_packer& packer, const void* value) const override { WriteRecord(packer, keys, value); }
    void Read(MessagePackReader& reader, void* value) const override { reader.ReadRecord(record, value); }

private:
    const engine::Class& record;
    const std::vector<const engine::Member*> keys;
};

// A map from ids to records; an absent table is nil.
class TableFormatter : public AnyFormatter {
public:
    explicit TableFormatter(const RecordFormatter& row) : row(row) {}

    void Write(msgpack_packer& packer, const void* value) const override {
        const auto& table = *static_cast<const MasterRows*>(value);
        if (table.IsAbsent()) {
            msgpack_pack_nil(&packer);
            return;
        }
        const std::vector<int64_t> ids = table.Keys();
        msgpack_pack_map(&packer, table.Size());
        for (size_t place = 0; place < table.Size(); ++place) {
            msgpack_pack_int64(&packer, ids[place]);
            row.Write(packer, table.At(place));
        }
    }
    void Read(MessagePackReader& reader, void* value) const override {
        auto& table = *static_cast<MasterRows*>(value);
        if (reader.TakeNil())
            return table.MakeAbsent();
        std::vector<MasterRows::Record> records;
        std::vector<int64_t> keys;
        std::set<int64_t> seen;  // also those of entries without a record
        for (size_t left = reader.TakeMapHeader(); left > 0; --left) {
            const int64_t key = reader.TakeInt64();
            if (!seen.insert(key).second)
                throw engine::DataError("An element with the same key already exists in the dictionary.");
            if (reader.TakeNil())
                continue;
            keys.push_back(key);
            records.push_back(table.NewRecord());
            row.Read(reader, records.back().get());
        }
        table.Fill(std::move(records), keys);
    }

private:
    const RecordFormatter& row;
};

using TableFormatters = std::map<const engine::Class*, TableFormatter>;

class ContainerFormatter : public AnyFormatter {
public:
    explicit ContainerFormatter(const TableFormatters& forms) : forms(forms) {}

    void Write(msgpack_packer& packer, const void* value) const override {
        const auto tables = static_cast<MasterDataContainer*>(const_cast<void*>(value))->Tables();
        msgpack_pack_map(&packer, tables.size());
        for (const auto& table : tables) {
            msgpack_pack_str_with_body(&packer, table.name.data(), table.name.size());
            forms.at(&table.rows->RecordClass()).Write(packer, table.rows);
        }
    }
    void Read(MessagePackReader& reader, void* value) const override {
        const auto tables = static_cast<MasterDataContainer*>(value)->Tables();
        for (size_t left = reader.TakeMapHeader(); left > 0; --left) {
            const auto table = std::ranges::find(tables, reader.TakeKey(), &MasterDataContainer::Named::name);
            if (table == tables.end())
                reader.Skip();
            else
                forms.at(&table->rows->RecordClass()).Read(reader, table->rows);
        }
    }

private:
    const TableFormatters& forms;
};

// Made at the first question, and never changed.
struct Lookup {
    Lookup() {
        for (const engine::Type* type :
             {&engine::TypeOf<AccessoryRarity>(), &engine::TypeOf<Element>(), &engine::TypeOf<BuffKind>(),
              &engine::TypeOf<StoryConstants::StoryType>()})
            enumerations.try_emplace(type, *type);
        AddRecord(engine::ClassOf<SkillPartSet>());
        AddRecord(engine::ClassOf<SkillSeSet>());
        MasterDataContainer empty;
        for (const auto& table : empty.Tables())
            tables.try_emplace(&table.rows->RecordClass(), AddRecord(table.rows->RecordClass()));
    }
    const RecordFormatter& AddRecord(const engine::Class& record) {
        return records.try_emplace(&record, record).first->second;
    }
    static const Lookup& Get() {
        static const Lookup lookup;
        return lookup;
    }

    std::map<const engine::Type*, EnumFormatter> enumerations;
    std::map<const engine::Class*, RecordFormatter> records;
    TableFormatters tables;
    ContainerFormatter container{tables};
};

template <class Map>
const AnyFormatter* In(const Map& forms, typename Map::key_type type) {
    const auto found = forms.find(type);
    return found == forms.end() ? nullptr : &found->second;
}

// A place in a buffer that the packer writes on from.
struct Pen {
    gk::Bytes& bytes;
    size_t at;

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

int AnyFormatter::WriteAt(gk::Bytes& bytes, size_t offset, const void* value) const {
    Pen pen{bytes, offset};
    msgpack_packer packer;
    msgpack_packer_init(&packer, &pen, Pen::Write);
    if (value)
        Write(packer, value);
    else
        msgpack_pack_nil(&packer);
    return static_cast<int>(pen.at - offset);
}

const AnyFormatter* GeneratedResolver::OfContainer() {
    return &Lookup::Get().container;
}

const AnyFormatter* GeneratedResolver::OfTable(const engine::Class& record) {
    return In(Lookup::Get().tables, &record);
}

const AnyFormatter* GeneratedResolver::OfRecord(const engine::Class& record) {
    return In(Lookup::Get().records, &record);
}

const AnyFormatter* GeneratedResolver::OfEnumeration(const engine::Type& type) {
    return In(Lookup::Get().enumerations, &type);
}

}  // namespace N7::Data
