/*
 * Guards the names under which players are stored, by comparing a stored example with the records
 * of today in both directions. Each record exists twice: one copy is read from the stored file and
 * written again, which shows what would be lost, and the other is filled completely, which shows
 * what the file doesn't cover yet. Both become JSON, and Missing walks the two trees side by side
 * and collects the places that differ.
 */
#include <gmock/gmock.h>

#include "data/player/UserSetting.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Xml.h"
#include "server/Player.h"

using engine::Json;
using engine::Kind;
using engine::Type;

// What players have is stored by the names of members, and names that no record has any more are skipped:
// a new name for an old member would take it from everybody. `stored_player.json` holds a player who has
// something of everything, as the store and his settings keep him.

namespace {

constexpr const char* file = "tests/server/stored_player.json";

// Fills all members, each with something else.
class Filling {
public:
    // Walks the type recursively and gives optionals, lists and maps one element each, so that the
    // names inside them get written, too. Members with flags are left out. The remainder by 100
    // keeps whole numbers small enough for a type of eight bits.
    void Fill(const Type& type, void* value) {
        ++number;
        if (type.kind == Kind::Bool)
            *static_cast<bool*>(value) = true;
        else if (type.kind == Kind::Int)
            engine::WriteInt(type, value, number % 100);
        else if (type.kind == Kind::Real)
            engine::WriteReal(type, value, number);
        else if (type.kind == Kind::Enum)
            engine::WriteInt(type, value, type.names ? type.names->entries.back().second : 1);
        else if (type.kind == Kind::Text)
            *static_cast<std::string*>(value) = "text " + std::to_string(number);
        else if (type.kind == Kind::Optional)
            Fill(type.element(), type.make(value));
        else if (type.kind == Kind::List)
            Fill(type.element(), type.append ? type.append(value) : type.at(value, 0));
        else if (type.kind == Kind::Map)
            Fill(type.element(), type.insert(value, "1"));
        else if (type.kind == Kind::Record)
            for (const engine::Member& member : type.record().members)
                if (!member.flags)
                    Fill(member.type(), member.In(value));
    }

private:
    int number = 0;
};

// The places in `all` that `other` lacks, or where it has another value.
std::vector<std::string> Missing(const Json& all, const Json& other, const std::string& place,
                                 bool compares) {
    std::vector<std::string> missing;
    const auto look = [&](const Json& one, const Json& two, const std::string& name) {
        const auto more = Missing(one, two, place + "/" + name, compares);
        missing.insert(missing.end(), more.begin(), more.end());
    };
    if (all.IsMap()) {
        for (const auto& [name, value] : all.Entries())
            if (other.Has(name))
                look(value, other[name], name);
            else
                missing.push_back(place + "/" + name);
    } else if (all.IsList() && all.size() > 0) {
        // Only the first elements are compared, as one is enough to show the names of a record.
        look(all[size_t{0}], other[size_t{0}], "0");
    } else if (compares && !(all == other)) {
        // Without `compares` only absent names count. An empty list ends up here as well and is
        // compared as a whole.
        missing.push_back(place);
    }
    return missing;
}

// A record whose type is known only at run time. The pointers to void still destroy their objects
// correctly, since a shared pointer remembers how it was made.
struct Stored {
    std::string name;
    const Type& type;
    std::shared_ptr<void> read, filled;
};

template <class T>
Stored Of(const std::string& name) {
    return {name, engine::TypeOf<T>(), std::make_shared<T>(), std::make_shared<T>()};
}

std::vector<Stored> EverythingStored() {
    std::vector<Stored> all{Of<server::Player>("player"), Of<UserSetting>("settings")};
    for (const auto& [key, record] : server::Parts::All())
        if (key != "diary" && key != "tally")  // of other tests
            all.push_back({key, record.type(), record.make(), record.make()});
    return all;
}

}  // namespace

TEST(StoredNames, StayForEver) {
    const auto stored = engine::FromJson<Json>(engine::Files::Read(file));
    EXPECT_GT(stored.size(), 20);
    Json today;
    for (const auto& [name, type, read, filled] : EverythingStored()) {
        // A new Filling for each record starts its numbers again, so a new member in one record
        // doesn't change the values of the others.
        Filling().Fill(type, filled.get());
        today[name] = engine::FromJson<Json>(engine::ToJson(type, filled.get()));
        if (stored.Has(name))
            engine::FromJson(engine::ToJson(stored[name]), type, read.get());
        const auto again = engine::FromJson<Json>(engine::ToJson(type, read.get()));
        // A renamed member is skipped when the file is read, so its old place is absent from what
        // is written again.
        EXPECT_THAT(Missing(stored[name], again, name, true), testing::IsEmpty()) << "players would lose it";
        // Here values don't matter: those of Filling are made up, and only their places have to be
        // in the file.
        EXPECT_THAT(Missing(today[name], stored[name], name, false), testing::IsEmpty())
            << "is new: " << file << " needs it, too, as in " << engine::ToJson(today[name]);
    }
    // Finds whole records that have gone, which the loop above never visits because it goes by the
    // records of today.
    for (const auto& [name, value] : stored.Entries())
        EXPECT_TRUE(today.Has(name)) << "players would lose their " << name;
}
