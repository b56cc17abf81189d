/*
 * Plays the common button sound at the slider's volume on release; the slider must be on the same
 * node.
 */
#include "ui/widgets/VolumeSample.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/controls/Slider.h"

COMPONENT(VolumeSample)

void VolumeSample::OnPointerUp(const engine::PointerEvent&) {
    using namespace N7::Sound;
    Conductor::PlaySample(SEList::system_se_common_button, node->Get<engine::Slider>()->Get());
}
