#pragma once

#include <string>
#include <string_view>

#include "screens/ShortCuts.h"

namespace engine {
class Scene;
}

namespace N7::Scene {

// Where a key of the server leads: what the screen is called, the scene to load, and what to hand to it.
struct APISceneInfo {
    std::string sceneName, scenePath, sceneParam;

    bool IsEmpty() const { return scenePath.empty(); }
};

// The paths of all scenes. Only for sources that name one: a new path compiles them anew.
struct ScenePathList {
#define SCENE(name, relative) static constexpr const char* name = "Assets/App/Scenes/" relative
    SCENE(Splash, "SplashScene.scene");
    SCENE(Start, "StartScene.scene");
    SCENE(Devtools, "StartScene.scene");
    SCENE(Tutorial, "StartScene.scene");
    SCENE(Regulation, "RegulationScene.scene");
    SCENE(Home, "HomeScene.scene");
    SCENE(Room, "HomeScene.scene");
    SCENE(Header, "Common/Header.scene");
    SCENE(Footer, "Common/Footer.scene");
    SCENE(FirstDownload, "Download/FirstResourceDownloadScene.scene");
    SCENE(LoginBonus, "LoginBonus/LoginBonusScene.scene");
    SCENE(FortunePaper, "LoginBonus/FortunePaperScene.scene");
    SCENE(Gacha, "Gacha/GachaScene.scene");
    SCENE(GachaAnimation, "Gacha/GachaAnimation.scene");
    SCENE(GachaResult, "Gacha/GachaResult.scene");
    SCENE(SelectGacha, "Gacha/SelectGachaScene.scene");
    SCENE(ClubWorking, "ClubWorking/ClubWorkingScene.scene");
    SCENE(Card, "Card/CardScene.scene");
    SCENE(CardList, "Card/CardListScene.scene");
    SCENE(CardDeck, "Card/CardScene_Deck.scene");
    SCENE(CardEnhancement, "Card/CardEnhancementScene.scene");
    SCENE(CardEvolution, "Card/CardEvolutionScene.scene");
    SCENE(CardEvolutionAnimation, "Card/EvolutionAnimationScene.scene");
    SCENE(CardLimitBreakAnimation, "Card/LimitBreakAnimationScene.scene");
    SCENE(Item, "Item/ItemListScene.scene");
    SCENE(BraveSystem, "BraveSystem/BraveSystemScene.scene");
    SCENE(StrategyAnimation, "Strategy/StrategyAnimation.scene");
    SCENE(Menu, "Menu/MenuScene.scene");
    SCENE(Accessory, "Accessory/AccessoryScene.scene");
    SCENE(AccessoryEffect, "Accessory/AccessoryEffectScene.scene");
    SCENE(AccessoryEnhancementResult, "Accessory/AccessoryEnhancementResult.scene");
    SCENE(Shop, "Shop/ShopScene.scene");
    SCENE(AccountingItem, "Shop/ShopAccountingItemScene.scene");
    // Names of pages of the shop: what it is handed to open with, not scenes to load.
    SCENE(PackageShop, "Shop/ShopScene.scene:Package");
    SCENE(AccountingItemOnly, "Shop/ShopAccountingItemScene.scene:Only");
    SCENE(BuyBoxCapacity, "Shop/ShopAccountingItemScene.scene:BuyBoxCapacity");
    SCENE(BuyBoxCapacityOnly, "Shop/ShopAccountingItemScene.scene:BuyBoxCapacityOnly");
    SCENE(ExchangeBooth, "ExchangeBooth/ExchangeBoothScene.scene");
    SCENE(Story, "Story/StoryScene.scene");
    SCENE(Story_Sub, "Story/StoryScene_Sub.scene");
    SCENE(Story_Friend, "Story/StoryScene_Friend.scene");
    SCENE(Story_Deck, "Story/StoryScene_Deck.scene");
    SCENE(Prepare, "Story/PrepareScene.scene");
    SCENE(BattleDebug, "Story/DebugBattleStoryScene.scene");
    SCENE(StoryAlbum, "StoryAlbum/StoryAlbumScene.scene");
    SCENE(Reward, "Event/RewardScene.scene");
    SCENE(ScenarioDownload, "Scenario/ScenarioViewScene.scene");
    SCENE(BattlePrepare, "Battle/BattlePrepareScene.scene");
    SCENE(BattleResultWin, "Battle/BattleResultWinScene.scene");
    SCENE(BattleResultLose, "Battle/BattleResultLoseScene.scene");
    SCENE(BattleTerminator, "Battle/BattleTerminatorScene.scene");
    SCENE(Mission, "Mission/Mission.scene");
    SCENE(Friend, "Friend/FriendScene.scene");
    SCENE(FamiliarityList, "Familiarity/FamiliarityListScene.scene");
    SCENE(Cartoon, "Cartoon/CartoonScene.scene");
    SCENE(RecordList, "RecordTitle/RecordTitleListScene.scene");
#undef SCENE

    using ShortCuts = Scene::ShortCuts;

    // The bare name by which buttons load the scene: "CardScene".
    static std::string GetScenePath(ShortCuts target);
    static std::string GetDisplayName(ShortCuts target);
    // Of the current screen.
    static std::string GetDisplayName();
    // For keys like "card/enhancement"; empty when the server names something unknown.
    static APISceneInfo GetSceneInfo(std::string_view transition_screen_kind);
    static bool IsEqualScene(const engine::Scene* scene, std::string_view scenePath);
};

}  // namespace N7::Scene
