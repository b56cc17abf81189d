#pragma once

#include <span>

#include "engine/base/Members.h"
#include "engine/draw/Sprite.h"

namespace N7::Utils {

// Who stands beside a list or menu, chosen by chance; during the tutorial always one of the same three. Where
// there is an `index`, it is told who came.
struct NavigatorTextureContainer {
    enum class NAVI_CATEGORY : int32_t {
        RANDOM = 0,
        BRAVE_MENU = 1,
        ITEM_MENU = 2,
        ALBUM_MENU = 3,
        STORY = 4,
        LOGIN_BONUS = 5
    };
    // An id is the character's, except for CAST_02_B: the second one in her summer clothes.
    enum NAVI_ID : int64_t {
        ALL = 0,  // stands for anybody
        CAST_01 = 1,
        CAST_02_A = 2,
        CAST_03 = 3,
        CAST_04 = 4,
        CAST_05 = 5,
        CAST_06 = 6,
        CAST_07 = 7,
        CAST_08 = 8,
        CAST_09 = 9,
        CAST_10 = 10,
        CAST_11 = 11,
        CAST_12 = 12,
        CAST_13 = 13,
        CAST_14 = 14,
        CAST_15B = 15,
        CAST_16 = 16,
        CAST_17 = 17,
        CAST_18 = 18,
        CAST_19 = 19,
        CAST_20 = 20,
        CAST_21 = 21,
        CAST_22 = 22,
        CAST_23 = 23,
        CAST_24 = 24,
        CAST_25 = 25,
        CAST_27 = 27,
        CAST_28 = 28,
        CAST_30 = 30,
        CAST_31 = 31,
        CAST_02_B = 102
    };

    static engine::Sprite GetNaviCharacterImage(NAVI_CATEGORY category);
    static engine::Sprite GetBraveMenuNavi();
    static engine::Sprite GetItemMenuNavi();
    static engine::Sprite GetStoryNavi();
    // One of these; of everybody when the list is empty or says ALL.
    static engine::Sprite GetRandomNavi(std::span<const int64_t> ids = {}, int64_t* index = nullptr);
    // One of the tutorial's three, for any player.
    static engine::Sprite GetOnlyTutorialNavi(int64_t* index = nullptr);
    static int64_t ConverToCharaId(int64_t id) { return id == CAST_02_B ? CAST_02_A : id; }

    // Kept until UnLoadNavigatorTexture. A missing one is a question mark, and is looked for again next time.
    static engine::Sprite GetNaviSprite(int64_t id);
    static int GetCount();  // of those that are kept
    static void UnLoadNavigatorTexture();
};

ENUM_NAMES(NavigatorTextureContainer::NAVI_CATEGORY, RANDOM, BRAVE_MENU, ITEM_MENU, ALBUM_MENU, STORY,
           LOGIN_BONUS)

}  // namespace N7::Utils
