#pragma once

#include "battle/skills/SkillTypes.h"
#include "battle/views/ISkillView.h"

// The part that shows a cut-in.
namespace Battle::PartCutin {

// The part's name is "skill name,icon,card id,cut-scene id". Fields may be left off from the end; the card is
// then the user's own, and there is no cut-scene.
SkillCutin Read(BattleObject& user, const SkillPartInfo& part);
// The same for any user: `ownCard` and `ownCutscene` stand in for what the name leaves to him.
SkillCutin Read(std::string_view name, int64_t ownCard = 0, int ownCutscene = 0);

// The battle stands still from now until half a second after the cut-in.
void PlayCutin(BattleObject& user, const SkillPartInfo& part);

}  // namespace Battle::PartCutin
