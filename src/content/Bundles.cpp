/*
 * Turns the XML lists below the source's bundles folder into enciphered zip archives, with one
 * JSON index for the bundles of a set. Planning comes first: PlanBundles has ReadSets work out the
 * contents of the bundles, then registers a job for each, with a fingerprint that covers those
 * contents. The jobs run later, when the pictures and built files they name lie in the output, so
 * they carry copies of what planning found. A set's index is a job after its bundles, because it
 * hashes their finished bytes. Steps that add pictures or built files must come before this one,
 * since the entries that take files by beginning see only what has been added so far.
 */
#include <zip.h>

#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "app/storage/PathUtil.h"
#include "assets/AssetBundleInfo.h"
#include "assets/Bundle.h"
#include "content/Build.h"
#include "content/Filling.h"
#include "content/MasterText.h"
#include "content/Steps.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterLoader.h"
#include "engine/base/Json.h"
#include "engine/base/Strings.h"

namespace content {
namespace {

using pemmit::ABControl::AssetBundleInfo;
using pemmit::ABControl::AssetBundleInfoList;
using pemmit::ABControl::BundleIndex;
using pemmit::ABControl::PackedSprite;

// What goes into one bundle, gathered while planning. `files` holds bytes already; `pictures` and
// `built` hold only names, since those files may not be made yet. The maps are sorted, so the
// order of parts in the list affects neither fingerprint nor archive.
struct Contents {
    std::map<std::string, std::string> pictures;  // by name: what it is among the built ones
    std::map<std::string, std::string> files;     // by name: its bytes
    std::map<std::string, std::string> built;     // by name: a file that an earlier step makes
    // Other bundles, in the order of the list; a new order changes the fingerprint.
    std::vector<std::string> needs;

    // The output files that the job has to wait for. The set drops repeats: two pictures drawn
    // from the same PNG name it once, and the sprite index is named once for them all.
    std::vector<std::string> Sources() const {
        std::set<std::string> sources;
        // The index comes along with a picture because Describe takes scale, size and pivot from
        // it.
        for (const auto& [name, from] : pictures)
            sources.insert({"art/sprites.xml", "art/" + from + ".png"});
        for (const auto& [name, from] : built)
            sources.insert(from);
        return {sources.begin(), sources.end()};
    }
    // Covers the bytes of `files`, but only the names of pictures and built files. Changes inside
    // those reach the bundle through the sources given to AddFrom.
    uint64_t Fingerprint() const {
        std::string all;
        for (const auto* list : {&pictures, &files, &built})
            for (const auto& [name, what] : *list)
                all += name + '\n' + what + '\n';
        for (const std::string& need : needs)
            all += need + '\n';
        // The qualification is needed: inside the struct, the member of the same name hides the
        // free function.
        return content::Fingerprint({all});
    }
};
using Bundles = std::map<std::string, Contents>;

// What an effect's "_depends" says.
struct Depends {
    std::string prefab_name;
    std::vector<std::string> materials;
    RECORD(Depends, prefab_name, materials)
};

// `name` is what the bundle calls the picture, `from` what the index and the PNG are called. A
// picture without an entry is no error: pugixml answers with empty nodes, so the fallbacks below
// apply and the size stays as PackedSprite sets it.
PackedSprite Describe(const pugi::xml_document& index, const std::string& name, const std::string& from) {
    const auto list = index.child("sprites");
    const auto entry = list.find_child_by_attribute("name", from.c_str());
    PackedSprite sprite{.name = name, .file = from + ".png"};
    // The entry's own scale wins, then the one of the whole list, then 1.
    sprite.scale = entry.attribute("scale").as_float(list.attribute("scale").as_float(1));
    std::istringstream(entry.attribute("size").value()) >> sprite.size.x >> sprite.size.y;
    float x = 0.5f, y = 0.5f;  // from above, as people write it
    std::istringstream(entry.attribute("pivot").as_string("0.5 0.5")) >> x >> y;
    // The sprite counts from below: a pivot written as "0.5 0.25" becomes 0.5 and 0.75.
    sprite.pivot = {x, 1 - y};
    std::istringstream(entry.attribute("border").as_string("0 0 0 0")) >> sprite.left >> sprite.top >>
        sprite.right >> sprite.bottom;
    std::istringstream beyond(entry.attribute("beyond").as_string("0 0 0 0"));
    for (float& side : sprite.beyond)
        beyond >> side;
    return sprite;
}

// Equal contents make equal bytes, so that nobody downloads again what has not changed.
std::string Pack(const std::map<std::string, std::string>& files, const std::filesystem::path& scratch) {
    // One fixed time for the entries; the current time would give new bytes, and so a new hash, at
    // each making.
    constexpr time_t always = 1'000'000'000;
    // Truncating matters when an interrupted run has left a scratch file: its entries would
    // otherwise stay in the archive.
    zip_t* archive = zip_open(scratch.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive)
        throw std::runtime_error("cannot write " + scratch.string());
    for (const auto& [name, bytes] : files) {
        // The 0 leaves the buffer with the caller, and libzip doesn't copy it. The bytes are read
        // only in zip_close, so `files` must stay unchanged until then.
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        const zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        zip_file_set_mtime(archive, index, always, 0);
        // PNG data is compressed already; deflating it again would cost time and gain next to
        // nothing.
        if (name.ends_with(".png"))
            zip_set_file_compression(archive, index, ZIP_CM_STORE, 0);
    }
    // The archive is written here, so this is where a full disk shows, and the file can't be read
    // back any earlier.
    if (zip_close(archive) != 0)
        throw std::runtime_error("cannot write " + scratch.string());
    std::string packed = ReadFile(scratch);
    std::filesystem::remove(scratch);
    return packed;
}

// Runs inside a job. It starts from a copy of the planned files, adds what earlier jobs have put
// into the output folder `built`, then zips and enciphers the whole.
void MakeBundle(const std::filesystem::path& built, const Contents& contents,
                const std::filesystem::path& path) {
    pugi::xml_document index;
    index.load_file((built / "art/sprites.xml").c_str());
    auto files = contents.files;
    // A built file replaces a planned one of the same name.
    for (const auto& [name, from] : contents.built)
        files[name] = ReadFile(built / from);
    BundleIndex list{.needs = contents.needs};
    for (const auto& [name, from] : contents.pictures) {
        list.sprites.push_back(Describe(index, name, from));
        // Two sprites may share a PNG: it is then listed twice but packed once. A file already
        // there under that name is kept.
        files.try_emplace(from + ".png", ReadFile(built / "art" / (from + ".png")));
    }
    // Comes last, so that nothing else in the bundle can take the index's name.
    files[std::string(BundleIndex::File)] = engine::ToJson(list);
    // Lies beside the target and is named after it, since jobs running side by side must not share
    // a scratch file.
    auto scratch = path;
    scratch += ".zip";
    const std::string packed = Pack(files, scratch);
    WriteFile(path, gk::AsText(N7::Data::EncipherDatabase(gk::AsBytes(packed))));
}

// color="red" of the element goes wherever the text says {color}.
void FillAttributes(std::string& text, const pugi::xml_node& element) {
    // The attributes go in one after another, so a value that itself contains the placeholder of a
    // later attribute is filled too. `name` and `from` take part like the others, as they are
    // written.
    for (const auto& attribute : element.attributes())
        text =
            engine::Replaced(std::move(text), "{" + std::string(attribute.name()) + "}", attribute.value());
}

// Turns one <bundle> of a list into its contents.
class EntryReader {
public:
    // Keeps references only, so both arguments must outlive the reader. Use one reader for one
    // entry, because Read gives its contents away.
    EntryReader(const Build& build, const Filling& filling) : build(build), filling(filling) {}

    Contents Read(const pugi::xml_node& entry) {
        // The needs are collected before the other parts, because AddEffect looks through them;
        // one written below an effect still counts.
        for (const auto& need : entry.children("needs"))
            contents.needs.push_back(filling.Fill(need.attribute("bundle").value()));
        for (const auto& part : entry.children())
            if (part.type() == pugi::node_element)
                Add(part);
        return std::move(contents);
    }

private:
    // Texts and files are read at once, pictures and built files only noted. A part that repeats a
    // name within its map replaces the earlier one. The needs have been dealt with in Read and are
    // merely let through here.
    void Add(const pugi::xml_node& part) {
        const std::string_view kind = part.name();
        const std::string name = filling.Fill(part.attribute("name").value());
        const std::string from = filling.Fill(part.attribute("from").value());
        if (kind == "picture")
            contents.pictures[name] = from;
        else if (kind == "pictures")
            AddPictures(name, from);
        else if (kind == "text")
            contents.files[name] = filling.Fill(part.text().get());
        else if (kind == "file")
            contents.files[name] = ReadFile(build.source / from);
        else if (kind == "files")
            AddFiles(name, from);
        else if (kind == "built")
            AddBuilt(name, from);
        else if (kind == "template")
            AddFilled(name, BundleIndex::TemplateEnding, from);
        else if (kind == "clip")
            AddFilled(name, BundleIndex::ClipEnding, from);
        else if (kind == "animator")
            AddFilled(name, BundleIndex::AnimatorEnding, from);
        else if (kind == "effect")
            AddEffect(name, from, part);
        else if (kind != "needs")
            throw std::runtime_error("a bundle can't hold a <" + std::string(kind) + ">");
    }
    // Filled while planning, so the finished text counts towards the fingerprint.
    void AddFilled(const std::string& name, std::string_view ending, const std::string& from) {
        contents.files[name + std::string(ending)] = filling.Fill(build.ReadSource(from));
    }
    // Makes two files: the template, filled first by the filling and then by the element's
    // attributes, and a JSON beside it that names the materials.
    void AddEffect(const std::string& name, const std::string& from, const pugi::xml_node& part) {
        AddFilled(name, BundleIndex::TemplateEnding, from);
        FillAttributes(contents.files[name + std::string(BundleIndex::TemplateEnding)], part);
        Depends depends{.prefab_name = name};
        // A need "battle/fire" gives the material "fire"; needs that begin otherwise are left out.
        for (const std::string& need : contents.needs)
            if (need.starts_with("battle/"))
                depends.materials.push_back(need.substr(need.find('/') + 1));
        contents.files[name + "_depends"] = engine::ToJson(depends);
    }
    // `beginning` need not be a folder. With prefix "card" and beginning "cards/1", the file
    // "art/cards/1_a.png" becomes picture "card_a" from "cards/1_a"; "art/cards/10.png" matches as
    // well and becomes "card0".
    void AddPictures(const std::string& prefix, const std::string& beginning) {
        const std::string folder = "art/" + beginning;
        for (const std::string& file : build.Beginning(folder)) {
            if (!file.ends_with(".png"))
                continue;
            const std::string rest = file.substr(folder.size(), file.rfind('.') - folder.size());
            contents.pictures[prefix + rest] = beginning + rest;
        }
    }
    // Like AddPictures, but with names from the root of the output and with their endings kept.
    void AddBuilt(const std::string& prefix, const std::string& beginning) {
        for (const std::string& file : build.Beginning(beginning))
            contents.built[prefix + file.substr(beginning.size())] = file;
    }
    // Takes subfolders along. The prefix is put straight before the relative path, so a slash
    // between them has to be part of it. The order of the directory walk doesn't matter, as the
    // map sorts.
    void AddFiles(const std::string& prefix, const std::string& from) {
        const auto folder = build.source / from;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.is_regular_file())
                contents.files[prefix + entry.path().lexically_relative(folder).generic_string()] =
                    ReadFile(entry.path());
    }

    const Build& build;
    const Filling& filling;
    Contents contents;
};

// By set: that of the list's folder, unless a bundle names another.
std::map<std::string, Bundles> ReadSets(const Build& build) {
    MasterText master(build.source / "master");
    std::map<std::string, Bundles> sets;
    for (const auto& file : FilesBelow(build.source / "bundles", ".xml")) {
        pugi::xml_document document;
        if (const auto result = document.load_file((build.source / "bundles" / file).c_str()); !result)
            throw std::runtime_error("bundles/" + file.string() + ": " + result.description());
        // The first part of the path without its ending: both "cards/heroes.xml" and "cards.xml"
        // give the set "cards".
        const std::string usualSet = file.begin()->stem();
        for (const auto& entry : document.child("bundles").children("bundle")) {
            for (const Filling& filling : Filling::Of(entry, master, build.source)) {
                Bundles& set = sets[filling.Fill(entry.attribute("set").as_string(usualSet.c_str()))];
                const std::string name = filling.Fill(entry.attribute("name").value());
                // The first of a name wins within a set, also across files; FilesBelow sorts them,
                // so it is the same one on each run.
                if (!set.contains(name))  // cards of one line share their pictures
                    set[name] = EntryReader(build, filling).Read(entry);
            }
        }
    }
    return sets;
}

}  // namespace

void PlanBundles(Build& build) {
    // Mixed into the fingerprints below, so that a change to this code makes the bundles anew even
    // when their contents are the same.
    const uint64_t code = FingerprintOfCode(build, {"content/Bundles", "assets/Bundle.h", "gk/"});
    const auto sets = ReadSets(build);
    for (const auto& [set, bundles] : sets) {
        std::vector<std::string> names;
        for (const auto& [name, contents] : bundles) {
            names.push_back("bundles/" + name);
            // The job outlives `sets`, hence the copy of the contents.
            build.AddFrom(contents.Sources(), names.back(), contents.Fingerprint() ^ code,
                          [built = build.output, contents = contents](const auto& path) {
                              MakeBundle(built, contents, path);
                          });
        }
        // The code alone is enough as fingerprint: changed bundles reach the index through
        // `names`.
        build.AddFrom(names, "bundles/" + set + ".json", code,
                      [built = build.output, names](const auto& path) {
                          AssetBundleInfoList list;
                          for (const std::string& name : names) {
                              const std::string bytes = ReadFile(built / name);
                              // Cuts only the first folder: "bundles/battle/fire" is listed as
                              // "battle/fire". Hash and size are those of the enciphered file.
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
