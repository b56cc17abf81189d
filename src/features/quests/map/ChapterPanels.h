#pragma once

#include "data/player/StoryData.h"
#include "engine/controls/Button.h"
#include "engine/scene/Layout.h"
#include "features/quests/dialogs/WeekdayStamina.h"
#include "features/quests/map/ScenarioEventHeader.h"

// What a chapter has beside its map, by its kind: stamina of its own, points, items, pages and other screens.
class ChapterPanels : public engine::Component {
public:
    engine::Ref<engine::Node> openSubScenarioButton, openSubCartoonButton, openSubExchangeBoothButton;
    engine::Ref<engine::Node> openscenarioEventPopupButton, eventDetailButton, staminaDisplayButton,
        pointBase;
    engine::Ref<engine::Image> subScenarioIcon;
    engine::Ref<engine::Text> pointText, eventDetailText;
    engine::Ref<ScenarioEventHeader> scenarioEventHeader;
    engine::Template scenarioEventPopup;
    MEMBERS(ChapterPanels, Component,
            required(openSubScenarioButton, openSubCartoonButton, openSubExchangeBoothButton,
                     openscenarioEventPopupButton, eventDetailButton, staminaDisplayButton, pointBase,
                     subScenarioIcon, pointText, eventDetailText, scenarioEventHeader, scenarioEventPopup))
    ACTIONS(OpenNews, OpenRewards, OpenAlbum, OpenExchangeBooth, ShowRefillStaminaDialog, ScenarioEventPopUp)

    // For the episode that is in sight.
    void SetupPanels(const N7::Data::ChapterData& shownChapter, const N7::Data::EpisodeData& episode);
    // The first event with a scenario that a player enters explains itself.
    void ExplainOnce(const N7::Data::ChapterData& shownChapter);
    // Reads food and event items anew, as after an exchange.
    void UpdateUpdateEnhancementItems(int64_t chapterId);
    void ReadEventItemsAgain() { UpdateUpdateEnhancementItems(chapter.id); }

    void OpenNews();
    void OpenRewards();
    void OpenAlbum(int category);
    void OpenExchangeBooth();
    void ShowRefillStaminaDialog() { Start(RefillWeekdayStamina()); }
    void ScenarioEventPopUp();

private:
    engine::Routine ReadEventItems(int64_t chapterId);

    N7::Data::ChapterData chapter;
    std::string detailUrl;
};

// What the exchange booth is handed when it is opened from the map of an event.
struct BoothOfEvent {
    int64_t special_chapter_id = 0;
};
