/*
 * Answers questions about the chosen stage and about leader skills for several sortie screens, and
 * switches the board on which a pair is shown. The stage is read from the sortie record at each
 * call, so the answers follow the player's choice and nothing is cached here. A leader skill
 * travels as a table row that may be empty; the functions that take one accept that and show
 * nothing.
 */
#include "features/quests/sortie/SortieParts.h"

#include "app/text/StringUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/master/SkillTables.h"
#include "data/player/SortieRecord.h"
#include "features/common/SkillInfoDisplay.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

using namespace N7::Data;

COMPONENT(DeckSlotItem)

namespace N7::Sortie {
namespace {

constexpr int LongestSkillName = 12;

void Fill(SkillInfoDisplay& display, const LeaderSkill& skill) {
    display.SetData(SkillCategory::Leader, skill->ReplaceInfo(skill->name, 1),
                    skill->ReplaceInfo(skill->detail, 1), 0, Element::All);
}

}  // namespace

const StageData& ChosenStage() {
    return SortieRecord::Get().battle.quest;
}

// The record tells whether the chapter is to be sought among the events. A stage without a table
// row gives an empty chapter.
Row<MasterChapterData> ChosenChapter() {
    const auto stage = ChosenStage().MasterData();
    return stage ? MasterDataStore::GetChapterData(stage->chapter_id, SortieRecord::Get().IsEvent())
                 : nullptr;
}

// Dereferences the chapter untested, as IsSpecialEvent does: call them when the chosen stage has a
// chapter in the tables.
bool IsDailyDungeon() {
    return ChosenChapter()->EventType() == StoryEventType::DailyDungeon;
}

bool IsSpecialEvent() {
    return ChosenChapter()->special_event == 1;
}

void ShowEnemyElements(const std::vector<engine::Ref<Utils::ImageSwapper>>& icons) {
    const auto stage = ChosenStage().MasterData();
    const int32_t elements[] = {stage->element_1, stage->element_2, stage->element_3};
    for (size_t i = 0; i < std::min(icons.size(), std::size(elements)); ++i) {
        // A negative number means that the place is unused. For 2, 0 and -1 the first two icons
        // show pictures 2 and 0, and the third is hidden. Here 0 is a valid picture, and nothing
        // is subtracted.
        icons[i]->node->SetActive(elements[i] >= 0);
        icons[i]->SetIndex(elements[i]);
    }
}

LeaderSkill LeaderSkillOf(const CardData& card) {
    // A blank card has no table row to ask, so master_id is tested first. An id of 0 or less means
    // that the card has no leader skill.
    const int64_t id = card.master_id == 0 ? 0 : card.MasterData()->leader_skill_id;
    return id > 0 ? MasterDataStore::GetPassiveSkillData(id) : LeaderSkill();
}

std::string ShortName(const LeaderSkill& skill) {
    return skill ? Utils::StringUtil::LimitString(OrEmpty(skill->name), LongestSkillName) : "";
}

// Nobody waits for the dialog, so the callback keeps its own copy of the skill instead of a
// reference to the argument.
void OpenLeaderSkill(const LeaderSkill& skill) {
    if (skill)
        Dialog<SkillInfoDisplay>(ModalCreatorTemplatesName::SkillDetailsDialog,
                                 [skill](SkillInfoDisplay& display) { Fill(display, skill); });
}

void OpenGuestSkill(const LeaderSkill& skill) {
    if (skill)
        Dialog<SkillInfoDisplay>(ModalCreatorTemplatesName::SkillDetailsDialog,
                                 [skill](SkillInfoDisplay& display) {
                                     Fill(display, skill);
                                     display.friendSkillNotice->SetActive(true);
                                 });
}

}  // namespace N7::Sortie

void DeckSlotItem::SetStory(int id) {
    // The size is taken as a signed number, so that a negative id is compared correctly. With five
    // pictures, 0 to 4 are accepted; anything else keeps the present board.
    if (StoryType && id >= 0 && id < std::ssize(StorySpites))
        StoryType->sprite = StorySpites[id];
}

void DeckSlotItem::SetEnable(bool enable) {
    // Gathered once and then kept, so texts added below the node later are not switched. If none
    // were found, the next call looks again.
    if (childText.empty())
        for (engine::Text* text : node->GetAllInChildren<engine::Text>(true))
            childText.emplace_back(text);
    if (StoryType)
        StoryType->node->SetActive(enable);
    for (const auto& slot : AccessorySlot)
        slot->SetActive(enable);
    if (SkillBase)
        SkillBase->SetActive(enable);
    // A text may have gone since it was gathered, so each reference is tested before use.
    for (const auto& text : childText)
        if (text)
            text->node->SetActive(enable);
}
