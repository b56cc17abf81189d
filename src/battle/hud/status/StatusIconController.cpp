/*
 * Keeps one sign for each status present. When the manager's change number differs from the one
 * last seen, every kind is compared and its sign made or destroyed.
 */
#include "battle/hud/status/StatusIconController.h"

#include "battle/status/StatusManager.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(StatusIconController)

void StatusIconController::OnStart() {
    if (!statusMgr)
        statusMgr = node->GetInParents<StatusManager>();
    if (statusMgr)
        Compare();
}

void StatusIconController::OnUpdate() {
    if (statusMgr && statusMgr->NowUpdateIcon() != shownChanges)
        Compare();
}

void StatusIconController::Compare() {
    // The number is only read, not reset, so other watchers of the manager can see the same
    // change.
    shownChanges = statusMgr->NowUpdateIcon();
    for (int kind = 0; kind < StatusIcon::Count; ++kind)
        ChangeStatus(static_cast<StatusIcon::Icon>(kind));
}

void StatusIconController::ChangeStatus(StatusIcon::Icon icon) {
    engine::Ref<StatusIcon>& shown = icons[static_cast<int>(icon)];
    if (StatusIcon::IsPresent(icon, *statusMgr) == static_cast<bool>(shown))
        return;
    // `shown` isn't cleared here; the next comparison relies on it reading as empty.
    if (shown)
        return engine::Destroy(shown->node);
    shown = engine::Instantiate(iconPref, node);
    shown->node->SetActive(true);
    shown->ChangeIcon(icon);
}

}  // namespace Battle
