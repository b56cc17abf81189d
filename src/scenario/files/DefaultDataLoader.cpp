/*
 * Turns a story's paths into keys and looks them up in the bundles that are already loaded. The
 * methods for one kind of file put its folder before the path and go through LoadText, LoadPicture
 * or LoadClip to LoadAs, which calls Load and casts the result. Load tries one bundle after
 * another and leaves the taking out to the kind function, so a single search serves texts,
 * pictures, fonts and clips. LoadStreamingResource goes past all this and reads from the disk.
 */
#include "scenario/files/DefaultDataLoader.h"

#include "app/text/Format.h"
#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/io/Sound.h"
#include "scenario/files/DataLoader.h"
#include "scenario/script/ScriptText.h"

namespace pemmit::Scenario::Common {
namespace {

// For the bundle "story1" and the path "bgs/Lodge" the format gives
// "assets/assetbundle//story1/bgs/Lodge", and the result is "assets/assetbundle/story1/bgs/lodge".
std::string KeyOf(const std::string& bundle, std::string_view path) {
    std::string key = Format("assets/{0}/{1}/{2}", "assetbundle/", bundle, path);
    for (size_t at = key.find("//"); at != key.npos; at = key.find("//", at + 1))
        key.erase(at, 1);
    // With lower case "Lodge" and "lodge" share one key, in the cache as in the bundle.
    return engine::Lowered(std::move(key));
}

// Does for clips what AssetKindOf does for other things: the bundle holds a sound as bytes, which
// are decoded here. The any takes on the type that Decode returns, and LoadClip casts it back to
// AudioClip, so the two must match exactly.
std::any ClipKind(ABControl::AssetManager& bundles, const std::string& bundle, const std::string& name) {
    const auto bytes = bundles.Get<std::string>(bundle, name);
    return bytes ? std::any(engine::SoundClip::Decode(*bytes)) : std::any();
}

}  // namespace

std::any DefaultDataLoader::Load(AssetKind kind, const std::string& path, bool addCache) {
    if (!am)
        return {};
    // The first bundle in the manager's order that has the thing wins.
    for (const std::string& bundle : am->LoadAssetBundleNames()) {
        const std::string key = KeyOf(bundle, Tolvar::Trim(path));
        // The cache is asked even when addCache is false; that flag only decides whether a new
        // find is kept.
        if (const auto kept = cacheData.find(key); kept != cacheData.end())
            return kept->second;
        std::any found = kind(*am, bundle, key);
        // A miss isn't remembered, so a thing can be found later, once its bundle has been loaded.
        if (!found.has_value())
            continue;
        if (addCache)
            cacheData[key] = found;
        return found;
    }
    return {};
}

// Result has to be the type that the kind function stored. A miss becomes Result{}, which is a
// null clip or an empty string, for example.
template <class Result>
Result DefaultDataLoader::LoadAs(AssetKind kind, const std::string& path, bool cache) {
    const std::any found = Load(kind, path, cache);
    return found.has_value() ? std::any_cast<Result>(found) : Result{};
}

AudioClip DefaultDataLoader::LoadClip(const std::string& path, bool cache) {
    return LoadAs<AudioClip>(ClipKind, path, cache);
}

engine::Sprite DefaultDataLoader::LoadPicture(const std::string& path, bool cache) {
    return LoadAs<engine::Sprite>(AssetKindOf<engine::Sprite>, path, cache);
}

std::string DefaultDataLoader::LoadStreamingResource(const std::string& path,
                                                     const std::vector<std::string>& args) {
    const std::vector<FormatArgument> arguments(args.begin(), args.end());
    // Without args the path skips the formatting, so braces in it stay as they are.
    const std::filesystem::path file = args.empty() ? path : FormatList(path, arguments);
    // A folder or a missing file gives an empty string instead of a failed read.
    return std::filesystem::is_regular_file(file) ? engine::Files::Read(file) : std::string();
}

std::string DefaultDataLoader::LoadBytes(const std::string& path, bool cache) {
    // The asset is an optional string. A miss gives an empty optional, and value_or makes it "",
    // so a caller can't tell a missing file from an empty one.
    return LoadAs<std::optional<std::string>>(AssetKindOf<std::string>, path, cache).value_or("");
}

std::string DefaultDataLoader::LoadText(const std::string& path, bool cache) {
    return LoadBytes(path, cache);
}

std::string DefaultDataLoader::LoadFont(const std::string& path, bool cache) {
    // The test keeps an empty path from being looked up as the bare folder "font/". A font's asset
    // is itself a string, so it needs no optional as in LoadBytes.
    return path.empty() ? "" : LoadAs<std::string>(AssetKindOf<engine::Font>, "font/" + path, cache);
}

AudioClip DefaultDataLoader::LoadBGM(const std::string& path, bool cache) {
    return LoadClip("sound/bgm/" + path, cache);
}

AudioClip DefaultDataLoader::LoadSE(const std::string& path, bool cache) {
    return LoadClip("sound/se/" + path, cache);
}

AudioClip DefaultDataLoader::LoadVoice(const std::string& path, bool cache) {
    return LoadClip("sound/voice/" + path, cache);
}

std::string DefaultDataLoader::LoadAliasText(const std::string& path, bool cache) {
    return LoadText("alias/" + path, cache);
}

std::string DefaultDataLoader::LoadDefineText(const std::string& path, bool cache) {
    return LoadText("define/" + path, cache);
}

std::string DefaultDataLoader::LoadIgnoreText(const std::string& path, bool cache) {
    return LoadText("ignores/" + path, cache);
}

std::string DefaultDataLoader::LoadScenarioText(const std::string& path, bool cache) {
    return LoadText("scripts/" + path, cache);
}

std::string DefaultDataLoader::LoadLayered2DModelJson(const std::string& path, bool cache) {
    return LoadText("layered2d/" + path, cache);
}

std::string DefaultDataLoader::LoadLayered2DMocData(const std::string& path, bool cache) {
    return LoadBytes("layered2d/" + path, cache);
}

std::string DefaultDataLoader::LoadLayered2DMotionJson(const std::string& path, bool cache) {
    return LoadBytes("layered2d/" + path, cache);
}

std::string DefaultDataLoader::LoadLayered2DPoseData(const std::string& path, bool cache) {
    return LoadBytes("layered2d/" + path, cache);
}

engine::Sprite DefaultDataLoader::LoadLayered2DTexture(const std::string& path, bool cache) {
    return LoadPicture("layered2d/" + path, cache);
}

engine::Sprite DefaultDataLoader::LoadSprite(const std::string& path, bool cache) {
    return LoadPicture("sprites/" + path, cache);
}

engine::Sprite DefaultDataLoader::LoadBG(const std::string& path, bool cache) {
    return LoadPicture("bgs/" + path, cache);
}

engine::Sprite DefaultDataLoader::LoadStill(const std::string& path, bool cache) {
    return LoadPicture("stills/" + path, cache);
}

// These lie two folders deep: "hero" is looked up as "effects/trans/hero" in each bundle.
engine::Sprite DefaultDataLoader::LoadTransCharacterImage(const std::string& path, bool cache) {
    return LoadPicture("effects/trans/" + path, cache);
}

engine::Sprite DefaultDataLoader::LoadLogIcon(const std::string&, bool) {
    return {};
}

}  // namespace pemmit::Scenario::Common
