#pragma once

#include "app/Singleton.h"
#include "network/ICrypt.h"

// The two crypters of the running game: one for what travels to the game server and back, keyed anew with
// every session, and one for files.
class N7GK : public pemmit::Utils::SingletonComponent<N7GK> {
public:
    using Crypter = std::shared_ptr<pemmit::Data::Crypt::ICrypt>;

    // Throws when the cipher library is not the one the game was built against. The first call makes the
    // crypters.
    void Initialize();

    Crypter GetApiCrypter() const { return api_crypter; }
    Crypter GetBinaryCrypter() const { return binary_crypter; }

    // While a session key is in force, only another session key replaces it. A key that cannot be used throws
    // and leaves the old one in force.
    void SetKey(std::string_view new_key, bool session_key);
    // Back to the built-in key, with which sessions are opened.
    void ResetKey();
    bool HasSessionKey() const { return sessionEnable; }

    // Without a crypter the data passes as it is.
    gk::Bytes EncodeODF(gk::ByteView bytes) const;
    gk::Bytes DecodeODF(gk::ByteView bytes) const;
    gk::Bytes EncodeLHB(gk::ByteView bytes) const;
    gk::Bytes DecodeLHB(gk::ByteView bytes) const;

private:
    bool sessionEnable = false;
    Crypter api_crypter;
    Crypter binary_crypter;
};
