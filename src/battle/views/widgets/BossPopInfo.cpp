#include "battle/views/widgets/BossPopInfo.h"

#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(BossPopInfo)

void BossPopInfo::SetShow(bool shown) {
    isWanted = shown;
    node->SetActive(shown);
}

// A badge that begins switched off is created by the call that first shows it.
void BossPopInfo::OnCreate() {
    SetShow(isWanted);
}

}  // namespace Battle
