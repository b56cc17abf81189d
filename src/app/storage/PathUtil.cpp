/*
 * Builds paths below the engine's folders, tests names from outside and turns names into MD5 text.
 * The functions that build paths check nothing themselves, so IsSafeName has to come before them
 * for such names.
 */
#include "app/storage/PathUtil.h"

#include <openssl/evp.h>

#include <algorithm>

#include "app/text/Format.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "engine/base/Strings.h"

namespace N7::Utils {

std::string PathUtil::AssetPath() {
    return engine::Files::Cache().string();
}

std::string PathUtil::ToTemporaryDirectoryPath(std::string_view fileName) {
    return Format("{0}/verdane/{1}", AssetPath(), fileName);
}

std::string PathUtil::ToStreamingDirectoryPath(std::string_view fileName) {
    // A name that Content doesn't find comes back as it was, without an error.
    return engine::Content::Find(fileName).value_or(fileName).string();
}

std::string PathUtil::ToPersistentDataPathDirectoryPath(std::string_view fileName) {
    return Format("{0}/{1}", engine::Files::Persistent().string(), fileName);
}

bool PathUtil::IsSafeName(std::string_view name) {
    constexpr size_t longest = 200;
    if (name.empty() || name.size() > longest)
        return false;
    const auto isPlain = [](unsigned char c) {
        return engine::IsLetterOrDigit(c) || c == '_' || c == '-' || c == '.';
    };
    // The rule against empty parts excludes a leading slash and "a//b", and the one against a
    // leading dot excludes "..". "card/icon_000012" passes as "card" and "icon_000012".
    const auto isSafePart = [&](const std::string& part) {
        return !part.empty() && part.front() != '.' && std::ranges::all_of(part, isPlain);
    };
    return std::ranges::all_of(engine::SplitAt(name, '/'), isSafePart);
}

std::string PathUtil::ToMD5Hash(std::string_view name) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(name.data(), name.size(), digest, &size, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < size; ++i)
        text += ToText(digest[i], "X2");
    return text;
}

}  // namespace N7::Utils
