/*
 * Plans a copy of each file named in shipped.txt under its download path, and a list of those
 * paths with the MD5 hashes of their contents.
 */
#include <sstream>

#include "app/storage/PathUtil.h"
#include "content/Build.h"
#include "content/Steps.h"

namespace content {
namespace {

// Where a download would put it.
std::string PlaceOf(const std::string& built) {
    // Drops the first folder: banks/a.b becomes snd/a.b. Without a slash, npos + 1 wraps to 0 and
    // the whole name stays.
    const std::string name = built.substr(built.find('/') + 1);
    return (built.starts_with("banks/") ? "snd/" : "assets/") + name;
}

std::string ListOf(const std::filesystem::path& output, const std::vector<std::string>& files) {
    std::string list;
    for (const std::string& file : files)
        list += (list.empty() ? "" : "\n") + PlaceOf(file) + '\t' +
                N7::Utils::PathUtil::ToMD5Hash(ReadFile(output / file));
    return list;
}

}  // namespace

void PlanShipped(Build& build) {
    const uint64_t code = FingerprintOfCode(build, {"content/Shipped"});
    const std::string text = ReadFile(build.source / "shipped.txt");
    std::vector<std::string> files;
    std::istringstream lines(text);
    for (std::string file; std::getline(lines, file);) {
        if (file.empty() || file.starts_with('#'))
            continue;
        files.push_back(file);
        build.AddFrom({file}, PlaceOf(file), code,
                      [from = build.output / file](const auto& path) { WriteFile(path, ReadFile(from)); });
    }
    // Depends on all the copied files, as their hashes are taken only when the list is written.
    // The text is in the fingerprint, so a changed entry or order makes a new list.
    build.AddFrom(
        files, "file_list.txt", Fingerprint({text}) ^ code,
        [output = build.output, files](const auto& path) { WriteFile(path, ListOf(output, files)); });
}

}  // namespace content
