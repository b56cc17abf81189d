/*
 * Shows one of two icons: the beginner's or the usual one.
 */
#include "features/home/MissionButton.h"

namespace N7::Home {

COMPONENT(MissionButton)

void MissionButton::SetBeginner(bool isBeginner) {
    beginnerIcon->SetActive(isBeginner);
    icon->SetActive(!isBeginner);
}

}  // namespace N7::Home
