#pragma once

#include <cstdint>
#include <string>

namespace N7 {

// The pictures and templates that rows and replies name by number.
enum class Art {
    CardIcon,
    CardCharacter,
    CardFullSize,
    CardZoom,
    CardBustup,
    AccessoryCrop,
    Item,
    GachaBanner,
    EventBanner,
    StoryBanner,
    StoryBackground,
    CartoonChapter,
    LoginPopup,
    Tutorial,
    TitleBoard,
    TitleText,
    Navigator,
    CharacterModel
};

// One of them: {Art::CardIcon, 100010}.
struct ArtId {
    Art kind{};
    int64_t id = 0;

    std::string Bundle() const;  // where it lies: "card/icon_100010"
    std::string Name() const;    // what it is called there: "card_icon_100010"
};

}  // namespace N7
