/*
 * Reads and writes the whole container of master tables as nested MessagePack maps: table names to
 * tables, ids to records, member names to values. Each level asks the resolver it was handed for
 * the next level's formatter instead of calling it directly, so a composite can put another
 * formatter in between. That resolver must therefore also know texts, optional ids and moments,
 * which GeneratedResolver leaves to others. The formatters live in one Lookup, built at the first
 * question and shared from then on.
 */
#include "data/master/GeneratedResolver.h"

#include <msgpack.h>

#include <map>
#include <set>

#include "data/master/DateTimeText.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/StoryConstants.h"

namespace N7::Data {
namespace {

using engine::Kind;
using engine::Member;
using Shape = FormatterKey::Shape;
using Resolver = IFormatterResolver;

// The members that go through the resolver; all others are plain numbers and truths. Null for those.
const FormatterKey* ResolvedAs(const engine::Type& type) {
    // The four enumerations at the end are also listed in Lookup, which supplies their formatters.
    // One added here alone would need another resolver to know it, or FindWithVerify throws.
    static const FormatterKey keys[] = {FormatterKey::Of<std::optional<std::string>>(),
                                        FormatterKey::Of<std::string>(),
                                        FormatterKey::Of<std::optional<int64_t>>(),
                                        FormatterKey::Of<DateTime>(),
                                        FormatterKey::Of<AccessoryRarity>(),
                                        FormatterKey::Of<Element>(),
                                        FormatterKey::Of<BuffKind>(),
                                        FormatterKey::Of<StoryConstants::StoryType>()};
    const auto found = std::ranges::find(keys, static_cast<const void*>(&type), &FormatterKey::type);
    return found == std::end(keys) ? nullptr : found;
}

// Keys that the record lacks are skipped, members without a key keep their value.
class RecordFormatter : public AnyFormatter {
public:
    // Two members under one name would make an ambiguous map, so the constructor refuses them. As
    // this runs while Lookup is being built, the error comes out of GeneratedResolver::Find.
    explicit RecordFormatter(const engine::Class& record) : record(record), keys(MessagePackKeys(record)) {
        std::set<std::string_view> names;
        for (const Member* key : keys)
            if (!names.insert(key->name).second)
                throw engine::DataError("Key was already exists. Key:" + std::string(key->name));
    }

    void Write(msgpack_packer& packer, const void* value, const Resolver& resolver) const override {
        const auto write = [&](const engine::Type& type, const void* held) {
            if (const FormatterKey* key = ResolvedAs(type))
                resolver.FindWithVerify(*key).Write(packer, held, resolver);
            else
                WriteValue(packer, type, held);
        };
        // The header promises one entry per key, so each pass of the loop must write one name and
        // one value. A `compute` member must therefore call `write` exactly once.
        msgpack_pack_map(&packer, keys.size());
        for (const Member* member : keys) {
            msgpack_pack_str_with_body(&packer, member->name.data(), member->name.size());
            if (member->compute)
                member->compute(member->In(value), write);
            else
                write(member->type(), member->In(value));
        }
    }
    void Read(MessagePackReader& reader, void* value, const Resolver& resolver) const override {
        const auto read = [&](const engine::Type& type, void* place) {
            if (const FormatterKey* key = ResolvedAs(type))
                resolver.FindWithVerify(*key).Read(reader, place, resolver);
            else
                reader.Read(type, place);
        };
        // Must come before the loop: it judges by the values the record starts with, and a member
        // filled by reading would look the same as one with a default.
        const std::vector<const Member*> neverNil = NeverNil(value);
        for (size_t left = reader.TakeMapHeader(); left > 0; --left) {
            // The order of these branches matters. An unknown key's value must be skipped, or the
            // reader would take it for the next key. Numbers that are never nil are read as the
            // bare number into the optional's place. Computed members and aliases have no place of
            // their own to fill, so their values are read with a null place, which moves the
            // reader on and drops them.
            const Member* member = record.Find(reader.TakeKey());
            if (!member)
                reader.Skip();
            else if (std::ranges::count(neverNil, member))
                reader.Read(member->type().element(), member->type().make(member->In(value)));
            else if (member->compute)
                member->compute(member->In(value),
                                [&](const engine::Type& own, const void*) { read(own, nullptr); });
            else
                read(member->type(), member->Is(Member::Alias) ? nullptr : member->In(value));
        }
    }

private:
    // A number that a new record has already is never absent, though its base class may lack it.
    std::vector<const Member*> NeverNil(void* fresh) const {
        // Picks optional whole numbers that already hold a value in the new record.
        // `reward_box_1_id` of a working order starts empty, so it is not picked and is read as an
        // optional.
        std::vector<const Member*> numbers;
        for (const Member& member : record.members)
            if (!member.compute && !member.Is(Member::Alias) && member.type().kind == Kind::Optional &&
                member.type().element().kind == Kind::Int && member.type().get(member.In(fresh)))
                numbers.push_back(&member);
        return numbers;
    }

    // Kept by reference, and `keys` points to member descriptions, so the class description must
    // outlive the formatter.
    const engine::Class& record;
    const std::vector<const Member*> keys;
};

// Builds the key by hand because the row type is known just at run time. `own` stays null, so
// AttributeFormatterResolver passes such a key on.
const AnyFormatter& FormOf(Shape shape, const MasterRows& table, const Resolver& resolver) {
    return resolver.FindWithVerify({shape, &table.RecordClass(), table.RecordClass().name});
}

// A map from ids to records; an absent table is nil.
class TableFormatter : public AnyFormatter {
public:
    void Write(msgpack_packer& packer, const void* value, const Resolver& resolver) const override {
        const auto& table = *static_cast<const MasterRows*>(value);
        // An absent table is nil, whereas a present table without rows is a map of size 0; reading
        // keeps the two apart.
        if (table.IsAbsent()) {
            msgpack_pack_nil(&packer);
            return;
        }
        const AnyFormatter& row = FormOf(Shape::Record, table, resolver);
        // Relies on Keys() and At() going by the same order, since an id is paired with its record
        // by place.
        const std::vector<int64_t> ids = table.Keys();
        msgpack_pack_map(&packer, table.Size());
        for (size_t place = 0; place < table.Size(); ++place) {
            msgpack_pack_int64(&packer, ids[place]);
            row.Write(packer, table.At(place), resolver);
        }
    }
    void Read(MessagePackReader& reader, void* value, const Resolver& resolver) const override {
        auto& table = *static_cast<MasterRows*>(value);
        if (reader.TakeNil())
            return table.MakeAbsent();
        const AnyFormatter& row = FormOf(Shape::Record, table, resolver);
        // Filled in step, so that a key and its record share an index.
        std::vector<MasterRows::Record> records;
        std::vector<int64_t> keys;
        std::set<int64_t> seen;  // also those of entries without a record
        for (size_t left = reader.TakeMapHeader(); left > 0; --left) {
            const int64_t key = reader.TakeInt64();
            // Checked before the nil test, so {5: nil, 5: record} throws, while {5: nil, 6:
            // record} gives one row with key 6.
            if (!seen.insert(key).second)
                throw engine::DataError("An element with the same key already exists in the dictionary.");
            if (reader.TakeNil())
                continue;
            keys.push_back(key);
            records.push_back(table.NewRecord());
            row.Read(reader, records.back().get(), resolver);
        }
        // The table is filled after the last entry has been read, so a failure midway leaves its
        // former rows in place.
        table.Fill(std::move(records), keys);
    }
};

class ContainerFormatter : public AnyFormatter {
public:
    void Write(msgpack_packer& packer, const void* value, const Resolver& resolver) const override {
        // Tables() is reached through a const_cast because Read needs the same list with writable
        // rows; writing does not change them.
        const auto tables = static_cast<MasterDataContainer*>(const_cast<void*>(value))->Tables();
        msgpack_pack_map(&packer, tables.size());
        for (const auto& table : tables) {
            msgpack_pack_str_with_body(&packer, table.name.data(), table.name.size());
            FormOf(Shape::Table, *table.rows, resolver).Write(packer, table.rows, resolver);
        }
    }
    void Read(MessagePackReader& reader, void* value, const Resolver& resolver) const override {
        const auto tables = static_cast<MasterDataContainer*>(value)->Tables();
        // Tables that the data does not name keep what the container held before. Unknown names
        // are skipped together with their value, which keeps the reader at the next key.
        for (size_t left = reader.TakeMapHeader(); left > 0; --left) {
            const auto table = std::ranges::find(tables, reader.TakeKey(), &MasterDataContainer::Named::name);
            if (table == tables.end())
                reader.Skip();
            else
                FormOf(Shape::Table, *table->rows, resolver).Read(reader, table->rows, resolver);
        }
    }
};

// Made at the first question, and never changed.
struct Lookup {
    // Map nodes do not move, so the pointers that Find hands out stay valid while later entries
    // are added.
    Lookup() {
        for (const engine::Type* type :
             {&engine::TypeOf<AccessoryRarity>(), &engine::TypeOf<Element>(), &engine::TypeOf<BuffKind>(),
              &engine::TypeOf<StoryConstants::StoryType>()})
            enumerations.try_emplace(type, *type);
        // Named by hand, so they are known whether or not a table has them as its rows.
        AddRecord(engine::ClassOf<SkillPartSet>());
        AddRecord(engine::ClassOf<SkillSeSet>());
        // Serves just to list the tables. The record classes are described outside it, so their
        // addresses still hold once it is gone.
        MasterDataContainer empty;
        for (const auto& table : empty.Tables()) {
            AddRecord(table.rows->RecordClass());
            // TableFormatter has no state; it learns the row type from the table it is given.
            tables.try_emplace(&table.rows->RecordClass());
        }
    }
    void AddRecord(const engine::Class& record) { records.try_emplace(&record, record); }

    std::map<const void*, ValueFormatter> enumerations;
    std::map<const void*, RecordFormatter> records;
    std::map<const void*, TableFormatter> tables;
    ContainerFormatter container;
};

template <class Map>
const AnyFormatter* In(const Map& forms, const void* type) {
    const auto found = forms.find(type);
    return found == forms.end() ? nullptr : &found->second;
}

}  // namespace

const GeneratedResolver GeneratedResolver::Instance;

const AnyFormatter* GeneratedResolver::Find(const FormatterKey& key) const {
    // The language makes this initialization happen once even when several threads ask first.
    static const Lookup lookup;
    switch (key.shape) {
        case Shape::Value:
            // Finds enumerations; for a number or a text this gives null, and a composite goes on
            // to its next resolver.
            return In(lookup.enumerations, key.type);
        case Shape::Record:
            return In(lookup.records, key.type);
        case Shape::Table:
            return In(lookup.tables, key.type);
        case Shape::Container:
            return &lookup.container;
        default:
            return nullptr;
    }
}

}  // namespace N7::Data
