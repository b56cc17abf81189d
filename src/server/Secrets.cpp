/*
 * Makes random texts from a given alphabet, and digests by which a secret can be recognised.
 */
#include "server/Secrets.h"

#include <openssl/rand.h>
#include <openssl/sha.h>

#include <stdexcept>

namespace server {

std::string Secrets::Make(size_t length, std::string_view letters) {
    std::string text;
    while (text.size() < length) {
        unsigned char byte = 0;
        if (RAND_bytes(&byte, 1) != 1)
            throw std::runtime_error("there are no random numbers");
        // Needs 1 to 256 letters. With the ten digits 256 % 10 is 6, so bytes from 250 on are
        // drawn again; with 16 or 32 letters every byte counts.
        if (byte < 256 - 256 % letters.size())  // else the first letters would come more often
            text += letters[byte % letters.size()];
    }
    return text;
}

std::string Secrets::Digest(std::string_view secret) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest);
    std::string text;
    for (const unsigned char byte : digest) {
        text += hexadecimal[byte >> 4];
        text += hexadecimal[byte & 15];
    }
    return text;
}

}  // namespace server
