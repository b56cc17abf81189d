// The container as one message: MessagePack inside LZ4 inside AES.
#include <lz4.h>

#include <atomic>

#include "app/device/SystemUtil.h"
#include "app/storage/AES.h"
#include "data/master/GeneratedResolver.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/ReportTime.h"

namespace N7::Data {
namespace {

using engine::DataError;
using pemmit::Data::Crypt::AES;

// Marks the extension that holds an LZ4 block. Pack writes it and Deserialize looks for it, so a
// change makes existing messages unreadable.
constexpr int8_t PackedType = 99;
constexpr size_t WorthPacking = 64;
// One byte for the extension mark, four for its length, one for its type, one for the number mark
// and four for the plain size.
constexpr size_t PackedHeader = 11;
constexpr size_t MostExpansion = 255;  // what LZ4 can make of one byte

CompositeResolver composite;
// Starts with a resolver that does not know the container, which is why Serialize throws until
// InitializeMessagePack has run.
std::atomic<const IFormatterResolver*> defaultResolver = &BuiltinResolver::Instance;

// Highest byte first, as MessagePack demands: 1000 becomes 00 00 03 e8.
void PutNumber(uint8_t* at, size_t number) {
    for (int i = 0; i < 4; ++i)
        at[i] = static_cast<uint8_t>(number >> (24 - 8 * i));
}

gk::Bytes Pack(gk::ByteView plain) {
    const int size = static_cast<int>(plain.size());
    // The bound is LZ4's worst case, so even data that does not shrink fits. The surplus is cut
    // off at the end.
    gk::Bytes packed(PackedHeader + LZ4_compressBound(size));
    const int length = LZ4_compress_default(reinterpret_cast<const char*>(plain.data()),
                                            reinterpret_cast<char*>(packed.data() + PackedHeader), size,
                                            static_cast<int>(packed.size() - PackedHeader));
    packed[0] = 0xc9;  // an extension with a length of 32 bits
    // The extension's length also covers the five bytes of the plain size. A block of 300 bytes
    // gives 305 here and 311 bytes in all.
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
    // Checked before memory is taken, so a damaged length cannot ask for a huge buffer: a block of
    // 10 bytes may claim at most 2550.
    if (length >= 0 && length <= INT32_MAX && static_cast<size_t>(length) <= block.size() * MostExpansion) {
        gk::Bytes plain(length);
        // LZ4 returns the bytes written, or a negative number for a bad block. Anything but the
        // promised length counts as damage.
        if (LZ4_decompress_safe(reinterpret_cast<const char*>(block.data()),
                                reinterpret_cast<char*>(plain.data()), static_cast<int>(block.size()),
                                static_cast<int>(length)) == length)
            return plain;
    }
    throw DataError("LZ4 block is corrupted, or invalid length has been given.");
}

}  // namespace

void MasterDataContainer::InitializeMessagePack() {
    // Register accepts the resolvers only once. The default is switched after that succeeds, so
    // Serialize does not pick up a composite that is still empty.
    if (composite.Register({&GeneratedResolver::Instance, &BuiltinResolver::Instance,
                            &AttributeFormatterResolver::Instance, &PrimitiveObjectResolver::Instance}))
        defaultResolver = &composite;
    else
        Utils::IOUtil::NativeLog("Messagepack is already initialized. skip initialize.");
}

gk::Bytes MasterDataContainer::Serialize(MasterDataContainer& master) {
    gk::Bytes plain;
    const IFormatterResolver& resolver = *defaultResolver;
    resolver.GetFormatterWithVerify<MasterDataContainer>().Serialize(plain, 0, &master, resolver);
    // Short messages stay plain, since the header could outweigh the gain: 63 bytes are left
    // alone, 64 are packed.
    return AES::EncryptAes(plain.size() < WorthPacking ? plain : Pack(plain));
}

std::shared_ptr<MasterDataContainer> MasterDataContainer::Deserialize(gk::ByteView encryptedBinary) {
    InitializeMessagePack();
    const Utils::ExecutionTimer deciphering("decrypt");
    auto message = AES::DecryptAes(encryptedBinary);
    if (!message)
        throw DataError("the master data cannot be deciphered");
    ReportTime("GetParsedMaster decrypt time={0:0}ms.", deciphering);

    const Utils::ExecutionTimer reading("deserialize");
    // An empty view means that the message was not packed, and it is read as it stands.
    if (const gk::ByteView packed = MessagePackReader(*message).FindExtension(PackedType); !packed.empty())
        message = Unpack(packed);
    int readSize = 0;
    auto container =
        composite.GetFormatterWithVerify<MasterDataContainer>().Deserialize(*message, 0, composite, readSize);
    ReportTime("GetParsedMaster deserialize time={0:0}ms.", reading);
    return container;
}

}  // namespace N7::Data
