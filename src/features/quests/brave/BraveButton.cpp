/*
 * Keeps a single flag that the buttons share and mirrors it in the badge: showing raises it, a
 * press lowers it, and a button created in between reads it to set its own badge.
 */
#include "features/quests/brave/BraveButton.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/controls/Button.h"
#include "engine/scene/World.h"

COMPONENT(BraveButton)

namespace {
engine::Global<bool> hasNews;
}

bool& BraveButton::availableBadge() {
    return *hasNews;
}

void BraveButton::OnStart() {
    node->Get<engine::Button>()->Clicked().Subscribe(this, [this] { OnClick(); });
}

void BraveButton::OnClick() {
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_open);
    HideBadge();
}

void BraveButton::ShowBadge() {
    badge->SetActive(availableBadge() = true);
}

void BraveButton::HideBadge() {
    badge->SetActive(availableBadge() = false);
}
