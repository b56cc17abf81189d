#pragma once

#include <vector>

#include "data/master/BaseMasterData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "ui/widgets/BaseImageChanger.h"

// What the pages of supporters and of parties share, and the result tells of the chosen stage.

namespace N7::Data {
struct CardData;
struct MasterChapterData;
struct MasterPassiveSkillData;
struct StageData;
}  // namespace N7::Data

namespace N7::Sortie {

using LeaderSkill = Data::Row<Data::MasterPassiveSkillData>;

// The stage that the player has chosen on the map, and its chapter, which is empty when the tables lack it.
const Data::StageData& ChosenStage();
Data::Row<Data::MasterChapterData> ChosenChapter();
bool IsDailyDungeon();
bool IsSpecialEvent();

// Of the chosen stage. An icon's pictures go by the number of the element.
void ShowEnemyElements(const std::vector<engine::Ref<Utils::ImageSwapper>>& icons);

LeaderSkill LeaderSkillOf(const Data::CardData& card);  // empty when it has none
std::string ShortName(const LeaderSkill& skill);
void OpenLeaderSkill(const LeaderSkill& skill);
// With the notice that it does not work.
void OpenGuestSkill(const LeaderSkill& skill);

}  // namespace N7::Sortie

// A pair in a row, on a board of one of several looks.
class DeckSlotItem : public engine::Component {
public:
    engine::Ref<engine::Image> StoryType;  // may be missing
    std::vector<engine::Sprite> StorySpites;
    std::vector<engine::Ref<engine::Node>> AccessorySlot;
    engine::Ref<engine::Node> SkillBase;  // may be missing
    MEMBERS(DeckSlotItem, Component, StoryType, StorySpites, AccessorySlot, SkillBase)

    void SetStory(int id);  // ignores what is not in the list
    // Board, charms, skill and all texts that were there at the first call.
    void SetEnable(bool enable);

private:
    std::vector<engine::Ref<engine::Text>> childText;
};
