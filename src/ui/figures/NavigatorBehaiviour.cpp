#include "ui/figures/NavigatorBehaiviour.h"

#include "app/MotionUtil.h"
#include "assets/GameResourceManager.h"
#include "data/api/ScreenServices.h"
#include "engine/base/Time.h"

COMPONENT(NavigatorBehaiviour)

namespace N7::Utils {
namespace {

constexpr int64_t everybody[] = {1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 11, 12, 13, 14, 15,
                                 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 27, 28, 30, 31, 102};
constexpr int64_t braveMenu[] = {2, 3, 4, 5, 7, 8, 10, 11, 12, 13, 23, 24, 25, 102, 27, 28};
constexpr int64_t itemMenu[] = {18, 19, 15, 21, 28, 30, 31};
constexpr int64_t story[] = {1, 6, 9, 14, 16, 17, 22, 20};
constexpr int64_t tutorial[] = {1, 3, 4};

}  // namespace

std::span<const int64_t> NavigatorTextureContainer::Candidates(NAVI_CATEGORY category) {
    if (ScreenServices::Current().IsTutee())
        return tutorial;
    switch (category) {
        case NAVI_CATEGORY::BRAVE_MENU:
            return braveMenu;
        case NAVI_CATEGORY::ITEM_MENU:
            return itemMenu;
        case NAVI_CATEGORY::STORY:
            return story;
        default:
            return everybody;
    }
}

int64_t NavigatorTextureContainer::Choose(std::span<const int64_t> ids) {
    if (ids.empty() || (ids.size() == 1 && ids[0] == ALL) || ScreenServices::Current().IsTutee())
        ids = Candidates(NAVI_CATEGORY::RANDOM);
    return ids[engine::Random::Range(0, static_cast<int>(ids.size()))];
}

engine::Sprite NavigatorTextureContainer::GetNaviCharacterImage(NAVI_CATEGORY category) {
    return GetNaviSprite(Choose(Candidates(category)));
}

engine::Sprite NavigatorTextureContainer::GetOnlyTutorialNavi(int64_t* index) {
    const int64_t chosen = Choose(tutorial);
    if (index)
        *index = chosen;
    return GetNaviSprite(chosen);
}

engine::Sprite NavigatorTextureContainer::GetNaviSprite(int64_t id) {
    return GameResourceManager::Instance()->GetNavigatorImage(id);
}

}  // namespace N7::Utils

using N7::Utils::NavigatorTextureContainer;

void NavigatorBehaiviour::OnCreate() {
    imageView->sprite = NavigatorTextureContainer::GetNaviCharacterImage(category);
    SetMessageShow(messageShow);
}

int64_t NavigatorBehaiviour::SetChara(std::span<const int64_t> ids) {
    const int64_t chosen = NavigatorTextureContainer::Choose(ids);
    imageView->sprite = NavigatorTextureContainer::GetNaviSprite(chosen);
    return chosen;
}

void NavigatorBehaiviour::SetActive(bool active) {
    imageView->node->SetActive(active);
    if (messageUI)
        messageUI->SetActive(active);
}

void NavigatorBehaiviour::SetMessageShow(bool enable) {
    messageShow = enable;
    if (messageUI)
        messageUI->SetActive(enable);
}

void NavigatorBehaiviour::SetMessageText(std::string_view text) {
    N7::Utils::MotionUtil::DeleteAndInputText(message.get(), text, 0.3f, 0.5f);
}
