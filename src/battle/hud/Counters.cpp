/*
 * Turns the time left into a label and the number of boxes into a badge that swells for a moment.
 */
#include "battle/hud/Counters.h"

#include <algorithm>

#include "app/text/Format.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(TimerInfo)
COMPONENT(TreasureBox)

void TimerInfo::SetShow(bool flg) {
    node->SetActive(flg);
}

void TimerInfo::SetTime(float time) {
    lastTime = time;
    if (time <= 0)
        node->Get<engine::CanvasGroup>()->alpha = failedAlpha;
    // A time of 75.5 gives 1 minute, 15 seconds and 50 hundredths. Raising negative times to 0
    // first keeps the label at zero.
    const float left = std::max(time, 0.0f), seconds = std::floor(left);
    text->text = Format(labelFormat, std::floor(left / 60), std::fmod(seconds, 60.0f),
                        std::floor((left - seconds) * 100));
}

void TreasureBox::SetShow(bool flg) {
    node->SetActive(flg);
}

void TreasureBox::SetNum(int num) {
    badgeText->text = std::to_string(num);
    node->SetScale({1.3f, 1.3f, 1});
    engine::ScaleTo(node, 1, 0.3f).With(engine::Ease::OutBack);
}

}  // namespace Battle
