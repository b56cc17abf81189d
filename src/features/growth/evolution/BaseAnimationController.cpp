/*
 * Plays the cut-scene between an old card and its evolved form, then hands the same data back to
 * the evolution screen. OnLoaded stores the ids and marks before it prepares the pictures, the
 * model and the rank marks. From then on the Animator's clips drive the scene through the actions,
 * and the subclasses decide how many marks there are and which clip is the last. Input stays
 * locked from the start until the scene is left.
 */
#include "features/growth/evolution/BaseAnimationController.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::Evolution {

using Scene::ScenePathList;
using Scene::SceneTransfer;
using UI::FullScreenTap;

namespace {

constexpr std::array commonBundles{"battle/character_common", "battle/model_common"};
// Far enough off to keep the marks out of sight while they stay active; LightNewMark brings them
// back to the origin.
constexpr engine::Vec2 outOfView{3000, 3000};

}  // namespace

COMPONENT(EvolutionAnimationContoller)
COMPONENT(LimitBreakAnimationContoller)

void BaseAnimationController::OnLoaded(const std::any& data) {
    CutsceneControllrtBase::OnLoaded(data);
    const auto* evolved = Scene::Handed<AnimationData>(data);
    // Without card data there is nothing to play, so the evolution screen is loaded plainly.
    // Neither the lock nor the ids have been set at this point.
    if (!evolved) {
        SceneTransfer::LoadSceneSingle(ScenePathList::CardEvolution, {}, {}, false);
        return;
    }
    engine::LogInfo("Anim Evolution ----");
    engine::LogInfo("before evo : " + evolved->OldCard->ToString());
    engine::LogInfo("after evo : " + evolved->Card->ToString());
    Sound::Conductor::PlayBGM("bgm_evolution", 0);
    // Must come before Setup, which reads CharacterID and marks.
    Initialize(*evolved);
    Setup(*evolved);
}

void BaseAnimationController::Lock() {
    backKeyLock.emplace();
    FullScreenTap::ON(true);
}

void BaseAnimationController::Unlock() {
    backKeyLock.reset();
    FullScreenTap::OFF();
}

void BaseAnimationController::Initialize(const AnimationData& data) {
    Lock();
    FullScreenTap::OnTapObservable().Subscribe(this, [this] { OnTap(); });
    // The data is captured by value, because the callback runs long after the reference given to
    // OnLoaded may have ended. Passing it on makes the evolution screen open on the result.
    NextPageCallback = [this, data] {
        Unlock();
        SceneTransfer::LoadSceneSingle(ScenePathList::CardEvolution, {}, data, false);
    };
    cardMasterId = data.Card->master_id;
    CharacterID = data.Card->MasterData()->character_id;
    marks = MarksOf(data);
}

void BaseAnimationController::Setup(const AnimationData& data) {
    GameResourceManager& resources = *GameResourceManager::Instance();
    for (const char* bundle : commonBundles)
        resources.LoadAssetBundle(bundle);
    CharacterModelLoad(CharaModelPos.get(), 1, CharacterID);
    // Equal image ids mean that the card keeps its picture: the same kind of image is loaded for
    // both sides and the frame stays hidden. A new picture is loaded in full size and gets the
    // frame of its rarity.
    const int64_t before = data.OldCard->MasterData()->image_id, after = data.Card->MasterData()->image_id;
    beforeCardImage->sprite = resources.GetCardCharacterImage(before);
    afterCardImage->sprite =
        after == before ? resources.GetCardCharacterImage(after) : resources.GetCardFullSizeImage(after);
    afterCardFrame->node->SetActive(after != before);
    afterCardFrame->SetIndex(
        Data::ConstsSettings::Rarity2Index(static_cast<Data::CardRarity>(data.Card->MasterData()->rarity)));
    if (after == before) {
        // The figure stays where it stood, as large as it was.
        afterCardImage->node->SetAt(beforeCardImage->node->At());
        afterCardImage->node->SetSize(beforeCardImage->node->Size());
    }
    cardBgEffect->SetActive(false);
    cardKirakira->SetActive(false);
    SetupMarks();
}

void BaseAnimationController::SetupMarks() {
    // Marks below `fresh` are lit from the start. With shown = 4 and fresh = 1, four frames
    // appear, mark 0 is lit, and mark 1 waits for LightNewMark. The Animators are switched off so
    // that no effect plays early.
    rankEffectRootPos->SetAt(outOfView);
    for (int i = 0; i < std::ssize(rankMarkFrames); ++i) {
        rankMarkFrames[i]->SetActive(i < marks.shown);
        rankMarkEffects.at(i)->Get<engine::Animator>()->SetEnabled(false);
        rankMarkImages.at(i)->SetActive(i < marks.fresh);
    }
}

void BaseAnimationController::LightNewMark() {
    // A clip may call this although no card was handed over; the id is then still 0.
    if (cardMasterId == 0)
        return;
    rankEffectRootPos->SetAt({});
    // A `fresh` of -1 means that no mark lights up, but the voice still plays.
    if (marks.fresh >= 0 && marks.fresh < std::ssize(rankMarkEffects)) {
        rankMarkEffects[marks.fresh]->Get<engine::Animator>()->SetEnabled(true);
        rankMarkImages.at(marks.fresh)->SetActive(true);
    }
    Sound::SoundUtil::PlayEvolutionVoice(cardMasterId);
}

void BaseAnimationController::AnimatorTrigger(const std::string& triggerName) {
    node->Get<engine::Animator>()->SetTrigger(triggerName);
}

void BaseAnimationController::OnUpdate() {
    // Adds a fixed angle on each update, so the speed of the turn follows the frame rate.
    parFlower->SetRotation({0, 0, parFlower->Rotation().z + parFlowerRollSpeed});
}

void BaseAnimationController::OnTap() {
    // Both tests are needed: MotionEnd may have been called by an earlier clip, and the last clip
    // may still be running.
    if (!isAnimEnd || node->Get<engine::Animator>()->ClipName() != LastClip())
        return;
    // Cleared first, so that a second tap cannot start the transition again.
    isAnimEnd = false;
    NextPage();
}

void BaseAnimationController::OnUnload(TRANSITION_TYPE kind) {
    // Also covers leaving by another way than a tap. After a tap the lock is already empty, and
    // resetting it again changes nothing.
    Unlock();
    GameResourceManager& resources = *GameResourceManager::Instance();
    resources.UnloadAssetBundle(::Format("battle/model_{0:00}", CharacterID));
    for (const char* bundle : commonBundles)
        resources.UnloadAssetBundle(bundle);
    CutsceneControllrtBase::OnUnload(kind);
}

EvolutionAnimationContoller::Marks EvolutionAnimationContoller::MarksOf(const AnimationData& data) const {
    const int most = data.OldCard->MasterData()->EvolutionMaxIndex(false);
    // The level counts from 1 and the first rank brings no mark. Level 3 gives rank 2 and fresh 1,
    // the second mark. Level 1 gives fresh -1, as does a rank beyond the number of frames.
    const int rank = data.Card->MasterData()->evolution_level - 1;
    if (rank > most)
        engine::LogInfo("進化ランクが枠より大きいです");
    return {.shown = most, .fresh = rank > most ? -1 : rank - 1};
}

}  // namespace N7::Evolution
