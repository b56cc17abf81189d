#pragma once

#include "data/master/MasterEnumerations.h"
#include "data/rules/BattleTypes.h"
#include "engine/controls/Pointer.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Routine.h"

namespace Battle {

// The button of one pair's special attack. While it is ready, its knob follows a finger upward, and the
// attack fires when the knob is let go, or flies on, at `skillActivatePos` or higher.
class SAButtonManager : public engine::Component,
                        public engine::IBeginDrag,
                        public engine::IDrag,
                        public engine::IEndDrag {
public:
    enum class State { Idle, Ready, CoolDown, WaitRespawn };
    struct BgTexture {
        N7::Data::CardRarity rarity{};
        engine::Sprite texture;
        RECORD(BgTexture, rarity, texture)
    };

    // `SAAmount` is the cost in pieces of the gauge. Calls below do nothing before this one.
    void Initialize(engine::Sprite charaSprite, N7::Data::CardRarity rarity,
                    BattleMain::AttributeType attributeType, float SAAmount, int buttonNo);
    State GetState() const { return state; }
    void OnReady();
    void OnIdle();
    void OnCoolDown(float coolTimeLeft, float coolTime);
    void OnWaitRespawn(float respawnTimeLeft, float respawnTime);
    void DisableCheck();

    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;
    void OnLateUpdate() override { prevDragPosY = dragPosY; }

    engine::Ref<engine::Image> charaImage, background, frameImage, elementImage;
    engine::Ref<engine::Image> arrows, halo;                   // they invite to swipe
    std::vector<engine::Sprite> frameSprites, elementSprites;  // red to purple
    std::vector<BgTexture> bgTextures;
    std::vector<engine::Ref<engine::Node>>
        SAConsumedPieces;  // the first shows one piece, the second two, ...
    engine::Ref<engine::Image> coolTimeImage, respawnTimeImage;
    engine::Ref<engine::Text> integerRespawnTime, decimalRespawnTime;
    engine::Ref<engine::Node> dragObj, disable;
    float skillActivatePos = 50;
    int minSAAmount = 1, maxSAAmount = 6;
    float normalizationFactor = 254.0f / 360;  // the sweeps leave room for the cost
    MEMBERS(SAButtonManager, Component, charaImage, background, frameImage, elementImage, frameSprites,
            elementSprites, bgTextures, SAConsumedPieces, coolTimeImage, respawnTimeImage, integerRespawnTime,
            decimalRespawnTime, dragObj, arrows, halo, disable, skillActivatePos, minSAAmount, maxSAAmount,
            normalizationFactor)

private:
    void Enter(State next, const char* trigger);
    bool IsForbidden() const;

    float HeightOf(engine::Vec2 screenPoint) const;
    float KnobHeight() const;
    void PlaceKnob(float height);
    void FireWhenHigh();
    void Return();
    engine::Routine InertiaAnim(float inertiaVal);
    engine::Routine DragEndAnim();

    State state = State::Idle;
    bool initialized = false;
    int buttonNo = 0;  // its slot, and its pair's id

    engine::Vec3 defaultPos;
    float dragStartPosY = 0, dragPosY = 0;
    float prevDragPosY = 0;  // where the finger was when the last frame ended
    bool isDrag = false;     // until the knob has stopped flying
    bool isSkill = false;    // this swipe has fired
    engine::RoutineRef afterRelease;
};

}  // namespace Battle
