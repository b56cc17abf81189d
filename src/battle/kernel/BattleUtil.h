#pragma once

#include <functional>
#include <string>

#include "battle/kernel/BattleObject.h"
#include "data/master/BaseMasterData.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

namespace N7::Data {
struct MasterCardData;
}

namespace Battle {

class PlayerPair;
struct ActiveSkillInfo;
struct SkillPartInfo;

// What rules and views of a battle all need: attributes, chance, sound, the gauge, marks on targets.
struct BattleUtil {
    using PlayEnd = std::function<void(const std::string& cue)>;

    // --- Rules
    // Red beats green beats blue beats red; yellow and purple beat each other and are weak against their own.
    static AttackCompatibitityType GetAttackCompatibility(AttributeType isAttacked, AttributeType attack);
    static float GetDamageRate(AttackCompatibitityType type);
    static bool DrawLots(float probability);
    static AttributeType GetRandomAttributeType();
    static engine::Color GetAttributeColor(AttributeType attributeType);
    // Null, and reported, when our tables lack it: the fight goes on without its picture.
    static N7::Data::Row<N7::Data::MasterCardData> FindCard(int64_t cardId);

    // Changes the gauge of special attacks.
    static void AddSkillPoint(BattleObject* entity, float diff);

    // --- Sound. Effects and voices pass a gate, which closes when the last boss has fallen; music does not.
    // When all places are taken, the effect that is nearest to its end gives way, and a cry is not heard.
    static bool IsSoundPlay();
    static void SetSoundPlay(bool open);
    static void PlaySound(const std::string& name, PlayEnd onCallBack = {});
    // For StopSound; -1 when nothing plays.
    static int PlayLoopSound(const std::string& name, bool loop, PlayEnd onCallBack = {});
    static void StopSound(int index);
    // Words, for which everybody else falls silent. Those of a victory pass the gate.
    static void PlayVoice(const std::string& name, bool clearVoice = false);
    // For what several may do at once, such as blows and cries. A cue that was played within the last 20
    // frames is dropped: a crowd sounds like one.
    static void PlaySoundRx(const std::string& name);
    static void PlayVoiceRx(const std::string& name);
    // Of somebody who falls or grows: another cry gives way to it, but no words.
    static void PlayLoudCry(const std::string& name);
    static void StopAllVoice();
    static void StopAllSE();
    static void PlayBgm(const std::string& name, int crossFadeTime);  // milliseconds
    static void StopBgm(int fadeOutTime);

    // --- Marking the targets of a skill
    // Lays the colour lightly over the sprites at and below the node, but not over shadows, shines and
    // slashes. White takes it off. Null is left alone.
    static void Paint(engine::Node* obj, engine::Color color);
    static void Paint(PlayerPair& pair, engine::Color color);
    // Everybody else turns white.
    static void PaintSkillTargets(BattleObject& skillUser, const SkillPartInfo& part, engine::Color color);
    static void ClearAllPaints();
    // On the field's back canvas; null for an area that is neither circle nor rectangle.
    static engine::Node* CreateSkillAreaView(const SkillPartInfo& part, engine::Color areaColor);
    static engine::Node* UpdateSkillView(BattleObject& skillUser, const ActiveSkillInfo& info,
                                         engine::Color areaColor, engine::Color targetColor);
    static engine::Node& CreateAttackAreaView(float attackRadius, bool areaAttack, engine::Node& dragChara);

    // --- Pictures and canvases
    static engine::Sprite GetSprite(const std::string& fileName);
    static engine::Sprite GetSprite(const std::string& fileName, const std::string& spriteName);
    static engine::Sprite GetBGSprite(const std::string& bgName);  // a built-in one when it can't be loaded
    static std::string GetDummyFileName(PlayerCharaType type);
    static engine::Node* GetMainCanvas();
    static engine::Node* GetEffectCanvas();
    static void ShowBGEffect(int bgEffectId);  // 1 a wave of sound, 2 a quake

    // Start it on a component; the delay is in seconds of game time.
    static engine::Routine DelayMethod(float delay, std::function<void()> action);
};

}  // namespace Battle
