#pragma once

#include "engine/base/Members.h"

namespace N7::Scene {

// The short names by which buttons, layouts and the server open screens. ScenePathList knows where they lead.
enum class ShortCuts {
    None = 0,
    Home,
    Story,
    Card,
    Room,
    Accessory,
    Gacha,
    Shop,
    Menu,
    Item,
    StoryAlbum,
    CardEnhancement,
    CardEvolution,
    CardList,
    Mission,
    ClubWorking,
    Deck,
    Story_Addon,
    FamiliarityList = 19,
    Story_Deck = 20,
    Back = 999
};
ENUM_NAMES(ShortCuts, None, Home, Story, Card, Room, Accessory, Gacha, Shop, Menu, Item, StoryAlbum,
           CardEnhancement, CardEvolution, CardList, Mission, ClubWorking, Deck, Story_Addon, FamiliarityList,
           Story_Deck, Back)

}  // namespace N7::Scene
