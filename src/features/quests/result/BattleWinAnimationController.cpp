/*
 * Puts the winners on the stage and moves them as the clip demands. Setup has to come before
 * OnStart, which dresses a figure for each filled place and collects its animator; the setters
 * then act on the collected ones.
 */
#include "features/quests/result/BattleWinAnimationController.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "ui/figures/Puppet.h"

COMPONENT(BattleWinAnimationController)

void BattleWinAnimationController::OnStart() {
    const auto& others = bap.OtherCardImageIDs;
    // Lined up with the places: others[2], the guest's, stands at 3 and the partner's at 4.
    const std::array cards{bap.MvpCharacterCardImageID, others[0], others[1], others[2],
                           bap.MvpCharacterPairCardImageID};
    for (size_t place = 0; place < bap.CharactersIDArray.size(); ++place) {
        engine::Node& figure = *charaModelRoot.at(place);
        const int32_t character = bap.CharactersIDArray[place];
        figure.SetActive(character != 0);
        // The animator of an empty place is not collected, so the setters pass it over.
        if (character == 0)
            continue;
        figure.Get<Puppet>()->Show(character);
        figure.Get<Puppet>()->DressLikeCard(cards[place]);
        charactersModelAnimator.push_back(figure.Get<engine::Animator>());
    }
    CharaMotionBoolOnSetter("flip");
    CharaMotionBoolOnSetter("run");
}

void BattleWinAnimationController::CharaMotionBoolOnSetter(const std::string& name) {
    for (const auto& animator : charactersModelAnimator)
        animator->SetBool(name, true);
}

void BattleWinAnimationController::CharacMotionBoolOffSetter(const std::string& name) {
    for (const auto& animator : charactersModelAnimator)
        animator->SetBool(name, false);
}

void BattleWinAnimationController::charaMotionTriggerSetter(const std::string& name) {
    for (const auto& animator : charactersModelAnimator)
        animator->SetTrigger(name);
}

void BattleWinAnimationController::CharacterPositionSetter() {
    constexpr float Middle = 0, Beside = 330;
    const auto& ids = bap.CharactersIDArray;
    // Without a partner the first one stands in the middle. The spot beside goes to the next
    // winner there is: ids of {7, 0, 9, 4, 0} put place 2 at 330, while {7, 0, 0, 4, 0} bring the
    // guest from place 3 there.
    if (ids[4] == 0)
        SlideXTo(charaModelRoot[0], Middle, 0);
    if (ids[1] == 0)
        SlideXTo(charaModelRoot[2], Beside, 0);
    else if (ids[2] == 0)
        SlideXTo(charaModelRoot[1], Beside, 0);
    if (ids[1] == 0 && ids[2] == 0)
        SlideXTo(charaModelRoot[3], Beside, 0);
}
