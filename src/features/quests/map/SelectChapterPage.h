#pragma once

#include "engine/controls/LayoutGroups.h"
#include "features/quests/QuestSession.h"
#include "features/quests/map/ChapterTiles.h"
#include "screens/BaseView.h"
#include "ui/lists/PageScroll.h"

// The chapters of the story or the events, with the events' banners going round beside them.
class SelectChapterPage : public N7::View::BaseView, public N7::View::IPageViewOnAppear {
public:
    engine::Ref<engine::Grid> gridLayout;              // holds the tiles
    engine::Ref<engine::Node> listFrame;               // makes room for the beginners' banner
    std::vector<engine::Ref<engine::Toggle>> buttons;  // by ChapterType
    engine::Ref<engine::Button> openStrategyButton;
    engine::Ref<engine::Node> bannerObject, beginnerBanner;
    engine::Ref<engine::Node> reloadButton;  // stands there when the chapters could not be read
    engine::Ref<PageScroll> pageScroll;
    engine::Ref<BannerComponent> bannerTemplate;
    MEMBERS(SelectChapterPage, BaseView,
            required(gridLayout, listFrame, buttons, openStrategyButton, bannerObject, beginnerBanner,
                     reloadButton, pageScroll, bannerTemplate))
    ACTIONS(OnChangeToScenario, OnChangeToEvent, Reload)

    void OnChangeToScenario(bool isActive);
    void OnChangeToEvent(bool isActive);
    void Reload() { Start(Appear()); }

    void OnStart() override;
    void OnAppearWindow(const std::any& data) override;

private:
    engine::Routine Appear();
    engine::Routine Load();
    void ChangeTo(ChapterType type);
    void UpdatePage(ChapterType type);
    void PutStoryInOrder();
    void OnPressItem(StageComponent& tile);
    void OpenMap(int64_t chapterId);
    void SetupBanner();
    engine::Routine RotateBanners();
    engine::Routine SetupTutorial();
    void DisplayBeginnerBanner(bool isActive);

    bool isRead = false;
    std::vector<engine::Ref<StageComponent>> childList;
    std::vector<engine::Ref<BannerComponent>> bannerList;
    std::vector<engine::Sprite> comingBackgrounds;  // workers decode them before the map needs them
};
