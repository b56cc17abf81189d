/*
 * Draws a character by chance from a list that fits the screen and hands out the matching picture.
 * The category methods end in GetRandomNavi, which settles the list and picks an id, and
 * GetNaviSprite turns that id into a sprite. Sprites that were found stay in one shared cache
 * until UnLoadNavigatorTexture gives back their bundles and empties it.
 */
#include "assets/NavigatorTextureContainer.h"

#include <map>

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "data/api/ScreenServices.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace N7::Utils {
namespace {

using enum NavigatorTextureContainer::NAVI_ID;
constexpr int64_t everybody[] = {CAST_01, CAST_02_A, CAST_03, CAST_04, CAST_05, CAST_06,  CAST_07,  CAST_08,
                                 CAST_09, CAST_10,   CAST_11, CAST_12, CAST_13, CAST_14,  CAST_15B, CAST_16,
                                 CAST_17, CAST_18,   CAST_19, CAST_20, CAST_21, CAST_22,  CAST_23,  CAST_24,
                                 CAST_25, CAST_27,   CAST_28, CAST_30, CAST_31, CAST_02_B};
constexpr int64_t braveMenu[] = {CAST_02_A, CAST_03, CAST_04, CAST_05, CAST_07, CAST_08,   CAST_10, CAST_11,
                                 CAST_12,   CAST_13, CAST_23, CAST_24, CAST_25, CAST_02_B, CAST_27, CAST_28};
constexpr int64_t itemMenu[] = {CAST_18, CAST_19, CAST_15B, CAST_21, CAST_28, CAST_30, CAST_31};
constexpr int64_t story[] = {CAST_01, CAST_06, CAST_09, CAST_14, CAST_16, CAST_17, CAST_22, CAST_20};
constexpr int64_t tutorial[] = {CAST_01, CAST_03, CAST_04};

// Filled by GetNaviSprite alone, and only with sprites whose name matched, so each key also names
// a bundle to unload.
engine::Global<std::map<int64_t, engine::Sprite>> cache;

std::string NameOf(int64_t id) {
    // Pads to three digits: 7 gives navi_007 and 102 gives navi_102.
    return Format("navi_{0:000}", id);
}

}  // namespace

engine::Sprite NavigatorTextureContainer::GetNaviCharacterImage(NAVI_CATEGORY category) {
    switch (category) {
        case NAVI_CATEGORY::BRAVE_MENU:
            return GetBraveMenuNavi();
        case NAVI_CATEGORY::ITEM_MENU:
            return GetItemMenuNavi();
        case NAVI_CATEGORY::STORY:
            return GetStoryNavi();
        default:
            // ALBUM_MENU and LOGIN_BONUS have no list of their own and are treated like RANDOM.
            return GetRandomNavi();
    }
}

engine::Sprite NavigatorTextureContainer::GetBraveMenuNavi() {
    return GetRandomNavi(braveMenu);
}

engine::Sprite NavigatorTextureContainer::GetItemMenuNavi() {
    return GetRandomNavi(itemMenu);
}

engine::Sprite NavigatorTextureContainer::GetStoryNavi() {
    return GetRandomNavi(story);
}

engine::Sprite NavigatorTextureContainer::GetOnlyTutorialNavi(int64_t* index) {
    return GetRandomNavi(tutorial, index);
}

engine::Sprite NavigatorTextureContainer::GetRandomNavi(std::span<const int64_t> ids, int64_t* index) {
    // Tested first, so that the tutorial's list wins over whatever the caller passed, ALL
    // included.
    if (ScreenServices::Current().IsTutee())
        ids = tutorial;
    else if (ids.empty() || (ids.size() == 1 && ids[0] == ALL))
        ids = everybody;
    const int64_t chosen = ids[engine::Random::Range(0, static_cast<int>(ids.size()))];
    engine::LogDebug(Format("navigator {0}", chosen));
    if (index)
        *index = chosen;
    return GetNaviSprite(chosen);
}

engine::Sprite NavigatorTextureContainer::GetNaviSprite(int64_t id) {
    if (const auto kept = cache->find(id); kept != cache->end())
        return kept->second;
    const engine::Sprite found = GameResourceManager::Instance()->GetNavigatorImage(id);
    // The question mark for a missing picture bears another name and stays out of the cache. Were
    // it kept, it would go on hiding the real picture after that has arrived.
    if (found && found->name.ends_with(NameOf(id)))
        cache->emplace(id, found);
    return found;
}

int NavigatorTextureContainer::GetCount() {
    return static_cast<int>(cache->size());
}

void NavigatorTextureContainer::UnLoadNavigatorTexture() {
    // Takes the manager only if there is one already, so that unloading never creates it. The
    // cache is cleared last because its ids name the bundles, such as ui/navi_007.
    if (auto* files = Download::DownloadManager::SharedIfMade(ResourceType::Game))
        for (const auto& [id, sprite] : *cache)
            files->UnloadAssetBundle("ui/" + NameOf(id));
    cache->clear();
}

}  // namespace N7::Utils
