#pragma once

#include <span>
#include <string_view>

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace N7::Utils {

// Which character stands beside a list or menu. An id is the character's, except for the summer look 102.
struct NavigatorTextureContainer {
    enum class NAVI_CATEGORY : int32_t {
        RANDOM = 0,
        BRAVE_MENU = 1,
        ITEM_MENU = 2,
        ALBUM_MENU = 3,
        STORY = 4,
        LOGIN_BONUS = 5
    };
    static constexpr int64_t ALL = 0;  // stands for anybody

    // Who may stand there. During the tutorial always the same three.
    static std::span<const int64_t> Candidates(NAVI_CATEGORY category);
    // One of them by chance; of everybody when the list is empty or says ALL.
    static int64_t Choose(std::span<const int64_t> ids);

    static engine::Sprite GetNaviCharacterImage(NAVI_CATEGORY category);
    // One of the tutorial's three, for any player; `index` is told who.
    static engine::Sprite GetOnlyTutorialNavi(int64_t* index = nullptr);
    static engine::Sprite GetNaviSprite(int64_t id);
    static int64_t ConverToCharaId(int64_t id) { return id == 102 ? 2 : id; }
};

ENUM_NAMES(NavigatorTextureContainer::NAVI_CATEGORY, RANDOM, BRAVE_MENU, ITEM_MENU, ALBUM_MENU, STORY,
           LOGIN_BONUS)

}  // namespace N7::Utils

// A navigator with a bubble for what he says.
class NavigatorBehaiviour : public engine::Component {
public:
    using NAVI_CATEGORY = N7::Utils::NavigatorTextureContainer::NAVI_CATEGORY;

    NAVI_CATEGORY category = NAVI_CATEGORY::RANDOM;
    engine::Ref<engine::Image> imageView;
    bool messageShow = false;
    engine::Ref<engine::Node> messageUI;  // none: he says nothing
    engine::Ref<engine::Text> message;
    MEMBERS(NavigatorBehaiviour, Component, category, imageView, messageShow, messageUI, message)

    int64_t SetChara(std::span<const int64_t> ids);  // tells who came
    void SetActive(bool active);                     // with the bubble
    void SetMessageShow(bool enable);
    void SetMessageText(std::string_view text);

    void OnCreate() override;
};
