/*
 * Answers most loads from one of two resource managers: the shared one has defines, models,
 * sprites, backgrounds and speakers' icons, the story's own has scripts, aliases, ignore lists and
 * stills. Fonts are asked of both. Load, and the byte and text loads built on it, use the asset
 * manager instead and read the bundle's name from the path. The cache flag has an effect only for
 * pictures, which pass through Held on their way out.
 */
#include "scenario/files/N7DataLoader.h"

#include <charconv>

#include "engine/io/Sound.h"
#include "scenario/files/BuiltIn.h"
#include "scenario/files/DataLoader.h"
#include "scenario/files/ScenarioCommonResourceManager.h"
#include "scenario/files/ScenarioPrivateResourceManager.h"
#include "scenario/script/ScriptText.h"

namespace N7::Scenario {
namespace {

using pemmit::Scenario::Common::AudioClip;

ScenarioCommonResourceManager& Shared() {
    return *ScenarioCommonResourceManager::Instance();
}

ScenarioPrivateResourceManager& Own() {
    return *ScenarioPrivateResourceManager::Instance();
}

// Gives a clip and not the null pointer that DefaultDataLoader returns for a missing sound, so
// silence doesn't look like a missing file.
AudioClip NoClip() {
    return engine::SoundClip::Of({0, 0});
}

// The 7 of "vo_07_012".
std::optional<int> SpeakerIn(std::string_view voice) {
    // The pointers below reach up to the fifth character, so a shorter id must stop here.
    if (voice.size() < 5)
        return {};
    int speaker = 0;
    const char* end = voice.data() + 5;
    // Reads the fourth and fifth characters as a decimal number. The number counts only if reading
    // got to the end: "07" gives 7, while "0a" stops early and gives nothing.
    return std::from_chars(voice.data() + 3, end, speaker).ptr == end ? std::optional(speaker) : std::nullopt;
}

}  // namespace

std::any N7DataLoader::Load(AssetKind kind, const std::string& path, bool) {
    const std::string name(Tolvar::Trim(path));
    // The last slash parts bundle and name: "story/bg/lodge" asks the bundle "story/bg" for
    // "lodge". Without a slash there is no bundle to ask.
    const size_t slash = name.rfind('/');
    if (!am || slash == name.npos)
        return {};
    const std::string bundle = name.substr(0, slash);
    // Has to come before the kind function, which looks only into loaded bundles.
    // DefaultDataLoader, in contrast, searches just those that are there already.
    am->LoadBundle(bundle);
    return kind(*am, bundle, name.substr(slash + 1));
}

std::string N7DataLoader::LoadStreamingResource(const std::string&, const std::vector<std::string>&) {
    return {};
}

std::string N7DataLoader::LoadBytes(const std::string& path, bool cache) {
    const std::any found = Load(pemmit::Scenario::Common::AssetKindOf<std::string>, path, cache);
    // The optional can be opened untested, since AssetKindOf gives an any with a value only when
    // the optional isn't empty.
    return found.has_value() ? *std::any_cast<std::optional<std::string>>(found) : std::string();
}

std::string N7DataLoader::LoadText(const std::string& path, bool cache) {
    return LoadBytes(path, cache);
}

std::string N7DataLoader::LoadFont(const std::string& path, bool) {
    if (path.empty())
        return {};
    // The story's own font goes before a shared one of the same name. The built-in one comes last:
    // for "main" it is the family named in resources/Fonts/main.txt.
    std::string font = Own().GetFont(path);
    if (font.empty())
        font = Shared().GetFont(path);
    return font.empty() ? BuiltInFont("Fonts/" + path) : font;
}

AudioClip N7DataLoader::LoadBGM(const std::string&, bool) {
    return NoClip();
}

AudioClip N7DataLoader::LoadSE(const std::string&, bool) {
    return NoClip();
}

AudioClip N7DataLoader::LoadVoice(const std::string&, bool) {
    return NoClip();
}

std::string N7DataLoader::LoadAliasText(const std::string& path, bool) {
    return Own().GetStringFromTextAsset(path);
}

std::string N7DataLoader::LoadDefineText(const std::string& path, bool) {
    return Shared().GetDefineText(path);
}

std::string N7DataLoader::LoadIgnoreText(const std::string& path, bool) {
    return Own().GetIgnoreText(path);
}

std::string N7DataLoader::LoadScenarioText(const std::string& path, bool) {
    return Own().GetScenarioText(path);
}

std::string N7DataLoader::LoadLayered2DModelJson(const std::string& path, bool) {
    return Shared().GetLayered2DModelJson(path);
}

std::string N7DataLoader::LoadLayered2DMocData(const std::string& path, bool) {
    return Shared().GetLayered2DMocData(path);
}

std::string N7DataLoader::LoadLayered2DMotionJson(const std::string& path, bool) {
    return Shared().GetLayered2DMotionJson(path);
}

std::string N7DataLoader::LoadLayered2DPoseData(const std::string& path, bool) {
    return Shared().GetLayered2DPoseData(path);
}

engine::Sprite N7DataLoader::LoadLayered2DTexture(const std::string& path, bool cache) {
    return Held(Shared().GetLayered2DTexture(path), cache);
}

engine::Sprite N7DataLoader::LoadSprite(const std::string& path, bool cache) {
    return Held(Shared().GetSprite(path), cache);
}

engine::Sprite N7DataLoader::LoadBG(const std::string& path, bool cache) {
    return Held(Shared().GetBG(path), cache);
}

engine::Sprite N7DataLoader::LoadStill(const std::string& path, bool cache) {
    return Held(Own().GetStill(path), cache);
}

engine::Sprite N7DataLoader::LoadTransCharacterImage(const std::string& path, bool cache) {
    return Held(Shared().GetTransCharacterImage(path), cache);
}

engine::Sprite N7DataLoader::LoadLogIcon(const std::string& voice_id, bool cache) {
    // "vo_07_012" gives speaker 7. If there is no icon for the number, the id is tried in its
    // other form below.
    if (const auto speaker = SpeakerIn(voice_id))
        if (engine::Sprite icon = Shared().GetLogIcon(*speaker))
            return Held(icon, cache);
    // Without an underscore the whole id is the head.
    const std::string head = voice_id.substr(0, voice_id.find('_'));  // "cv0007_012"
    // Cuts off the two letters, so "cv0007" asks for "0007". A head of two characters would leave
    // no number, and substr would throw on a shorter one.
    return head.size() > 2 ? Held(Shared().GetLogIcon(head.substr(2)), cache) : engine::Sprite();
}

// A picture that nobody holds leaves memory, and would be decoded again in the middle of the story.
engine::Sprite N7DataLoader::Held(engine::Sprite picture, bool cache) {
    // Each picture is kept once, so loading it again doesn't make the list grow; an empty one
    // isn't kept at all.
    if (cache && picture && std::ranges::count(cacheData, picture) == 0)
        cacheData.push_back(picture);
    return picture;
}

}  // namespace N7::Scenario
