/*
 * Lets code load a story's files through static calls without knowing which loader answers. Each
 * call goes to the one installed IDataLoader, which decides for itself where a path leads. The
 * template Load puts types on the untyped IDataLoader::Load: it hands over AssetKindOf<T> as a
 * plain function pointer, the loader calls that with its asset manager, and the std::any that
 * comes back is cast to AssetOf<T>. SetLoader belongs before SetAssetManager, since the manager
 * reaches only the loader of that moment.
 */
#pragma once

#include "assets/AssetManager.h"
#include "scenario/files/IDataLoader.h"

namespace pemmit::Scenario::Common {

// The kind of thing for IDataLoader::Load: a Sprite, a Node, a std::string, a Font (Bundle.h).
template <class T>
std::any AssetKindOf(ABControl::AssetManager& bundles, const std::string& bundle, const std::string& name) {
    // A default AssetOf<T> stands for a miss. It becomes an any without a value, so that a loader
    // can test has_value() without knowing T.
    auto found = bundles.Get<T>(bundle, name);
    return found != ABControl::AssetOf<T>{} ? std::any(std::move(found)) : std::any();
}

// The way of stage and words to a story's files: hands each load to the loader of the present run.
//
//     image->sprite = DataLoader::LoadBG("bg_lodge", false);
struct DataLoader {
    // Null keeps the one that is there. Until the first one comes, nothing is found.
    static void SetLoader(std::shared_ptr<IDataLoader> loader);
    // Both loaders keep the bare pointer, so the manager must outlive its use or be replaced by
    // null, after which Load finds nothing.
    static void SetAssetManager(ABControl::AssetManager* manager);
    static void ClearCache();

    template <class T>
    static ABControl::AssetOf<T> Load(const std::string& path, bool addCache) {
        // The cast must name the very type that AssetKindOf<T> stored, AssetOf<T> and not T, or it
        // throws std::bad_any_cast. For a std::string that type is an optional.
        const std::any found = Loader().Load(AssetKindOf<T>, path, addCache);
        return found.has_value() ? std::any_cast<ABControl::AssetOf<T>>(found) : ABControl::AssetOf<T>{};
    }
    static std::string LoadStreamingResource(const std::string& path, const std::vector<std::string>& args) {
        return Loader().LoadStreamingResource(path, args);
    }
    static std::string LoadBytes(const std::string& path, bool cache) {
        return Loader().LoadBytes(path, cache);
    }
    static std::string LoadText(const std::string& path, bool cache) {
        return Loader().LoadText(path, cache);
    }
    static std::string LoadFont(const std::string& path, bool cache) {
        return Loader().LoadFont(path, cache);
    }
    static AudioClip LoadBGM(const std::string& path, bool cache) { return Loader().LoadBGM(path, cache); }
    static AudioClip LoadSE(const std::string& path, bool cache) { return Loader().LoadSE(path, cache); }
    static AudioClip LoadVoice(const std::string& path, bool cache) {
        return Loader().LoadVoice(path, cache);
    }
    static std::string LoadLayered2DModelJson(const std::string& path, bool cache) {
        return Loader().LoadLayered2DModelJson(path, cache);
    }
    static std::string LoadAliasText(const std::string& path, bool cache) {
        return Loader().LoadAliasText(path, cache);
    }
    static std::string LoadDefineText(const std::string& path, bool cache) {
        return Loader().LoadDefineText(path, cache);
    }
    static std::string LoadIgnoreText(const std::string& path, bool cache) {
        return Loader().LoadIgnoreText(path, cache);
    }
    static std::string LoadLayered2DMocData(const std::string& path, bool cache) {
        return Loader().LoadLayered2DMocData(path, cache);
    }
    static std::string LoadLayered2DMotionJson(const std::string& path, bool cache) {
        return Loader().LoadLayered2DMotionJson(path, cache);
    }
    static engine::Sprite LoadLayered2DTexture(const std::string& path, bool cache) {
        return Loader().LoadLayered2DTexture(path, cache);
    }
    static std::string LoadLayered2DPoseData(const std::string& path, bool cache) {
        return Loader().LoadLayered2DPoseData(path, cache);
    }
    static engine::Sprite LoadSprite(const std::string& path, bool cache) {
        return Loader().LoadSprite(path, cache);
    }
    static engine::Sprite LoadBG(const std::string& path, bool cache) { return Loader().LoadBG(path, cache); }
    static engine::Sprite LoadStill(const std::string& path, bool cache) {
        return Loader().LoadStill(path, cache);
    }
    // Takes the id of a voice line, not the path of a picture; N7DataLoader works out the speaker
    // from it.
    static engine::Sprite LoadLogIcon(const std::string& voice_id, bool cache) {
        return Loader().LoadLogIcon(voice_id, cache);
    }
    static std::string LoadScenarioText(const std::string& path, bool cache) {
        return Loader().LoadScenarioText(path, cache);
    }
    static engine::Sprite LoadTransCharacterImage(const std::string& path, bool cache) {
        return Loader().LoadTransCharacterImage(path, cache);
    }

private:
    // Don't keep the reference: the next SetLoader may destroy the loader behind it.
    static IDataLoader& Loader();
};

}  // namespace pemmit::Scenario::Common
