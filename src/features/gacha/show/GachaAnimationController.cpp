/*
 * Plays the show of a draw item by item, driven by animation clips and taps. OnLoaded turns the
 * result into gap, and Initialize sets the tree once and then the stage for the first item. From
 * there the clips call the public setters at their moments, while OnTap sets triggers according to
 * the running clip. EndButtonSetter raises nowCount, which decides what Current returns to the
 * setters, and after the last item the show leads to the result screen. gap must hold at least one
 * item before Initialize, since Current throws on an empty list.
 */
#include "features/gacha/show/GachaAnimationController.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/figures/CharacterModel.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::Gacha {

using Scene::ScenePathList;
using Scene::SceneTransfer;
using Sound::Conductor;
using Utils::ResourceUtil;

COMPONENT(CurtainManager)
COMPONENT(GachaAnimationController)

namespace {

// OnTap compares these with the running clip; Shown is only a prefix, so clips with different
// endings match it.
constexpr std::string_view Waiting = "GachaAnimation_1-1_ani", Entrance = "GachaAnimation_4-1_ani",
                           Shown = "GachaAnimation_5-1_";
constexpr int MusicFade = 300;
constexpr const char* commonBundles[] = {"battle/character_common", "battle/model_common"};

engine::Sprite Tree(int color) {
    return engine::Sprite::Find(Format("Effects/Textures/Tex_godTree_{0}", color));
}

bool IsFullSize(const GachaAnimationParameter::Item& item) {
    return item.rarity >= static_cast<int>(GachaCardRarity::SSR);
}

ArtId PortraitOf(const GachaAnimationParameter::Item& card) {
    return {IsFullSize(card) ? Art::CardFullSize : Art::CardCharacter, card.imageId};
}

// Rarities 4 and 5 share picture 4, and 6 takes picture 5.
engine::Sprite Lantern(int rarity) {
    return engine::Sprite::Find(
        Format("Effects/Materials/Mat_flowerPiece_{0}", GachaAnimationParameter::DisplayLevel(rarity)));
}

// An index outside the list hides all nodes, which is what -1 is used for.
void ShowOnly(const GachaAnimationController::Nodes& nodes, int index) {
    for (int i = 0; i < std::ssize(nodes); ++i)
        nodes[i]->SetActive(i == index);
}

void Empty(engine::Node& holder) {
    // The children are copied first, since destroying one may change the list being walked.
    for (engine::Node* child : std::vector(holder.Children().begin(), holder.Children().end()))
        engine::Destroy(child);
}

}  // namespace

std::string GachaAnimationController::OwnScene() const {
    return ScenePathList::GachaAnimation;
}

// Only a debug start in a scene of another name feeds the show from the file; other starts are
// left to the base.
void GachaAnimationController::OnStart() {
    if (!debugFlag || ScenePathList::IsEqualScene(node->GetScene(), OwnScene()))
        return CutsceneControllrtBase::OnStart();
    SetDebugData();
    Initialize();
}

void GachaAnimationController::SetDebugData() {
    const std::string reply = engine::Content::Read("resources/Json/Gacha/transaction_update.json");
    const auto results = engine::FromJson<GachaTransactionUpdateEntity>(reply).gacha_results;
    resultData = {results.animation, results.items};
    gap = GachaAnimationParameter(resultData);
}

void GachaAnimationController::OnLoaded(const std::any& data) {
    CutsceneControllrtBase::OnLoaded(data);
    const auto* result = Scene::Handed<GachaResultData>(data);
    // In debug a missing result is no error, because OnStart can supply one.
    if (!result && debugFlag)
        return;
    if (!result) {
        SceneTransfer::LoadSceneSingle(ScenePathList::Gacha);
        return;
    }
    resultData = *result;
    gap = GachaAnimationParameter(resultData);
    // A forced skip or a draw with nothing to show goes straight to the result, before the back
    // key is locked or a common bundle is loaded.
    if (forceSkipFlag || gap.items.empty())
        return ShowResult();
    backKeyLock.emplace();
    NextPageCallback = [this] { ShowResult(); };
    for (const char* bundle : commonBundles)
        GameResourceManager::Instance()->LoadAssetBundle(bundle);
    Initialize();
}

void GachaAnimationController::Initialize() {
    engine::LogDebug("The show begins: " + resultData.animation.ToString());
    UI::FullScreenTap::ON(true);
    UI::FullScreenTap::OnTapObservable().Subscribe(this, [this] { OnTap(); });
    ShowOnly(resultSSREffect, -1);
    ShowOnly(resultUREffect, -1);
    RarerityEffectSetter();
    Conductor::PlayBGM("bgm_gacha_a", MusicFade);
}

void GachaAnimationController::OnUnload(TRANSITION_TYPE transType) {
    CutsceneControllrtBase::OnUnload(transType);
    if (debugFlag)
        UI::FullScreenTap::OFF();
    // A charm's characterId stays 0, so it names no bundle; a card of character 7 gives
    // battle/model_07.
    for (const Item& item : gap.items)
        if (item.drawn.IsCard())
            GameResourceManager::Instance()->UnloadAssetBundle(
                Format("battle/model_{0:00}", item.characterId));
    for (const char* bundle : commonBundles)
        GameResourceManager::Instance()->UnloadAssetBundle(bundle);
}

// --- Setting the stage

void GachaAnimationController::RarerityEffectSetter() {
    // Effect 1 gives -1 and shows none, 2 shows the first node and 3 the second.
    ShowOnly(godTreeRareEffect, gap.EffectGodTreeEffect - 2);
    resultGodTreeObject->sprite = Tree(gap.EffectGodTreeColorEffect);
    EffectSetter();
}

void GachaAnimationController::EffectSetter() {
    const Item& item = Current();
    gachaAnicon->SetTrigger(item.drawn.curtain_color == 1 ? "curtain_1" : "curtain_2");
    Set5MessagesTransition();
    FlowerPieceColorSetter();
    // The burst starts in the initial rarity's look; FlowerParticleColorChanger later switches it
    // to the real one.
    FlowerParticleMaterialChanger(item.initialRarity);
    GetItemTypeSetter();
    ShowOnly(charaBirthPar, GachaAnimationParameter::DisplayLevel(item.rarity) - 1);
    newObject->SetActive(item.drawn.is_new);
    GetItemImageSetter();
    gachaAnicon->SetTrigger(gap.items.size() == 1 ? "gachaCount_1" : "gachaCount_10");
    // The next item's pictures are requested while this one is on stage, so that they have time to
    // load before its entrance; the last item has no successor.
    if (nowCount + 1 < gap.items.size())
        Start(GameResourceManager::Instance()->ReadAhead(PicturesOf(gap.items[nowCount + 1])));
}

void GachaAnimationController::Set5MessagesTransition() {
    // A trigger left unused by the item before could otherwise start its message for this one.
    gachaAnicon->ClearTrigger("message_SSR");
    gachaAnicon->ClearTrigger("message_UR");
    if (Current().drawn.visible_message_effect == 0)
        return;
    if (Current().Is(GachaCardRarity::SSR))
        gachaAnicon->SetTrigger("message_SSR");
    else if (Current().Is(GachaCardRarity::UR))
        gachaAnicon->SetTrigger("message_UR");
}

// Those that have come down leave the tree.
void GachaAnimationController::FlowerPieceColorSetter() {
    for (size_t i = 0; i < flowerPieceSet.size(); ++i) {
        // With ten items and nowCount 3, lanterns 3 to 9 hang; those beyond the number of items
        // stay hidden.
        flowerPieceSet[i]->node->SetActive(i >= nowCount && i < gap.items.size());
        if (i < gap.items.size())
            flowerPieceSet[i]->sprite = Lantern(gap.items[i].initialRarity);
    }
}

void GachaAnimationController::FlowerParticleMaterialChanger(int rarity) {
    for (const auto& burst : resultFlowerBurstParticles)
        burst->sprites = {Lantern(rarity)};
}

void GachaAnimationController::GetItemTypeSetter() {
    const Item& item = Current();
    const bool isCard = item.drawn.IsCard();
    const bool isAssist = isCard && Data::ConstsSettings::IsAssistCharacter(
                                        static_cast<ResourceUtil::PlayerCharaType>(item.characterId));
    // Exactly one of the three model roots is active: figure, assist or charm.
    charaModelRoot->SetActive(isCard && !isAssist);
    kirakiraEffect->SetActive(isCard && !isAssist);
    assistModelRoot->SetActive(isAssist);
    elementModelRoot->SetActive(!isCard);
    elementImage->SetActive(!isCard);
    cardImage->node->SetActive(isCard);
    charaName->node->SetActive(isCard);
    itemName->text = item.name;
    itemName->size = isCard ? 42 : 56;  // a charm's name stands alone
    // Item rarities count from 1, the icons from 0.
    rarityImage->sprite = isCard ? ResourceUtil::GetCardRarityIcon(item.rarity - 1)
                                 : ResourceUtil::GetAccessoryRarityIcon(item.rarity - 1);
    resultSSREffect.at(isCard ? 0 : 1)->SetActive(true);
    resultUREffect.at(isCard ? 0 : 1)->SetActive(true);
    if (isCard)
        ShowCharacter(isAssist);
}

void GachaAnimationController::ShowCharacter(bool isAssist) {
    const Item& item = Current();
    charaName->sprite = ResourceUtil::GetCharacterNameImage(item.characterId);
    CharacterModelLoad((isAssist ? assistModelRoot : charaModelRoot).get(), 1, item.characterId, true);
    if (!characterModel)
        return;
    characterModel->DressLikeCard(item.imageId);
    // Rarities above the number of colours take the last one: with 4 colours, rarity 6 reads index
    // 3.
    characterModel->body->color =
        charaBodyMaterial.at(std::min<size_t>(item.rarity, charaBodyMaterial.size()) - 1);
}

void GachaAnimationController::GetItemImageSetter() {
    const Item& item = Current();
    cardFrame->SetActive(IsFullSize(item));
    cardFrame->Get<engine::Image>()->sprite =
        engine::Sprite::Find(item.Is(GachaCardRarity::UR) ? "gacha/frame_ur" : "gacha/frame_ssr");
    cardEffect->SetActive(item.Is(GachaCardRarity::UR));
    // The node may still hold the picture of an earlier charm, which would show along with a new
    // one.
    Empty(*elementImage);
    // A figure without a scene around it may fill the stage.
    const float size = IsFullSize(item) ? 1 : 1.25f;
    cardImage->node->SetScale({size, size, 1});
    if (item.drawn.IsCard())
        cardImage->sprite = GameResourceManager::Instance()->GetPicture(PortraitOf(item));
    else
        GameResourceManager::Instance()->GetAccessoryImage(item.imageId, elementImage.get());
}

std::vector<ArtId> GachaAnimationController::PicturesOf(const Item& item) {
    if (item.drawn.IsCard())
        return {{Art::CharacterModel, item.characterId}, PortraitOf(item)};
    return {{Art::AccessoryCrop, item.imageId}};
}

// --- Taps

void GachaAnimationController::OnTap() {
    // A tap acts by the clip that runs: it moves the waiting show on, cuts the entrance short or
    // leaves a shown item. In other clips it does nothing.
    const std::string clip = gachaAnicon->ClipName();
    if (clip == Waiting) {
        gachaAnicon->SetTrigger("next");
    } else if (clip == Entrance) {
        gachaAnicon->SetTrigger("skip_2");
        // Set here as well, so that the result still follows when the skipped clip does not get to
        // call it.
        ResultAnimationTrigger();
    } else if (clip.starts_with(Shown) && !gachaAnicon->GetBool("restart")) {
        // While restart is still pending, a second tap must not pass over an item.
        EndButtonSetter();
    }
}

void GachaAnimationController::EndButtonSetter() {
    // With ten items index 9 is the last, and NextPage is called instead of moving on.
    if (nowCount + 1 >= gap.items.size())
        return NextPage();
    gachaAnicon->SetTrigger("restart");
    if (characterModel)
        engine::Destroy(characterModel->node);
    // Must be raised before the next EffectSetter runs, as that reads the new item through
    // Current.
    ++nowCount;
}

void GachaAnimationController::ShowResult() {
    backKeyLock.reset();
    UI::FullScreenTap::OFF();
    // Hands over the whole result rather than gap, so items left out of the show are still passed
    // on.
    SceneTransfer::LoadSceneSingle(ScenePathList::GachaResult, {}, resultData);
}

// --- Moments of the clips

void GachaAnimationController::ResultAnimationTrigger() {
    gachaAnicon->SetTrigger(Format("result_{0}", GachaAnimationParameter::DisplayLevel(Current().rarity)));
}

void GachaAnimationController::GodTreeSpriteChanger() {
    Conductor::PlayBGM("bgm_gacha_b", MusicFade);
    resultGodTreeObject->sprite = Tree(gap.colorAfterIndex);
}

void GachaAnimationController::OnSetBeforeFlowerPieceColor() {
    flowerPiece->sprite = Lantern(Current().initialRarity);
    // The tree's own lantern goes out as the one that comes down takes its place; the check allows
    // for fewer lanterns than items.
    if (nowCount < flowerPieceSet.size())
        flowerPieceSet[nowCount]->node->SetActive(false);
}

void GachaAnimationController::FlowerPieceColorChanger() {
    flowerPiece->sprite = Lantern(Current().rarity);
    FlowerParticleColorChanger();
}

void GachaAnimationController::OnSetCurtainTexturesFor(int type) {
    // Type 1 picks texture 0 and type 2 picks texture 1; other values leave the curtain as it is.
    if (type == 1 || type == 2)
        curtain->SetTexturesFor(type == 2);
}

void GachaAnimationController::PlayVoice() {
    if (Current().drawn.is_new && Current().drawn.IsCard())
        voiceIndex = Sound::SoundUtil::PlayGetVoice(Current().drawn.master_id);
}

void GachaAnimationController::StopVoice() {
    // The index is reset in the same step, so a second call stops nothing.
    if (voiceIndex >= 0)
        Sound::SoundUtil::StopVOICE(std::exchange(voiceIndex, -1));
}

void GachaAnimationController::Play5MessageVoice() {
    if (Utils::LogicUtil::IsTobbleDay())
        Sound::SoundUtil::Speak(Sound::VoiceList::tobble_gacha_ssr);
}

void GachaAnimationController::PlaySound(const std::string& cue) {
    Conductor::PlaySE(cue);
}

}  // namespace N7::Gacha
