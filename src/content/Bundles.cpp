#include <zip.h>

#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/AssetBundleInfo.h"
#include "assets/Bundle.h"
#include "content/Build.h"
#include "content/MasterText.h"
#include "content/Steps.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterLoader.h"
#include "engine/base/Json.h"

namespace content {
namespace {

using pemmit::ABControl::AssetBundleInfo;
using pemmit::ABControl::AssetBundleInfoList;
using pemmit::ABControl::PackedSprite;
using pemmit::ABControl::PackedSprites;

// As pictures are named: "ssr".
std::string RarityName(int64_t rarity) {
    std::string name = ToText(static_cast<N7::Data::CardRarity>(rarity));
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
    return name;
}

// The row of a table whose columns fill the braces of names and texts.
struct Filling {
    const engine::Class* type = nullptr;
    const void* row = nullptr;

    std::string Value(std::string_view column, std::string_view specifier) const {
        const engine::Member* member = type->Find(column);
        if (!member)
            throw std::runtime_error("the table has no column " + std::string(column));
        const int64_t number = engine::ReadInt(member->type(), member->In(row));
        return specifier == "name" ? RarityName(number) : ToText(number, specifier);
    }

    // "card_{image_id:0000}" with the number in its place. Braces around anything else stay.
    std::string Fill(std::string_view text) const {
        std::string filled;
        while (type) {
            const size_t open = text.find('{'), colon = text.find(':', open), close = text.find('}', open);
            if (colon >= close || close == text.npos)
                break;
            filled += text.substr(0, open);
            filled +=
                Value(text.substr(open + 1, colon - open - 1), text.substr(colon + 1, close - colon - 1));
            text.remove_prefix(close + 1);
        }
        return filled.append(text);
    }
};

struct Contents {
    std::vector<std::pair<std::string, std::string>> pictures;  // name, and what it is among the built ones
    std::vector<std::pair<std::string, std::string>> texts;

    std::vector<std::string> Sources() const {
        std::set<std::string> sources{"art/sprites.xml"};
        for (const auto& [name, from] : pictures)
            sources.insert("art/" + from + ".png");
        return {sources.begin(), sources.end()};
    }
    uint64_t Fingerprint() const {
        std::string all;
        for (const auto* list : {&pictures, &texts})
            for (const auto& [name, what] : *list)
                all += name + '\n' + what + '\n';
        return content::Fingerprint({all});
    }
};

PackedSprite Describe(const pugi::xml_document& index, const std::string& name, const std::string& from) {
    const auto entry = index.child("sprites").find_child_by_attribute("name", from.c_str());
    PackedSprite sprite{.name = name, .file = from + ".png"};
    std::istringstream(entry.attribute("size").value()) >> sprite.size.x >> sprite.size.y;
    float x = 0.5f, y = 0.5f;  // from above, as people write it
    std::istringstream(entry.attribute("pivot").as_string("0.5 0.5")) >> x >> y;
    sprite.pivot = {x, 1 - y};
    std::istringstream(entry.attribute("border").as_string("0 0 0 0")) >> sprite.left >> sprite.top >>
        sprite.right >> sprite.bottom;
    return sprite;
}

// Equal contents make equal bytes, so that nobody downloads again what has not changed.
std::string Pack(const std::map<std::string, std::string>& files, const std::filesystem::path& scratch) {
    constexpr time_t always = 1'000'000'000;
    zip_t* archive = zip_open(scratch.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive)
        throw std::runtime_error("cannot write " + scratch.string());
    for (const auto& [name, bytes] : files) {
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        const zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        zip_file_set_mtime(archive, index, always, 0);
        if (name.ends_with(".png"))
            zip_set_file_compression(archive, index, ZIP_CM_STORE, 0);
    }
    if (zip_close(archive) != 0)
        throw std::runtime_error("cannot write " + scratch.string());
    std::string packed = ReadFile(scratch);
    std::filesystem::remove(scratch);
    return packed;
}

void MakeBundle(const std::filesystem::path& built, const Contents& contents,
                const std::filesystem::path& path) {
    pugi::xml_document index;
    index.load_file((built / "art/sprites.xml").c_str());
    std::map<std::string, std::string> files(contents.texts.begin(), contents.texts.end());
    PackedSprites list;
    for (const auto& [name, from] : contents.pictures) {
        list.sprites.push_back(Describe(index, name, from));
        files.try_emplace(from + ".png", ReadFile(built / "art" / (from + ".png")));
    }
    files[std::string(PackedSprites::File)] = engine::ToJson(list);
    auto scratch = path;
    scratch += ".zip";
    const std::string packed = Pack(files, scratch);
    WriteFile(path, gk::AsText(N7::Data::EncipherDatabase(gk::AsBytes(packed))));
}

std::map<std::string, Contents> ReadBundles(const pugi::xml_node& list, MasterText& master) {
    std::map<std::string, Contents> bundles;
    const auto add = [&](const pugi::xml_node& entry, const Filling& filling) {
        const auto [place, isNew] = bundles.try_emplace(filling.Fill(entry.attribute("name").value()));
        if (!isNew)
            return;  // cards of one line share their pictures
        for (const auto& picture : entry.children("picture"))
            place->second.pictures.emplace_back(filling.Fill(picture.attribute("name").value()),
                                                filling.Fill(picture.attribute("from").value()));
        for (const auto& text : entry.children("text"))
            place->second.texts.emplace_back(filling.Fill(text.attribute("name").value()),
                                             filling.Fill(text.text().get()));
    };
    for (const auto& entry : list.children("bundle")) {
        const std::string table = entry.attribute("table").value();
        if (table.empty()) {
            add(entry, {});
            continue;
        }
        const N7::Data::MasterRows& rows = master.container->Table(table);
        for (size_t row = 0; row < rows.Size(); ++row)
            add(entry, {&rows.RecordClass(), rows.At(row)});
    }
    return bundles;
}

}  // namespace

void PlanBundles(Build& build) {
    MasterText master(build.source / "master");
    const uint64_t code = FingerprintOfCode(build, {"content/Bundles", "assets/Bundle.h", "gk/"});
    std::map<std::string, std::map<std::string, Contents>> sets;  // each folder lists one
    for (const auto& file : FilesBelow(build.source / "bundles", ".xml")) {
        pugi::xml_document document;
        if (const auto result = document.load_file((build.source / "bundles" / file).c_str()); !result)
            throw std::runtime_error("bundles/" + file.string() + ": " + result.description());
        sets[file.begin()->stem()].merge(ReadBundles(document.child("bundles"), master));
    }
    for (const auto& [set, bundles] : sets) {
        std::vector<std::string> names;
        for (const auto& [name, contents] : bundles) {
            names.push_back("bundles/" + name);
            build.AddFrom(contents.Sources(), names.back(), contents.Fingerprint() ^ code,
                          [built = build.output, contents = contents](const auto& path) {
                              MakeBundle(built, contents, path);
                          });
        }
        build.AddFrom(names, "bundles/" + set + ".json", code,
                      [built = build.output, names](const auto& path) {
                          AssetBundleInfoList list;
                          for (const std::string& name : names) {
                              const std::string bytes = ReadFile(built / name);
                              list.resources.push_back({.name = name.substr(name.find('/') + 1),
                                                        .hash = N7::Utils::PathUtil::ToMD5Hash(bytes),
                                                        .encrypt = true,
                                                        .encrypt_type = "GK",
                                                        .filesize = static_cast<int64_t>(bytes.size())});
                          }
                          WriteFile(path, engine::ToJson(list));
                      });
    }
}

}  // namespace content
