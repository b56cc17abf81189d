#pragma once

#include <string>
#include <string_view>

namespace server {

// Texts that nobody can guess.
struct Secrets {
    static constexpr std::string_view hexadecimal = "0123456789abcdef";
    static constexpr std::string_view digits = "0123456789";
    static constexpr std::string_view readable = "23456789abcdefghijkmnpqrstuvwxyz";  // no 0, 1, l, o

    static std::string Make(size_t length, std::string_view letters = hexadecimal);
    // What is kept of a secret to know it again.
    static std::string Digest(std::string_view secret);
};

}  // namespace server
