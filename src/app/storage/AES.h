#pragma once

#include <optional>
#include <string>

#include "gk/Bytes.h"

namespace pemmit::Data::Crypt {

// AES in CBC mode with PKCS7 padding, and nothing around the cipher text. Reading gives nothing when the data
// is damaged or was made with another key; a key or IV of the wrong length throws.
class AES {
public:
    // With the key and IV of the deployment.
    static gk::Bytes EncryptAes(gk::ByteView data);
    static std::optional<gk::Bytes> DecryptAes(gk::ByteView data);

    static gk::Bytes EncryptAes256Cbc(gk::ByteView data, std::string_view key, std::string_view iv);
    static std::optional<gk::Bytes> DecryptAes256Cbc(gk::ByteView data, std::string_view key,
                                                     std::string_view iv);

    // Makes a fresh IV for each text and gives it as Base64.
    static gk::Bytes EncryptAes128Cbc(gk::ByteView data, std::string_view key, std::string& generatedIV);
    static std::optional<gk::Bytes> DecryptAes128Cbc(gk::ByteView data, std::string_view key,
                                                     std::string_view iv);
};

}  // namespace pemmit::Data::Crypt
