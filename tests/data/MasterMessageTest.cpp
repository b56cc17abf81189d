/*
 * Pins down the binary and JSON forms of the master tables. A record is written by a formatter
 * that a chain of resolvers finds for its type, and a whole container is then compressed with LZ4
 * and encrypted with AES; reading goes the other way and reports bad input as engine::DataError.
 * Packed and Unpacked work on one plain value, FillTables makes a container with repeatable
 * contents, and Parse feeds encrypted JSON to MasterJson. The last test compares a hash of the
 * entire output, so a change to the fill helpers shows there just as a change of the form does.
 */
#include <gtest/gtest.h>
#include <msgpack.h>

#include <random>

#include "Master.h"
#include "app/storage/AES.h"
#include "app/storage/PathUtil.h"
#include "data/master/GeneratedResolver.h"
#include "data/master/MasterJson.h"
#include "data/master/MessagePack.h"

using namespace N7::Data;
using pemmit::Data::Crypt::AES;

namespace {

const IFormatterResolver& Chain() {
    static CompositeResolver chain;
    // The same list is registered on each call and the result is ignored, since the resolver is
    // static and may already be in use.
    chain.Register({&GeneratedResolver::Instance, &BuiltinResolver::Instance,
                    &AttributeFormatterResolver::Instance, &PrimitiveObjectResolver::Instance});
    return chain;
}

template <class T>
std::string Packed(const T& record, const IFormatterResolver& resolver = Chain()) {
    gk::Bytes bytes;
    // The resolver is passed on as well, because the formatter of a record looks up those of its
    // members through it.
    resolver.GetFormatterWithVerify<T>().Serialize(bytes, 0, &record, resolver);
    return std::string(gk::AsText(bytes));
}

template <class T>
T Unpacked(const std::string& bytes) {
    int read = 0;
    // The result is dereferenced, so the bytes must not be a lone nil, for which a formatter can
    // return null.
    return *Chain().GetFormatterWithVerify<T>().Deserialize(gk::AsBytes(bytes), 0, Chain(), read);
}

// Writes every text as nil.
struct Silence : IFormatterResolver, AnyFormatter {
    Silence() : IFormatterResolver("Silence") {}
    const AnyFormatter* Find(const FormatterKey& key) const override {
        // Null tells a composite to go on to its next resolver.
        return key.type == &engine::TypeOf<std::optional<std::string>>() ? this : nullptr;
    }
    void Write(msgpack_packer& packer, const void*, const IFormatterResolver&) const override {
        msgpack_pack_nil(&packer);
    }
    // The value has to be consumed even though it is dropped, or the next member would be read
    // from the wrong place.
    void Read(MessagePackReader& reader, void*, const IFormatterResolver&) const override { reader.Skip(); }
};

struct Secret {
    static const AnyFormatter& MessagePackFormatter() {
        // The type brings its own formatter along, so no resolver needs to list it; through Chain
        // a Secret comes out as nil.
        static const Silence form;
        return form;
    }
};

template <class T>
std::string KeysOf() {
    std::string keys;
    // Each key is followed by a space, which lets a test match whole names at the end of the list.
    for (const auto* member : MessagePackKeys(engine::ClassOf<T>()))
        keys += std::string(member->name) + " ";
    return keys;
}

// A different value in every member that can be written.
void Fill(const engine::Type& type, void* value, int64_t seed) {
    // Has to come before the switch, which goes by kind alone and would not treat a DateTime as a
    // point in time.
    if (&type == &engine::TypeOf<DateTime>()) {
        *static_cast<DateTime*>(value) = DateTime::Of(2024, 2, 3, 4, 5, seed % 60, DateTimeKind::Utc);
        return;
    }
    switch (type.kind) {
        case engine::Kind::Bool:
            *static_cast<bool*>(value) = seed % 2;
            return;
        case engine::Kind::Real:
            return engine::WriteReal(type, value, seed * 0.25);
        // Lengths from 0 to 299 cover texts with a header of one, two and three bytes.
        case engine::Kind::Text:
            *static_cast<std::string*>(value) = std::string(seed % 300, 'x');
            return;
        case engine::Kind::Optional:
            // An optional that is still empty stays so for every third seed: 6 leaves it empty, 7
            // fills it. One that already holds a value is always overwritten.
            return seed % 3 || type.get(value) ? Fill(type.element(), type.make(value), seed)
                                               : type.clear(value);
        default:
            // Eight-byte integers get values beyond 32 bits, such as 8589934592 for seed 1, and
            // smaller ones get negative values, so both wide and signed encodings occur.
            return engine::WriteInt(type, value, type.size == 8 ? seed << 33 : -seed);
    }
}

void FillTables(MasterDataContainer& container, int64_t rows) {
    MasterDataContainer::InitializeMessagePack();
    int64_t seed = 0;
    for (const auto& table : container.Tables()) {
        // Left out so that the container has one absent table, which must stay absent after a
        // round trip.
        if (table.name == "noodles")
            continue;
        std::vector<MasterRows::Record> records;
        // The id is overwritten after the other members. With 20 rows the ids run down from 29 to
        // 10, so they are unique and a reader that sorted the rows would be noticed.
        for (int64_t id = 1; id <= rows; ++id) {
            records.push_back(table.rows->NewRecord());
            const auto& record = table.rows->RecordClass();
            // Computed members and aliases are passed over and do not advance the seed, which runs
            // on through all tables.
            for (const auto& member : record.members)
                if (!member.compute && !member.Is(engine::Member::Alias))
                    Fill(member.type(), member.In(records.back().get()), ++seed);
            *static_cast<int64_t*>(record.Find("id")->In(records.back().get())) = rows + 10 - id;
        }
        table.rows->Fill(std::move(records));
    }
}

void Parse(MasterJson& json, const std::string& text) {
    json.ParseMaster(AES::EncryptAes(gk::AsBytes(text)));
}

}  // namespace

TEST(MasterMessage, HasTheKeysOfARecordInTheirOrder) {
    const auto frame = With<MasterCartoonFrameData>([](auto& row) {
        row.cartoon_story_id = 5;
        row.frame_num = 2;
        row.id = 300;
    });
    // A map of three entries, each key with its length in the lead byte; 300 takes the marker cd
    // and two bytes. The literals are split because a letter such as c or f after a hex escape
    // would be read as part of it.
    EXPECT_EQ(Packed(frame),
              "\x83\xb0"
              "cartoon_story_id\x05\xa9"
              "frame_num\x02\xa2"
              "id\xcd\x01\x2c");
    // The header de 00 3b announces 59 keys. The length 12 is given because the zero byte would
    // otherwise end the string.
    EXPECT_EQ(Packed(MasterCardData()).substr(0, 12), std::string("\xde\x00\x3b\xa8image_id", 12));
    EXPECT_TRUE(KeysOf<MasterCardData>().ends_with(" scaling id description "));
    EXPECT_EQ(
        KeysOf<MasterEventEpisodeData>(),
        "special_chapter_id start_special_stage_id chapter_id name background_id number episode_navi_id "
        "navi_message element start_stage_id googleplay_achievement_id id ");
    EXPECT_EQ(KeysOf<MasterClubActivityData>(), "title name image_id id ");
    EXPECT_EQ(engine::ClassOf<MasterEventStageData>().members.size(), 45);
}

TEST(MasterMessage, WritesDerivedValuesAndDropsThemOnReading) {
    auto stage = With<MasterEventStageData>([](auto& row) {
        row.episode_id = 7;
        row.auto_clear = 2;
        row.kind = 1;
    });
    const std::string bytes = Packed(stage);
    EXPECT_NE(bytes.find("\xb2special_episode_id\x07"), bytes.npos);
    EXPECT_NE(bytes.find("\xaa"
                         "episode_id\x07"),
              bytes.npos);
    EXPECT_NE(bytes.find("\xa9"
                         "AutoClear\xc3"),
              bytes.npos);

    // AutoClear, QuestType and episode_id are derived for an event stage, so their values are read
    // and dropped; the stored episode is under special_episode_id. The unknown key z holds a
    // nested array that must be skipped as a whole.
    const auto read = Unpacked<MasterEventStageData>(
        "\x84\xa9"
        "AutoClear\xc3\xa9QuestType\x02\xaa"
        "episode_id\x05\xa1z\x91\x81\x01\xc0");
    EXPECT_FALSE(read.AutoClear());
    EXPECT_EQ(read.episode_id, 0);
    // A derived value is dropped, but its type is still checked: a number is no bool.
    EXPECT_THROW(Unpacked<MasterEventStageData>("\x81\xa9"
                                                "AutoClear\x01"),
                 engine::DataError);
}

TEST(MasterMessage, NamesAClubActivityByItsTitle) {
    // The title wins, although the name comes later in the bytes.
    EXPECT_EQ(Unpacked<MasterClubActivityData>("\x82\xa5title\xa1T\xa4name\xa1U").name, "T");
}

TEST(MasterMessage, ReadsTheNumbersItShould) {
    const auto level = [](std::string value) {
        // Appends the raw encoding of one value to a map with a single key.
        return Unpacked<MasterCardLevelData>("\x81\xa5level" + value).level;
    };
    EXPECT_EQ(level("\xcc\xc8"), 200);
    EXPECT_EQ(level("\xff"), -1);
    EXPECT_EQ(level("\xd0\xdf"), -33);
    EXPECT_EQ(level(std::string("\xd1\x80\x00", 3)), -32768);
    // This is 2147483648, one more than a 32-bit int can hold, and must not wrap to a negative
    // level.
    EXPECT_THROW(level(std::string("\xce\x80\x00\x00\x00", 5)), engine::DataError);
    EXPECT_THROW(level("\xc0"), engine::DataError);
    try {
        Unpacked<MasterBingoOpenItemData>("\x81\xa4name\x05");
        ADD_FAILURE();
    } catch (const engine::DataError& error) {
        EXPECT_STREQ(error.what(), "code is invalid. code:5 format:positive fixint");
    }
    // An unknown key with 100000 arrays inside one another and no end. Skipping it has to finish
    // with a DataError instead of exhausting the stack.
    EXPECT_THROW(Unpacked<MasterCartoonFrameData>("\x81\xa1z" + std::string(100000, '\x91')),
                 engine::DataError);
}

TEST(MasterMessage, CarriesAllTablesThereAndBack) {
    MasterDataContainer container;
    FillTables(container, 20);

    const gk::Bytes bytes = MasterDataContainer::Serialize(container);
    const auto copy = MasterDataContainer::Deserialize(bytes);
    EXPECT_TRUE(copy->noodles.IsAbsent());
    EXPECT_EQ(copy->cards.Size(), 20);
    EXPECT_EQ(copy->cards.All().front()->id, 29);
    // Equal bytes show that nothing was lost or reordered, and that the encryption gives the same
    // output for the same input.
    EXPECT_EQ(MasterDataContainer::Serialize(*copy), bytes);
    EXPECT_EQ(copy->specialAttackCharacters.Find(11)->end_at,
              container.specialAttackCharacters.Find(11)->end_at);

    const auto packed = *AES::DecryptAes(bytes);
    EXPECT_EQ(packed[0], 0xc9);
    // Changes one byte beneath the encryption and encrypts again, so decryption succeeds and the
    // error comes from the layer that was damaged.
    const auto fails = [&](size_t at, uint8_t value, const char* message) {
        auto damaged = packed;
        damaged[at] = value;
        try {
            MasterDataContainer::Deserialize(AES::EncryptAes(damaged));
            ADD_FAILURE() << message;
        } catch (const engine::DataError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    };
    // Bytes 7 to 10 hold the unpacked length, high byte first. A huge length and one that is off
    // by one must both be refused.
    fails(7, 0x7f, "LZ4 block is corrupted, or invalid length has been given.");
    fails(10, packed[10] + 1, "LZ4 block is corrupted, or invalid length has been given.");
    // Byte 5 is the extension type. With another type the data does not count as packed, and 201,
    // which is c9, is no container.
    fails(5, 98, "code is invalid. code:201 format:ext 32");
    EXPECT_THROW(MasterDataContainer::Deserialize(gk::Bytes(32, 1)), engine::DataError);
}

TEST(MasterMessage, HasFormattersForItsOwnTypesOnly) {
    EXPECT_TRUE(GeneratedResolver::Instance.GetFormatter<MasterTable<MasterCardData>>());
    EXPECT_TRUE(GeneratedResolver::Instance.GetFormatter<MasterCardData>());
    EXPECT_FALSE(GeneratedResolver::Instance.GetFormatter<BaseMasterData>());
    EXPECT_FALSE(GeneratedResolver::Instance.GetFormatter<CardRarity>());
    EXPECT_THROW(GeneratedResolver::Instance.GetFormatterWithVerify<CardRarity>(), engine::DataError);

    const auto sets = *GeneratedResolver::Instance.GetFormatter<SkillSeSet>();
    const auto elements = *GeneratedResolver::Instance.GetFormatter<Element>();
    const SkillSeSet set{"bell", 0.5f};
    const Element unnamed{7};
    // The leading byte stands for data already in the buffer. After it come the set, a nil for the
    // null pointer and the element, so the offsets used below are 1, 1 + size and 2 + size.
    gk::Bytes bytes{0xff};
    const int size = sets.Serialize(bytes, 1, &set, Chain());
    EXPECT_EQ(sets.Serialize(bytes, 1 + size, nullptr, Chain()), 1);
    EXPECT_EQ(elements.Serialize(bytes, 2 + size, &unnamed, Chain()), 1);
    EXPECT_EQ(gk::AsText(bytes), "\xff" + Packed(set) + "\xc0\x07");

    int read = 0;
    EXPECT_EQ(sets.Deserialize(bytes, 1, Chain(), read)->se_name, "bell");
    EXPECT_EQ(read, size);
    EXPECT_EQ(sets.Deserialize(bytes, 1 + size, Chain(), read), nullptr);
    EXPECT_EQ(read, 1);
    EXPECT_EQ(*elements.Deserialize(bytes, 2 + size, Chain(), read), unnamed);
    // Nil is a null object for a class, but an enum has no such value. The offset after this one
    // lies beyond the end of the buffer.
    EXPECT_THROW(elements.Deserialize(bytes, 1 + size, Chain(), read), engine::DataError);
    EXPECT_THROW(sets.Deserialize(bytes, 9 + size, Chain(), read), engine::DataError);
}

TEST(MasterMessage, AsksItsResolversInOrderForWhatIsInARecord) {
    const auto item = With<MasterBingoOpenItemData>([](auto& row) { row.name = "bell"; });
    try {
        // The record has a formatter here but its text member has none, so the lookup inside the
        // record fails.
        Packed(item, GeneratedResolver::Instance);
        ADD_FAILURE();
    } catch (const engine::DataError& error) {
        EXPECT_TRUE(std::string(error.what())
                        .ends_with(" is not registered in this resolver. resolver:GeneratedResolver"));
    }

    const Silence silence;
    CompositeResolver chain;
    EXPECT_TRUE(chain.Register({&GeneratedResolver::Instance}));
    // A second registration before first use replaces the first. Silence stands ahead of
    // BuiltinResolver and is therefore the one that answers for texts.
    EXPECT_TRUE(chain.Register({&GeneratedResolver::Instance, &silence, &BuiltinResolver::Instance}));
    EXPECT_EQ(Packed(item, chain), Packed(MasterBingoOpenItemData()));
    EXPECT_NE(Packed(item, chain), Packed(item));
    // After use the registration is refused, and the earlier resolvers still answer.
    EXPECT_FALSE(chain.Register({}));
    EXPECT_TRUE(chain.GetFormatter<Element>());

    EXPECT_EQ(Packed(Secret()), "\xc0");
    // The type inside the any has to survive: -33 is written in a short form but comes back as
    // int64_t.
    for (const std::any& value :
         {std::any(true), std::any(int64_t{-33}), std::any(0.5), std::any(std::string("a"))}) {
        const std::any read = Unpacked<std::any>(Packed(value));
        EXPECT_EQ(read.type(), value.type());
        EXPECT_EQ(Packed(read), Packed(value));
    }
}

TEST(MasterMessage, SurvivesDamageAnywhere) {
    MasterDataContainer container;
    FillTables(container, 1);
    const auto packed = *AES::DecryptAes(MasterDataContainer::Serialize(container));
    std::minstd_rand random(7);
    int read = 0;
    for (int round = 0; round < 500; ++round) {
        auto damaged = packed;
        // The fixed seed makes every run damage the same places. Only DataError is caught below,
        // so another exception fails the test.
        damaged[random() % damaged.size()] = static_cast<uint8_t>(random());
        try {
            MasterDataContainer::Deserialize(AES::EncryptAes(damaged));
            ++read;
        } catch (const engine::DataError&) {
        }
    }
    // Some damage only changes a value and still reads well, so the test asks merely that not
    // every round succeeds.
    EXPECT_LT(read, 500);
}

TEST(MasterJson, TakesNumbersAsTextsAndTextsAsNumbers) {
    MasterJson json;
    // Ids may be quoted and names may be numbers. For a bool only the word true counts, in
    // capitals too, but not 1 or a leading space. Null and the unknown key are passed over, and a
    // rate that is no number becomes 0.
    Parse(json,
          R"({"chapters": {"a": {"id": "7", "name": 12, "is_event": "TRUE", "layout_id": null, "more": [1]},)"
          R"("b": {"id": 2, "is_event": "1"}, "c": {"id": 3, "is_event": " true"}},)"
          R"("time_limited_buffs": {"x": {"id": 1, "rate": "#REF!"}}})");
    // Text that cannot be parsed leaves the tables from before in place, as the loads below show.
    EXPECT_THROW(Parse(json, "{"), engine::DataError);
    const auto chapters = json.LoadMasterFromJson<MasterChapterData>();
    EXPECT_EQ(chapters.All().front()->name, "12");
    EXPECT_TRUE(chapters.Find(7)->is_event);
    EXPECT_FALSE(chapters.Find(2)->is_event);
    EXPECT_FALSE(chapters.Find(3)->is_event);
    EXPECT_EQ(json.LoadMasterFromJson<MasterBuffItemData>().Find(1)->rate, 0);
    EXPECT_EQ(json.LoadMasterFromJson<MasterEventChapterData>().Size(), 0);
    EXPECT_EQ(json.LoadMasterFromJson<MasterClubActivityData>().Size(), 0);

    // This is valid JSON of the wrong shape, and here the earlier tables are gone afterwards.
    EXPECT_THROW(Parse(json, "[1]"), engine::DataError);
    EXPECT_EQ(json.LoadMasterFromJson<MasterChapterData>().Size(), 0);
}

TEST(MasterJson, RefusesWhatHasTheWrongShape) {
    for (const std::string table :
         {R"([{"id": 1}])", R"({"a": 5})", R"({"a": {"name": {}}})", R"({"a": {"name": true}})",
          R"({"a": {"name": 1.5}})", R"({"a": {"is_event": 1}})", R"({"a": {"id": "y"}})",
          R"({"a": {"id": 1}, "b": {"id": "1"}})"}) {
        MasterJson json;
        // Parsing accepts each of these; the error comes when the table is loaded. The last one
        // repeats an id, once as a number and once as text.
        Parse(json, R"({"chapters": )" + table + "}");
        EXPECT_THROW(json.LoadMasterFromJson<MasterChapterData>(), engine::DataError) << table;
    }
}

TEST(MasterMessage, GoesByTheKeysOfItsEntries) {
    const auto read = [](const std::string& plain) {
        // The bytes are encrypted but not compressed, which the reader accepts too.
        return MasterDataContainer::Deserialize(AES::EncryptAes(gk::AsBytes(plain)));
    };
    const std::string cards =
        "\xa5"
        "cards";
    EXPECT_FALSE(read("\xc0"));
    // The row is empty, so 7 can only come from the key of its entry. The lookup goes by that key,
    // not by an id inside the row.
    EXPECT_TRUE(read("\x81" + cards + "\x81\x07\x80")->cards.Find(7));
    // The extension has type 99, an unpacked length of 1 and a block with one literal byte, 80,
    // which is an empty map.
    EXPECT_TRUE(read("\xd6\x63\xcc\x01\x10\x80")->cards.IsAbsent()) << "packed, in a short extension";
    // Key 7 appears twice and is refused, even though the second row names another id.
    EXPECT_THROW(read("\x81" + cards + "\x82\x07\x80\x07\x81\xa2id\x08"), engine::DataError);
    // A table may appear twice; the later entry counts, and nil makes the table absent again.
    EXPECT_TRUE(read("\x82" + cards + "\x81\x07\x80" + cards + "\xc0")->cards.IsAbsent());
    // The stored key takes no nil, while the derived key below is dropped and may hold one.
    EXPECT_THROW(Unpacked<EventEpisodeReleaseMasterData>("\x81\xb2special_episode_id\xc0"),
                 engine::DataError);
    EXPECT_NO_THROW(
        Unpacked<EventEpisodeReleaseMasterData>("\x81\xaa"
                                                "episode_id\xc0"));
}

// The keys of all records, in their order, are a form that others rely on.
TEST(MasterMessage, KeepsItsForm) {
    MasterDataContainer container;
    FillTables(container, 1);
    const gk::Bytes bytes = MasterDataContainer::Serialize(container);
    EXPECT_EQ(N7::Utils::PathUtil::ToMD5Hash(gk::AsText(bytes)), "016542134F94592FDAE019CDB1CD21FA");
}
