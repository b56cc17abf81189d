#include "assets/NavigatorTextureContainer.h"

#include <map>

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "data/api/ScreenServices.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace N7::Utils {
namespace {

constexpr int64_t everybody[] = {1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 11, 12, 13, 14, 15,
                                 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 27, 28, 30, 31, 102};
constexpr int64_t braveMenu[] = {2, 3, 4, 5, 7, 8, 10, 11, 12, 13, 23, 24, 25, 102, 27, 28};
constexpr int64_t itemMenu[] = {18, 19, 15, 21, 28, 30, 31};
constexpr int64_t story[] = {1, 6, 9, 14, 16, 17, 22, 20};
constexpr int64_t tutorial[] = {1, 3, 4};

engine::Global<std::map<int64_t, engine::Sprite>> cache;

std::string NameOf(int64_t id) {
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
    if (found && found->name.ends_with(NameOf(id)))
        cache->emplace(id, found);
    return found;
}

int NavigatorTextureContainer::GetCount() {
    return static_cast<int>(cache->size());
}

void NavigatorTextureContainer::UnLoadNavigatorTexture() {
    if (auto* files = Download::DownloadManager::SharedIfMade(ResourceType::Game))
        for (const auto& [id, sprite] : *cache)
            files->UnloadAssetBundle("ui/" + NameOf(id));
    cache->clear();
}

}  // namespace N7::Utils
