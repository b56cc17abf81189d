/*
 * Fills the dialogs that follow a clear. The clear dialog has two forms under one heading:
 * SetupData lists rewards and returns those that found a line, SetupDataStage names the stage that
 * has opened. Each form switches the other's part off, so the same prefab serves both. Names are
 * looked up in the master data and fall back to an empty text when the chapter or episode is
 * unknown.
 */
#include "features/quests/dialogs/StageClearDialog.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/master/AdventureTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"
#include "ui/figures/EffectCreator.h"

using namespace N7::Data;
using N7::Utils::TextData;

COMPONENT(ClearRewardItem)
COMPONENT(StageClearDialog)
COMPONENT(NewMemoryDialog)

namespace {

std::string ChapterNameOf(const AbstractMasterStageData& stage) {
    // Chapter ids are looked up together with InEventTree, which tells whether the stage belongs
    // to the event tree; the episode below is found the same way.
    const auto chapter = MasterDataStore::GetChapterData(stage.chapter_id, stage.InEventTree());
    return chapter ? chapter->name.value_or("") : "";
}

std::string EpisodeNameOf(const AbstractMasterStageData& stage) {
    const auto episode = MasterDataStore::GetEpisodeData(stage.episode_id, stage.InEventTree());
    return episode ? episode->name.value_or("") : "";
}

// Values other than 1 and 2 are named as normal, so 0 needs no case of its own.
const std::string& NameOfDifficulty(int difficulty) {
    using enum TextData::IDs;
    return TextData::Get(difficulty == 1   ? Stage_Difficulty_Hard
                         : difficulty == 2 ? Stage_Difficulty_ExtraHard
                                           : Stage_Difficulty_Normal)
        .text;
}

// The three types draw on three sets of rewards: all stars, the finished stage and, for the
// remaining QuestFinished, the score.
StageRewards RewardsOf(const AbstractMasterStageData& stage, ClearType type) {
    if (type == ClearType::MaxStarClear)
        return AllStarsRewardsOf(stage);
    return type == ClearType::StageClear ? FinishedRewardsOf(stage) : ScoreRewardsOf(stage);
}

}  // namespace

void ClearRewardItem::Setup(const std::string& first, const std::string& second) {
    firstLabel->text = first;
    secondLabel->text = second;
}

void ClearRewardItem::SetupItem(const StageReward& reward) {
    const Thumbnail shown = CreateThumbnail(reward.category, reward.contentId, itemIcon.get());
    // Some rewards bring a thumbnail node of their own. The others yield just a record, which a
    // plain item thumbnail then draws, fitted to the icon's place.
    if (!shown.node) {
        ItemThumbnail& plain = ItemThumbnail::Create(itemIcon.get());
        plain.SetData(shown.record);
        FitThumbnail(*plain.node);
    }
    Setup(shown.name, Format("x{0}   {1}", reward.quantity, shown.description));
    // Must follow Setup, which overwrites the first label; the title's name is appended to what
    // stands there.
    if (reward.category == ItemCategory::RecordTitle)
        firstLabel->text += " " + MasterDataStore::GetRecordTitleData(reward.contentId)->name.value_or("");
}

void StageClearDialog::OnStart() {
    N7::EffectCreator::CreateSDCharacter(character.get())->SetHappy();
    N7::Sound::Conductor::PlaySignal(N7::Sound::SEList::system_se_005);
}

// QuestFinished shares the heading of StageClear; MaxStarClear alone has its own.
void StageClearDialog::ShowHeading(const Stage& stage, ClearType type) {
    stageClearText->SetActive(type != ClearType::MaxStarClear);
    maxStarClearText->SetActive(type == ClearType::MaxStarClear);
    chapterNumber->text = ChapterNameOf(stage);
    chapterName->text = EpisodeNameOf(stage);
}

std::vector<StageReward> StageClearDialog::SetupData(const Stage& stage, ClearType type) {
    ShowHeading(stage, type);
    stageComponent->SetActive(false);
    itemComponent->SetActive(true);
    std::vector<StageReward> shown;
    for (const StageReward& reward : RewardsOf(stage, type))
        if (!reward.IsEmpty() && shown.size() < itemReward.size())
            shown.push_back(reward);
    for (size_t i = 0; i < itemReward.size(); ++i) {
        // Lines beyond the rewards are hidden: with two rewards and three lines, the third goes
        // dark and is not set up.
        itemReward[i]->node->SetActive(i < shown.size());
        if (i < shown.size())
            itemReward[i]->SetupItem(shown[i]);
    }
    // The caller acts on this list, so a reward without a line gets no follow-up such as an offer
    // to read.
    return shown;
}

// The heading speaks of the stage just cleared, the line below of the one that opened. The
// difficulty follows the episode in brackets, since the same episode name may stand for several
// difficulties.
void StageClearDialog::SetupDataStage(const Stage& prev, const Stage& opened, ClearType type) {
    ShowHeading(prev, type);
    stageComponent->SetActive(true);
    itemComponent->SetActive(false);
    stageReward->Setup(ChapterNameOf(opened),
                       Format("{0} ({1})", EpisodeNameOf(opened), NameOfDifficulty(opened.difficulty)));
}

// An unknown id falls back to the first book in the master data; if there are no books, the title
// stays as it was.
void NewMemoryDialog::SetupData(int64_t id) {
    if (const auto book = MasterDataStore::GetAdventureData(id))
        SetName(book->name.value_or(""));
    else if (const auto books = MasterDataStore::GetAdventureData(); !books.empty())
        SetName(books.front()->name.value_or(""));
}
