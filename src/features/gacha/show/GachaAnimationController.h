#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "features/gacha/show/GachaAnimationParameter.h"
#include "ui/figures/Cutscene.h"

namespace N7::Gacha {

// The show of a draw: lanterns light up on the tree, then each comes down and opens. The clips
// (content/animations/Gacha/Show.xml) call the actions; the data is a GachaResultData.
class GachaAnimationController : public CutsceneControllrtBase {
public:
    using Nodes = std::vector<engine::Ref<engine::Node>>;
    using Images = std::vector<engine::Ref<engine::Image>>;

    engine::Ref<engine::Animator> gachaAnicon;
    engine::Ref<engine::Image> resultGodTreeObject, flowerPiece;  // the tree, and the lantern that comes down
    Images flowerPieceSet;                                        // the lanterns on the tree
    std::vector<engine::Ref<engine::Particles>> resultFlowerBurstParticles;
    Nodes godTreeRareEffect, charaBirthPar;
    Images curtain;
    std::vector<engine::Sprite> curtainTextures;  // normal, special
    engine::Ref<engine::Image> cardImage, charaName, rarityImage;
    engine::Ref<engine::Text> itemName;
    engine::Ref<engine::Node> cardFrame, cardEffect, elementImage, newObject, kirakiraEffect;
    engine::Ref<engine::Node> charaModelRoot, assistModelRoot, elementModelRoot;
    MEMBERS(GachaAnimationController, CutsceneControllrtBase,
            required(gachaAnicon, resultGodTreeObject, flowerPiece, flowerPieceSet,
                     resultFlowerBurstParticles, godTreeRareEffect, charaBirthPar, curtain, curtainTextures),
            required(cardImage, charaName, rarityImage, itemName, cardFrame, cardEffect, elementImage,
                     newObject, kirakiraEffect, charaModelRoot, assistModelRoot, elementModelRoot))
    ACTIONS(EffectSetter, GodTreeSpriteChanger, OnSetBeforeFlowerPieceColor, FlowerPieceColorChanger,
            OnSetCurtainTexturesFor, PlayVoice, StopVoice, Play5MessageVoice, ResultAnimationTrigger,
            PlaySound)

    void EffectSetter();  // sets the stage for the present item; follows each "restart"
    void GodTreeSpriteChanger();
    void OnSetBeforeFlowerPieceColor();
    void FlowerPieceColorChanger();
    void OnSetCurtainTexturesFor(int type);
    void PlayVoice();
    void StopVoice();
    void Play5MessageVoice();
    void ResultAnimationTrigger();
    void PlaySound(const std::string& cue);

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    void OnUnload(TRANSITION_TYPE transType) override;

private:
    using Item = GachaAnimationParameter::Item;

    const Item& Current() const { return gap.items.at(nowCount); }
    void RarerityEffectSetter();
    void Set5MessagesTransition();
    void FlowerPieceColorSetter();
    void FlowerParticleMaterialChanger(int rarity);
    void GetItemTypeSetter();
    void GetItemImageSetter();
    void OnTap();
    void EndButtonSetter();
    void ShowResult();

    GachaResultData resultData;
    GachaAnimationParameter gap;
    size_t nowCount = 0;
    int voiceIndex = -1;
};

}  // namespace N7::Gacha
