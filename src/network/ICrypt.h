#pragma once

#include <memory>
#include <string_view>

#include "gk/Bytes.h"

namespace pemmit::Data::Crypt {

enum class CRYPT_TYPE { NONE = 0, AES = 1, GK = 2 };

// Enciphers bodies and files. An empty IV stands for none. What cannot be read throws.
class ICrypt {
public:
    virtual ~ICrypt() = default;

    // With the present key, whatever happens to this one later.
    virtual std::shared_ptr<ICrypt> Clone() const = 0;

    // After a failure the old key stays in force.
    virtual void SetKey(std::string_view key, gk::ByteView iv = {}) = 0;
    virtual void SetKey(gk::ByteView key, gk::ByteView iv = {}) = 0;

    // The container form, for bodies and small files.
    virtual gk::Bytes Encode(gk::ByteView target) = 0;
    virtual gk::Bytes Decode(gk::ByteView target) = 0;

    // The stream form, for large files.
    virtual gk::Bytes ToLHB(gk::ByteView target) = 0;
    virtual gk::Bytes FromLFB(gk::ByteView target) = 0;
};

struct CryptFactory {
    static std::shared_ptr<ICrypt> Create(std::string_view key, gk::ByteView iv = {});
};

}  // namespace pemmit::Data::Crypt
