#pragma once

#include <set>

#include "data/api/Quests.h"
#include "data/player/BattleData.h"
#include "data/player/ContinueData.h"

namespace N7::Data {

// Where the player stands on the map of a chapter.
struct SelectQuestCache {
    int page = 0;
    int64_t charaLocQuestId = -1;  // the stage under the figure's feet; -1: none
    int difficulty = 0;
};

// The one memory of a sortie: which stage the player has chosen, who goes, and what came of it. It outlives
// scenes and battles. Everybody may read it, but it changes only by the steps of a sortie:
//
//     Choose    a stage on the map; then the party and the supporter
//     SetOut    he has agreed, or wants a rematch
//     Begin     the server has opened the battle
//     Resume    a battle from the snapshot goes on instead
//     Win, End  the server knows how it went
//     Tell      the map takes what the victory has brought
//
// DataStore::TheBattleData() and DataStore::StoryResultData() are parts of it.
class SortieRecord {
public:
    static const SortieRecord& Get();

    BattleData battle;  // its `quest` stays as it was before the battle, for the map to compare with
    std::set<int64_t> open;  // the stages that he could play then; of a chapter not looked at yet, the first
    std::optional<SelectQuestCache> position;  // where it was chosen; none for a battle from before a restart
    std::optional<bool> showsStories;          // the player's own answer for the chosen stage
    bool skipsStories = false;                 // what he has set out with
    bool isRematch = false;                    // nobody comes along then
    engine::Shared<StoryResultData> result;    // of the latest victory, until the map tells of it
    // Since a map was last built. The latest result alone does not tell what those before it have opened.
    int unseenVictories = 0;
    // A battle may have counted without a result at hand, as when a reply was lost or the rematch was.
    bool isMapOutdated = false;

    // The chapter whose map opens next: the list and the banners choose it, and a sortie leads back to its
    // own.
    static int64_t& SelectedChapterId();

    bool IsEvent() const { return battle.quest.clientEventFlag; }
    // Calls `use` with the StoryCalls or the EventCalls, whichever the chosen stage needs.
    template <class Use>
    static auto WithCalls(Use use) {
        return Get().IsEvent() ? use(Entities::EventCalls()) : use(Entities::StoryCalls());
    }

    // --- The steps
    static void Choose(StageData stage, EpisodeData episode = {}, ChapterData chapter = {},
                       std::optional<SelectQuestCache> position = {});
    static void ChooseParty(int64_t deckId);
    static void ChooseSupporter(engine::Shared<FriendPropertyData> supporter);  // nobody when empty
    static void ChooseStories(bool areShown);
    static void SetOut(bool skipsStories);
    static void SetOutAgain();
    static void Begin(int64_t transactionId, const StageData& stage);
    static void Resume(const ContinueData& saved, const Entities::ITransactionUpdate& setUp);
    static void Win(StoryResultData result);
    // A rematch leaves the stage to the victory before it, of which the map has yet to tell.
    static void End();
    static engine::Shared<StoryResultData> Tell();
    static void TellMapIsBuilt();
    // Nothing is left: the player is another one, or has only been taught.
    static void Forget();

private:
    static SortieRecord& Own();

    int64_t selectedChapterId = 0;
};

}  // namespace N7::Data
