// The container as one message: MessagePack inside LZ4 inside AES.
#include <lz4.h>
#include <msgpack.h>

#include <set>

#include "app/storage/AES.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MessagePack.h"

namespace N7::Data {
namespace {

using engine::DataError;
using pemmit::Data::Crypt::AES;

constexpr int8_t PackedType = 99;
constexpr size_t WorthPacking = 64;
constexpr size_t PackedHeader = 11;
constexpr size_t MostExpansion = 255;  // what LZ4 can make of one byte

class Message {
public:
    Message() {
        msgpack_sbuffer_init(&buffer);
        msgpack_packer_init(&packer, &buffer, msgpack_sbuffer_write);
    }
    ~Message() { msgpack_sbuffer_destroy(&buffer); }
    Message(const Message&) = delete;
    Message& operator=(const Message&) = delete;

    gk::ByteView Bytes() const { return {reinterpret_cast<const uint8_t*>(buffer.data), buffer.size}; }

    msgpack_packer packer;

private:
    msgpack_sbuffer buffer;
};

void WriteTable(msgpack_packer& packer, const MasterRows& table) {
    if (table.IsAbsent()) {
        msgpack_pack_nil(&packer);
        return;
    }
    const auto keys = MessagePackKeys(table.RecordClass());
    const std::vector<int64_t> ids = table.Keys();
    msgpack_pack_map(&packer, table.Size());
    for (size_t row = 0; row < table.Size(); ++row) {
        msgpack_pack_int64(&packer, ids[row]);
        WriteRecord(packer, keys, table.At(row));
    }
}

void ReadTable(MessagePackReader& reader, MasterRows& table) {
    if (reader.TakeNil())
        return table.MakeAbsent();
    std::vector<MasterRows::Record> records;
    std::vector<int64_t> keys;
    std::set<int64_t> seen;  // also those of entries without a record
    for (size_t left = reader.TakeMapHeader(); left > 0; --left) {
        const int64_t key = reader.TakeInt64();
        if (!seen.insert(key).second)
            throw DataError("An element with the same key already exists in the dictionary.");
        if (reader.TakeNil())
            continue;
        keys.push_back(key);
        records.push_back(table.NewRecord());
        reader.ReadRecord(table.RecordClass(), records.back().get());
    }
    table.Fill(std::move(records), keys);
}

void PutNumber(uint8_t* at, size_t number) {
    for (int i = 0; i < 4; ++i)
        at[i] = static_cast<uint8_t>(number >> (24 - 8 * i));
}

gk::Bytes Pack(gk::ByteView plain) {
    const int size = static_cast<int>(plain.size());
    gk::Bytes packed(PackedHeader + LZ4_compressBound(size));
    const int length = LZ4_compress_default(reinterpret_cast<const char*>(plain.data()),
                                            reinterpret_cast<char*>(packed.data() + PackedHeader), size,
                                            static_cast<int>(packed.size() - PackedHeader));
    packed[0] = 0xc9;  // an extension with a length of 32 bits
    PutNumber(&packed[1], length + 5);
    packed[5] = PackedType;
    packed[6] = 0xd2;  // a number of 32 bits
    PutNumber(&packed[7], plain.size());
    packed.resize(PackedHeader + length);
    return packed;
}

gk::Bytes Unpack(gk::ByteView content) {
    MessagePackReader reader(content);
    const int64_t length = reader.TakeInt64();
    const gk::ByteView block = reader.Rest();
    if (length >= 0 && length <= INT32_MAX && static_cast<size_t>(length) <= block.size() * MostExpansion) {
        gk::Bytes plain(length);
        if (LZ4_decompress_safe(reinterpret_cast<const char*>(block.data()),
                                reinterpret_cast<char*>(plain.data()), static_cast<int>(block.size()),
                                static_cast<int>(length)) == length)
            return plain;
    }
    throw DataError("LZ4 block is corrupted, or invalid length has been given.");
}

}  // namespace

gk::Bytes MasterDataContainer::Serialize(MasterDataContainer& master) {
    Message message;
    const auto tables = master.Tables();
    msgpack_pack_map(&message.packer, tables.size());
    for (const Named& table : tables) {
        msgpack_pack_str_with_body(&message.packer, table.name.data(), table.name.size());
        WriteTable(message.packer, *table.rows);
    }
    const gk::ByteView plain = message.Bytes();
    return AES::EncryptAes(plain.size() < WorthPacking ? plain : gk::ByteView(Pack(plain)));
}

std::shared_ptr<MasterDataContainer> MasterDataContainer::Deserialize(gk::ByteView encryptedBinary) {
    const auto message = AES::DecryptAes(encryptedBinary);
    if (!message)
        throw DataError("the master data cannot be deciphered");
    const gk::ByteView packed = MessagePackReader(*message).FindExtension(PackedType);
    const gk::Bytes plain = packed.empty() ? *message : Unpack(packed);

    MessagePackReader reader(plain);
    if (reader.TakeNil())
        return nullptr;
    auto container = std::make_shared<MasterDataContainer>();
    const auto tables = container->Tables();
    for (size_t left = reader.TakeMapHeader(); left > 0; --left) {
        const auto table = std::ranges::find(tables, reader.TakeKey(), &Named::name);
        if (table == tables.end())
            reader.Skip();
        else
            ReadTable(reader, *table->rows);
    }
    return container;
}

}  // namespace N7::Data
