/*
 * Plays a cut-in as a bare wait: `end` follows after CutinSeconds, whatever the cut-in holds.
 */
#include "battle/views/plain/PlainSkillView.h"

#include "engine/scene/Streams.h"

namespace Battle {

COMPONENT(PlainSkillView)

void PlainSkillView::PlayCutin(BattleObject&, const SkillCutin&, std::function<void()> end) {
    engine::Timer(CutinSeconds).Subscribe(this, std::move(end));
}

}  // namespace Battle
