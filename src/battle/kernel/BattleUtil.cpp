/*
 * Settles attribute match-ups, chances and colours for the battle, and finds card records,
 * pictures and canvases. It keeps no state: rules are computed from the arguments, and the rest is
 * asked of the field manager, the asset manager and the master data. A match-up goes through two
 * steps, GetAttackCompatibility for the verdict and GetDamageRate for the factor that belongs to
 * it. Lookups of backgrounds fall back from one source to the next.
 */
#include "battle/kernel/BattleUtil.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "battle/field/FieldManager.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/IBackgroundView.h"
#include "battle/views/IPlayerCharaView.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Battle {

using engine::Sprite;

namespace {

// Red, green and blue form a ring, so there only one side can win, but for yellow and purple this
// is true in both directions. An attribute outside these five neither beats nor is beaten.
bool Beats(AttributeType attack, AttributeType defender) {
    using enum AttributeType;
    return (attack == RED && defender == GREEN) || (attack == GREEN && defender == BLUE) ||
           (attack == BLUE && defender == RED) || (attack == YELLOW && defender == PURPLE) ||
           (attack == PURPLE && defender == YELLOW);
}

// Gives an empty sprite both when no bundle is named and when loading raises a DataError, so the
// caller has one test for both.
Sprite DownloadedBackground(const std::string& name) {
    auto& downloads = N7::GameResourceManager::Instance()->Downloader();
    try {
        if (const std::string bundle = downloads.LoadAssetBundle("battle/" + name); !bundle.empty())
            return downloads.Loaded(bundle)->GetSprite(name);
    } catch (const engine::DataError& error) {
        engine::LogError("battle/" + name + ": " + error.what());
    }
    return {};
}

}  // namespace

// --- Rules

AttackCompatibitityType BattleUtil::GetAttackCompatibility(AttributeType isAttacked, AttributeType attack) {
    // The defender's attribute is the first parameter, the attacker's the second. This test must
    // come first: yellow against purple also satisfies the reversed Beats below, and would count
    // as BAD if that were asked earlier.
    if (Beats(attack, isAttacked))
        return AttackCompatibitityType::GOOD;
    // Yellow on yellow is BAD, while red on red falls through to NORMAL.
    const bool meetsItsOwn =
        attack == isAttacked && (attack == AttributeType::YELLOW || attack == AttributeType::PURPLE);
    return meetsItsOwn || Beats(isAttacked, attack) ? AttackCompatibitityType::BAD
                                                    : AttackCompatibitityType::NORMAL;
}

// A verdict other than GOOD or BAD gets the neutral factor.
float BattleUtil::GetDamageRate(AttackCompatibitityType type) {
    switch (type) {
        case AttackCompatibitityType::GOOD:
            return BattleConstants::DAMAGE_SCALE_STRONG;
        case AttackCompatibitityType::BAD:
            return BattleConstants::DAMAGE_SCALE_WEAK;
        default:
            return BattleConstants::DAMAGE_SCALE_NORMAL;
    }
}

bool BattleUtil::DrawLots(float probability) {
    return engine::Random::Range(0.0f, 1.0f) < probability;
}

AttributeType BattleUtil::GetRandomAttributeType() {
    // Adding 1 keeps the enum's value 0 out of the draw.
    return static_cast<AttributeType>(1 + engine::Random::Range(0, BattleConstants::ATTRIBUTE_TYPE_COUNT));
}

// An attribute without a case gets a default Color, the same value that the painting of targets
// uses as white, so painting with it removes a tint.
engine::Color BattleUtil::GetAttributeColor(AttributeType attributeType) {
    switch (attributeType) {
        case AttributeType::RED:
            return {0.8f, 0, 0, 1};
        case AttributeType::BLUE:
            return {0, 0, 0.8f, 1};
        case AttributeType::GREEN:
            return {0, 0.8f, 0, 1};
        case AttributeType::YELLOW:
            return {0.8f, 0.8f, 0, 1};
        case AttributeType::PURPLE:
            return {0.8f, 0, 0.8f, 1};
        default:
            return {};
    }
}

N7::Data::Row<N7::Data::MasterCardData> BattleUtil::FindCard(int64_t cardId) {
    return N7::Data::IfKnown([&] { return N7::Data::MasterDataStore::GetCardData(cardId); });
}

// Goes without a delay, so an existing controller is offered the change before this returns.
void BattleUtil::AddSkillPoint(BattleObject* entity, float diff) {
    MessageDispatcher::SendMessage(entity, BattleMainSceneController::GameController(),
                                   TelegramType::GameControllerSkillPoint, {.skillPointDiff = diff});
}

// --- Pictures and canvases

Sprite BattleUtil::GetSprite(const std::string& fileName) {
    return Sprite::Find(fileName);
}

Sprite BattleUtil::GetSprite(const std::string& fileName, const std::string& spriteName) {
    return Sprite::Find(fileName + "/" + spriteName);
}

// A downloaded picture wins over a built-in one of the same name, and the fixed background stands
// in when neither is found.
Sprite BattleUtil::GetBGSprite(const std::string& bgName) {
    if (const Sprite downloaded = DownloadedBackground(bgName))
        return downloaded;
    if (const Sprite builtIn = GetSprite("battle", bgName))
        return builtIn;
    return GetSprite("Textures/BattleTemp/bg/btl_bg_5011");
}

// The number is padded to four digits, so type 12 ends in 0012.
std::string BattleUtil::GetDummyFileName(PlayerCharaType type) {
    return Format("Textures/BattleTemp/PlayerChara/{0:D4}", static_cast<int>(type));
}

engine::Node* BattleUtil::GetMainCanvas() {
    return FieldManager::Instance()->mainCanvas.get();
}

engine::Node* BattleUtil::GetEffectCanvas() {
    return FieldManager::Instance()->effectCanvas.get();
}

void BattleUtil::ShowBGEffect(int bgEffectId) {
    const auto& field = FieldManager::Instance();
    // Without a field, an animator or a view on its node the effect is skipped silently, as is an
    // id other than 1 and 2.
    auto* background = field && field->BGAnimator ? field->BGAnimator->node->Get<IBackgroundView>() : nullptr;
    if (!background)
        return;
    if (bgEffectId == 1)
        background->OnSoundWave();
    else if (bgEffectId == 2)
        background->OnQuake();
}

// Both parameters are taken by value because the coroutine outlives the call: a reference to the
// caller's function could dangle by the time the wait is over.
engine::Routine BattleUtil::DelayMethod(float delay, std::function<void()> action) {
    co_await engine::Seconds(delay);
    action();
}

}  // namespace Battle
