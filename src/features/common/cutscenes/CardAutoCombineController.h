#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/player/CompositionCardData.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/figures/Cutscene.h"

// Charms that a duplicate brings.
struct CombineElementData {
    int64_t master_id = 0;
    int quantity = 0;
};

// What is told of one card: its values afterwards, and what they have gained.
struct CardAutoCombineParameter {
    int RareRank = 0;
    int AwakePoint = 0, AwakePlusPoint = 0;
    int AtkPoint = 0, AtkPlusPoint = 0, HpPoint = 0, HpPlusPoint = 0, SpPoint = 0, SpPlusPoint = 0;
    int AbillityPoint = 0, AbillityPlusPoint = 0;
    std::vector<CombineElementData> ElementData;
    int64_t CardImageID = 0;

    std::string ToString() const;
};

// Shows, card by card, how duplicates melt into the player's own. After a call that may bring cards:
//
//     CardAutoCombineController::SetData({{card->id, {before, card}}});
//     ...
//     CardAutoCombineController::Appear(engine::WhenAlive(this, [this] { GoOn(); }));
//
// It covers the screen and its bars, but lies below dialogs: close yours first.
class CardAutoCombineController : public CutsceneControllrtBase {
public:
    using Compositions = engine::OrderedMap<int64_t, N7::Data::CompositionCardData>;  // by card id
    using Nodes = std::vector<engine::Ref<engine::Node>>;

    // Keeps those whose potential rose, in place of any earlier ones.
    static void SetData(const Compositions& data);
    // From SetData until a cut-scene ends, even when there is nothing to show.
    static bool HasAnimation();
    // `onComplete` runs once: after the last card, or at once when there is nothing to show or a cut-scene is
    // running already. It never runs when the scene is left before the end.
    static void Appear(std::function<void()> onComplete = {});
    static void Dismiss();

    engine::Ref<engine::Image> cardImage, effectCardImage, icon, bg;
    engine::Ref<engine::Text> awakeText, awakePlusText;
    // Each value stands twice: for when it has grown, and for when it has not.
    engine::Ref<engine::Text> atkText, hpText, spText, abillityText;
    engine::Ref<engine::Text> atkTextDeactive, hpTextDeactive, spTextDeactive, abillityTextDeactive;
    engine::Ref<engine::Text> atkPlusText, hpPlusText, spPlusText, abillityPlusText;
    engine::Ref<engine::Node> ATKPlusObject, HPPlusObject, SPPlusObject, AbillityPlusObject;
    Nodes getElementIconRoot;  // places for charms, each with a picture and a text
    engine::Ref<engine::Node> getElementTag;
    engine::Ref<engine::Animator> energyEffectAnicon;
    Nodes charaBackFlower, kakuseiBurst;  // by rarity, from R on
    engine::Ref<engine::Canvas> scalingCanvas;
    MEMBERS(CardAutoCombineController, CutsceneControllrtBase,
            required(cardImage, effectCardImage, icon, bg, awakeText, awakePlusText, atkText, hpText, spText,
                     abillityText, atkTextDeactive, hpTextDeactive, spTextDeactive, abillityTextDeactive),
            required(atkPlusText, hpPlusText, spPlusText, abillityPlusText, ATKPlusObject, HPPlusObject,
                     SPPlusObject, AbillityPlusObject, getElementIconRoot, getElementTag, energyEffectAnicon,
                     charaBackFlower, kakuseiBurst, scalingCanvas))
    ACTIONS(EnergyEffectSetter, AimationTriggerSkip)

    void EnergyEffectSetter();
    void AimationTriggerSkip(const std::string& triggerName);

    void OnCreate() override;
    void OnStart() override;

private:
    void Setup();
    void ElementRootSetter();
    void RarerityEffectSetter();
    void ShowValues();
    void ShowCard();
    void EndCard();
    engine::Routine TellReward(engine::Shared<N7::Data::CardData> card);
    void Replay();

    std::vector<N7::Data::CompositionCardData> cards;  // its own: SetData may be called while it runs
    size_t count = 0;                                  // which of them is shown
    CardAutoCombineParameter ccp;
    std::function<void()> onCompleteAction;
    bool isRewardOpen = false;
};
