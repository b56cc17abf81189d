/*
 * Fills the pause screen from the stage's data and leaves the chapter name or title blank where
 * its row or value is absent.
 */
#include "battle/hud/PauseBoard.h"

#include "app/text/Format.h"
#include "data/master/QuestTables.h"
#include "engine/scene/Node.h"

using namespace N7::Data;

namespace Battle {

COMPONENT(PauseBoard)

void PauseBoard::SetupDialog(const StageData& stage, int64_t pagenum, Row<MasterChapterData> chapter) {
    const auto row = stage.MasterData();
    chapterName->text = chapter ? chapter->name.value_or("") : "";
    stageName->text = Format("{0}. {1}", pagenum, row ? row->title.value_or("") : "");
    // Stars past the count are switched off too, so a count of 2 after 3 darkens the third.
    for (int star = 0; star < std::ssize(stars); ++star)
        stars[star]->SetActive(star < stage.StarCount());
}

void PauseBoard::SetStaminaUsage(int stamina, const EpisodeData&, const StageData&) {
    staminaUsage->text = std::to_string(stamina);
}

}  // namespace Battle
