#pragma once

#include "assets/ArtId.h"
#include "data/master/QuestTables.h"
#include "data/player/StoryData.h"
#include "engine/controls/Button.h"
#include "features/quests/dialogs/WeekdayStamina.h"

// What tile and banner both show of a chapter: its picture and name, how long it lasts, and its own stamina.
class ChapterView : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> background, guide;
    engine::Ref<engine::Text> title;
    engine::Ref<SpecialStaminaBar> bar;
    engine::Ref<engine::Node> leftTimeBase;
    engine::Ref<engine::Text> leftTimeText;
    MEMBERS(ChapterView, Component,
            required(button, background, guide, title, bar, leftTimeBase, leftTimeText))

    int64_t Id() const { return chapterId; }
    // Its background, then its guide if it has one.
    static std::vector<N7::ArtId> PicturesOf(const N7::Data::MasterChapterData& chapter);

protected:
    void Show(const N7::Data::MasterChapterData& chapter, int64_t endAt);

private:
    int64_t chapterId = 0;
};

// A chapter in the list.
class StageComponent : public ChapterView {
public:
    engine::Ref<engine::Node> completeItem, newItem, requirementItem;
    std::vector<engine::Ref<engine::Text>> requirementLabel;  // the chapter, and what to clear there
    MEMBERS(StageComponent, ChapterView, required(completeItem, newItem, requirementItem, requirementLabel))

    // Without `progress` the chapter is not open yet.
    static StageComponent& CreateItem(engine::Node& parent, const N7::Data::ChapterNode* progress,
                                      const N7::Data::MasterChapterData& master);
    bool IsDisable() const { return requirementItem->IsActiveInTree(); }
    void ShowRequirementText(bool show);

private:
    void SetupWithData(const N7::Data::ChapterNode* progress, const N7::Data::MasterChapterData& master);
    void NameRequirement(int64_t episodeId);

    std::vector<engine::Tween> reqLabelTween;
};

// An event in the carousel.
class BannerComponent : public ChapterView {
public:
    MEMBERS(BannerComponent, ChapterView)
    void Setup(const N7::Data::ChapterData& chapter) { Show(*chapter.MasterData(), chapter.end_at); }
};
