/*
 * Makes the two crypters from the deployment's keys and sends data through them. Initialize has to
 * come before SetKey and ResetKey, which need the API crypter to exist; the coding methods do
 * without and then return a copy of their input.
 */
#include "network/N7GK.h"

#include "app/Deployment.h"
#include "gk/Vantorik.h"

using pemmit::Data::Crypt::CryptFactory;

COMPONENT(N7GK)

void N7GK::Initialize() {
    gk::Vantorik::WakeUp();
    const Deployment& deployment = Deployment::Current();
    // A second call keeps the crypter, and with it a session key that is in force.
    if (!api_crypter)
        api_crypter = CryptFactory::Create(deployment.apiKey);
    if (!binary_crypter)
        binary_crypter = CryptFactory::Create(deployment.binaryKey, gk::AsBytes(deployment.binaryIV));
}

void N7GK::SetKey(std::string_view new_key, bool session_key) {
    if (sessionEnable && !session_key)
        return;
    api_crypter->SetKey(new_key);
    sessionEnable = session_key;
}

void N7GK::ResetKey() {
    // Cleared first, or SetKey would turn the built-in key away while a session key is in force.
    sessionEnable = false;
    SetKey(Deployment::Current().apiKey, false);
}

gk::Bytes N7GK::EncodeODF(gk::ByteView bytes) const {
    return api_crypter ? api_crypter->Encode(bytes) : gk::Bytes(bytes.begin(), bytes.end());
}

gk::Bytes N7GK::DecodeODF(gk::ByteView bytes) const {
    return api_crypter ? api_crypter->Decode(bytes) : gk::Bytes(bytes.begin(), bytes.end());
}

gk::Bytes N7GK::EncodeLHB(gk::ByteView bytes) const {
    return binary_crypter ? binary_crypter->ToLHB(bytes) : gk::Bytes(bytes.begin(), bytes.end());
}

gk::Bytes N7GK::DecodeLHB(gk::ByteView bytes) const {
    return binary_crypter ? binary_crypter->FromLFB(bytes) : gk::Bytes(bytes.begin(), bytes.end());
}
