/*
 * Plays the club cut-ins by setting sprites, sounds and animator parameters for the pair of a
 * slot. Cast has to come before StartAnimation, because it fills the character ids that the start
 * reads. In the spoken scenes an animation event starts the voice, and the callback given to Speak
 * fires the "Spoken" trigger that moves the animator on. The end event then hides the animator's
 * node.
 */
#include "features/club/CutIns.h"

#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SoundUtil.h"
#include "data/master/ClubTables.h"
#include "engine/base/Time.h"
#include "scenario/files/ScenarioCommonResourceManager.h"

namespace N7::ClubWorking {

using Sound::Conductor;

namespace {
constexpr auto DepartureCue = "system_se_042", HomecomingCue = "system_se_005", BigHitCue = "system_se_023";
}

COMPONENT(StartAnimCtrl)
COMPONENT(ProgressAnimCtrl)
COMPONENT(CompleteAnimCtrl)

void BaseClubAnimationController::Cast(Data::ClubWorkingSlotData& slot) {
    leftCharaId = slot.GetPrimaryCharaId();
    rightCharaId = slot.GetSecondaryCharaId();
    SetupBg(Data::OrEmpty(slot.GetOrderMasterData()->background));
}

void BaseClubAnimationController::SetupBg(const std::string& path) {
    // An order without a background keeps the picture of the layout, and bgPath stays empty.
    if (path.empty())
        return;
    bgPath = path;
    bg->sprite = ScenarioCommonResourceManager::Instance()->GetBG(path);
}

void BaseClubAnimationController::OnDestroy() {
    // bgPath is filled only where GetBG was asked for a picture, so a scene without its own
    // background unloads nothing.
    if (!bgPath.empty())
        ScenarioCommonResourceManager::Instance()->UnloadAssetBundle("scenario_common/" + bgPath);
}

void BaseClubAnimationController::ShowPair() {
    leftImg->sprite = GameResourceManager::Instance()->GetSDCharacterImage(leftCharaId);
    rightImg->sprite = GameResourceManager::Instance()->GetSDCharacterImage(rightCharaId);
}

void BaseClubAnimationController::VaryMotion() {
    rootCtrl->SetInt("Normal_Type", engine::Random::Range(0, 2));
}

void SpokenAnimCtrl::StartAnimation() {
    ShowPair();
    // The text is taken once, so a caller has to set message before the start.
    messageTxt->text = message;
    motionEvt->onEnd.Subscribe(this, [this] { rootCtrl->node->SetActive(false); });
}

void SpokenAnimCtrl::PlayVoice() {
    // Both branches go on through this one step, so a scene without a voice id can't get stuck
    // waiting for "Spoken". WhenAlive guards against a voice that ends after the scene is gone.
    auto goOn = engine::WhenAlive(this, [this](auto...) {
        voiceIndex = -1;
        rootCtrl->SetTrigger("Spoken");
    });
    if (message_voice_id.empty())
        goOn("");
    else
        voiceIndex = Sound::SoundUtil::Speak(message_voice_id, goOn);
}

void SpokenAnimCtrl::OnDestroy() {
    // Stops a voice cut off by a skip. The index is back at -1 once the voice has ended, so a
    // finished one isn't stopped again.
    if (voiceIndex >= 0)
        Conductor::StopVOICE(voiceIndex);
    BaseClubAnimationController::OnDestroy();
}

engine::Stream<int> StartAnimCtrl::When(StartProgess moment) const {
    // The clip reports plain numbers, and the enum values must equal them: 100 passes for
    // BeginToClose, 200 for PlayVoice.
    return motionEvt->onProgress.Where([moment](int number) { return number == static_cast<int>(moment); });
}

void StartAnimCtrl::StartAnimation() {
    SpokenAnimCtrl::StartAnimation();
    rootCtrl->SetInt("Left_Chara_ID", static_cast<int>(leftCharaId));
    rootCtrl->SetInt("Right_Chara_ID", static_cast<int>(rightCharaId));
    VaryMotion();
    Conductor::PlaySE(DepartureCue);
    When(StartProgess::PlayVoice).Subscribe(this, [this] { PlayVoice(); });
}

void ProgressAnimCtrl::StartAnimation() {
    ShowPair();
    // These names end in "Id", where the other two cut-ins have "ID". The animator is addressed by
    // name, so keep each spelling as it is.
    rootCtrl->SetInt("Left_Chara_Id", static_cast<int>(leftCharaId));
    rootCtrl->SetInt("Right_Chara_Id", static_cast<int>(rightCharaId));
    VaryMotion();
}

void CompleteAnimCtrl::StartAnimation() {
    SpokenAnimCtrl::StartAnimation();
    // Both are cleared first, so that only the trigger named by rootTrigger is left pending.
    rootCtrl->ClearTrigger("Good");
    rootCtrl->ClearTrigger("Normal");
    rootCtrl->SetTrigger(rootTrigger);
    // Anything other than exactly "Good" gets the homecoming cue.
    Conductor::PlaySE(rootTrigger == "Good" ? BigHitCue : HomecomingCue);
    leftCtrl->SetInt("Level", level);
    rightCtrl->SetInt("Level", level);
    leftCtrl->SetInt("Left_Chara_ID", static_cast<int>(leftCharaId));
    rightCtrl->SetInt("Right_Chara_ID", static_cast<int>(rightCharaId));
    motionEvt->onStart.Subscribe(this, [this] { PlayVoice(); });
}

}  // namespace N7::ClubWorking
