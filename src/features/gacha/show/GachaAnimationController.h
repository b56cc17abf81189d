#pragma once

#include "assets/ArtId.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "features/gacha/show/CurtainManager.h"
#include "features/gacha/show/GachaAnimationParameter.h"
#include "screens/BackKeyLock.h"
#include "ui/figures/Cutscene.h"

namespace N7::Gacha {

// The show of a draw: lanterns light up on the tree, then each comes down and opens. The clips
// (content/animations/Gacha/Show.xml) call the actions; the data is a GachaResultData. With debugFlag, in
// a scene of another name, it plays a draw from a file and stays at its end.
class GachaAnimationController : public CutsceneControllrtBase {
public:
    using Nodes = std::vector<engine::Ref<engine::Node>>;
    using Images = std::vector<engine::Ref<engine::Image>>;

    engine::Ref<engine::Animator> gachaAnicon;
    engine::Ref<engine::Image> resultGodTreeObject, flowerPiece;  // the tree, and the lantern that comes down
    Images flowerPieceSet;                                        // the lanterns on the tree
    std::vector<engine::Ref<engine::Particles>> resultFlowerBurstParticles;
    Nodes godTreeRareEffect, charaBirthPar;
    Nodes resultSSREffect, resultUREffect;         // for a card, for a charm
    std::vector<engine::Color> charaBodyMaterial;  // the light on the figure, by rarity
    engine::Ref<CurtainManager> curtain;
    engine::Ref<engine::Image> cardImage, charaName, rarityImage;
    engine::Ref<engine::Text> itemName;
    engine::Ref<engine::Node> cardFrame, cardEffect, elementImage, newObject, kirakiraEffect;
    engine::Ref<engine::Node> charaModelRoot, assistModelRoot, elementModelRoot;
    MEMBERS(GachaAnimationController, CutsceneControllrtBase,
            required(gachaAnicon, resultGodTreeObject, flowerPiece, flowerPieceSet,
                     resultFlowerBurstParticles, godTreeRareEffect, charaBirthPar, curtain, resultSSREffect,
                     resultUREffect, charaBodyMaterial),
            required(cardImage, charaName, rarityImage, itemName, cardFrame, cardEffect, elementImage,
                     newObject, kirakiraEffect, charaModelRoot, assistModelRoot, elementModelRoot))
    ACTIONS(RarerityEffectSetter, EffectSetter, FlowerParticleColorChanger, OnOpenCurtain,
            NextAnimationAheader, GodTreeSpriteChanger, OnSetBeforeFlowerPieceColor, FlowerPieceColorChanger,
            OnSetCurtainTexturesFor, PlayVoice, StopVoice, Play5MessageVoice, ResultAnimationTrigger,
            PlaySound)

    void RarerityEffectSetter();
    void EffectSetter();  // sets the stage for the present item; follows each "restart"
    void GodTreeSpriteChanger();
    void OnSetBeforeFlowerPieceColor();
    void FlowerPieceColorChanger();
    void FlowerParticleColorChanger() { FlowerParticleMaterialChanger(Current().rarity); }
    void OnSetCurtainTexturesFor(int type);
    void OnOpenCurtain() { curtain->Open(); }
    void NextAnimationAheader(const std::string& trigger) { gachaAnicon->SetTrigger(trigger); }
    void PlayVoice();
    void StopVoice();
    void Play5MessageVoice();
    void ResultAnimationTrigger();
    void PlaySound(const std::string& cue);

    // What an item's entrance shows, for GameResourceManager::ReadAhead.
    static std::vector<ArtId> PicturesOf(const GachaAnimationParameter::Item& item);

    std::string OwnScene() const override;
    void OnStart() override;
    void OnLoaded(const std::any& data) override;
    void OnUnload(TRANSITION_TYPE transType) override;

private:
    using Item = GachaAnimationParameter::Item;

    const Item& Current() const { return gap.items.at(nowCount); }
    void SetDebugData();
    void Initialize();
    void Set5MessagesTransition();
    void FlowerPieceColorSetter();
    void FlowerParticleMaterialChanger(int rarity);
    void GetItemTypeSetter();
    void ShowCharacter(bool isAssist);
    void GetItemImageSetter();
    void OnTap();
    void EndButtonSetter();
    void ShowResult();

    GachaResultData resultData;
    GachaAnimationParameter gap;
    size_t nowCount = 0;
    int voiceIndex = -1;
    std::optional<Utils::BackKeyLock> backKeyLock;
};

}  // namespace N7::Gacha
