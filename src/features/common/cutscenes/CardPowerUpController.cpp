/*
 * Fills and steers the cooking cut-scene from the values in cpup. OnStart reads them once to set
 * pictures, texts and the effect, so they must be in place before it runs. After that the voice
 * and trigger methods move the animators along, and SkipAnimation jumps ahead to the end state.
 * The flag appearEnhanceItem records that the dish has been reached, by skipping or through
 * AppearEnhanceItem.
 */
#include "features/common/cutscenes/CardPowerUpController.h"

#include "app/device/SystemUtil.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"

COMPONENT(CardPowerUpParameter)
COMPONENT(CardPowerUpController)

using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Sound::SoundUtil;
using N7::Utils::ResourceUtil;

namespace {

constexpr int64_t roomItemImages = 32000;  // and the item's number
constexpr int roomItems = 2;

// What fills a part of the stage is drawn large for it, if anybody has; else as in lists.
engine::Sprite OnStage(int64_t item) {
    const auto large = engine::Sprite::Find(Format("Effects/Textures/meal_{0}", item));
    return large ? large : ResourceUtil::GetItemSprite(item);
}

}  // namespace

void CardPowerUpController::SetupAspectView() {
    N7::Utils::SystemUtil::SetupAspectView(scalingCanvas.get());
}

void CardPowerUpController::OnStart() {
    if (debugFlag)
        SetSampleDate();
    else
        ShowPictures();
    // Runs in the preview too, so it must stay after the sample data is set.
    ObjectInitializer();
}

void CardPowerUpController::ShowPictures() {
    cookCharaImage->sprite = GetSdCharaImage(cpup->SDcharacter1ID);
    customerCharaImage->sprite = GetSdCharaImage(cpup->SDcharacter2ID);
    noodleImage->sprite = OnStage(cpup->NoodleID);
    noodleSourceImage->sprite = ResourceUtil::GetItemSprite(cpup->NoodleSourceID);
}

void CardPowerUpController::ObjectInitializer() {
    // The usual effect needs exactly 0, the other 1 or more. The list must hold at least two
    // nodes, or at() throws.
    successEffect.at(0)->SetActive(cpup->SuccesType == 0);
    successEffect.at(1)->SetActive(cpup->SuccesType >= 1);
    character1Comment->text = cpup->Character1Comment;
    character2Comment->text = cpup->Character2Comment;
    noodleNameText->text = cpup->NoodleName;
    // ObjectID 1 looks for picture 32001 and 2 for 32002; other values hide the image.
    const bool hasObject = cpup->ObjectID >= 1 && cpup->ObjectID <= roomItems;
    objectImage->node->SetActive(hasObject);
    if (hasObject)
        objectImage->sprite = OnStage(roomItemImages + cpup->ObjectID);
}

bool CardPowerUpController::SkipAnimation() {
    // The first call sets the flag and skips; a later one returns false. So does the first call if
    // AppearEnhanceItem has already run.
    if (std::exchange(appearEnhanceItem, true))
        return false;
    Conductor::StopVOICE(cpup->character1VoiceId);
    node->Get<engine::Animator>()->PlayFrom("end", 0.05f);
    return true;
}

void CardPowerUpController::Voice1On() {
    // The end of this voice line is what moves the animation on. Without a voice id, nothing is
    // spoken and NextAnimation is not called from here.
    if (!cpup->character1VoiceId.empty())
        SoundUtil::Speak(cpup->character1VoiceId,
                         engine::WhenAlive(this, [this](const std::string&) { NextAnimation(); }));
}

void CardPowerUpController::Voice2On() {
    if (!cpup->character2VoiceId.empty())
        SoundUtil::Speak(cpup->character2VoiceId);
}

void CardPowerUpController::NextAnimation() {
    node->Get<engine::Animator>()->SetTrigger("end");
}

void CardPowerUpController::SuccesTextAnimationTriggerSetter() {
    const bool bigHit = cpup->SuccesType >= 1;
    succesTextAnicon->SetTrigger(bigHit ? "good" : "normal");
    Conductor::PlaySE(bigHit ? SEList::system_se_050 : SEList::system_se_042);
}
