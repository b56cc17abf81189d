/*
 * Chooses and fills the cut-ins for skills and bonuses. Full banners go on the cut-in canvas and
 * take an end function, which they call when the battle may go on; small notices go on the field's
 * canvas and have none. For characters, Completed adds picture, rarity and cut-scene name to a
 * Skill, which then decides on banner and scene. Enemies share PlayEnemy, whichever kind of skill
 * they use.
 */
#include "battle/hud/cutins/CutIns.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "battle/enemies/Enemy.h"
#include "battle/field/FieldManager.h"
#include "battle/hud/cutins/BattleCutinController.h"
#include "battle/hud/cutins/InlineCutIns.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/skills/PassiveSkill.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using namespace engine;
using N7::Data::CardRarity;
using N7::Data::MasterDataStore;

namespace Battle {
namespace {

using Skill = BattleCutinController::Skill;
using SkillType = BattleCutinController::SkillType;

constexpr const char* Banner = BattleResource::TEMPLATE_EFFECT_ACTIVE_SKILL_CUTIN;
constexpr const char* EnemyBanner = BattleResource::TEMPLATE_EFFECT_ENEMY_ACTIVE_SKILL_CUTIN;
constexpr const char* UrBanner = BattleResource::TEMPLATE_EFFECT_UR_SKILL_CUTIN;
constexpr const char* AbilityNotice = BattleResource::TEMPLATE_EFFECT_PASSIVE_SKILL_CUTIN;
constexpr const char* KillingNotice = BattleResource::TEMPLATE_EFFECT_EXTBONUS;
// At her back, where it hides neither a face nor an HP bar, and never so far right that it leaves the screen.
constexpr Vec2 AbilityNoticeOffset{1.3f, 0.9f};
constexpr float RightmostAbilityNotice = 6.2f;
constexpr Vec2 AbilityNoticeSize{4.8f, 1.2f};
constexpr Vec2 KillingNoticePlace{-6.6f, 4.2f};  // left of the words that announce a boss

N7::GameResourceManager& Catalogue() {
    return *N7::GameResourceManager::Instance();
}

template <class Controller>
Controller& MakeBanner(const char* path) {
    return *Instantiate(LoadTemplate(path), FindNode("/CutIn2DCanvas")).Get<Controller>();
}

template <class Controller>
Controller& MakeNotice(const char* path, Vec2 place) {
    Node& notice = Instantiate(LoadTemplate(path), FieldManager::Instance()->uiCanvas.get());
    // Only x and y are set; the notice keeps the depth it was created with.
    notice.SetWorldPosition({place, notice.WorldPosition().z});
    return *notice.Get<Controller>();
}

// The same place, or one above the ability notices that are still shown there.
Vec2 FreePlace(Vec2 place) {
    std::vector<Vec3> taken;
    for (const auto* notice :
         FieldManager::Instance()->uiCanvas->GetAllInChildren<BattleInlineCutInController>())
        taken.push_back(notice->node->WorldPosition());
    // One pass is enough only from the bottom up. With notices at 2 and 3.3, a place at 2 moves to
    // 3.2, then meets the second and ends at 4.5. In the other order it would stay at 3.2, across
    // the one at 3.3.
    std::ranges::sort(taken, {}, &Vec3::y);
    for (const Vec3 other : taken)
        if (std::abs(other.x - place.x) < AbilityNoticeSize.x &&
            std::abs(other.y - place.y) < AbilityNoticeSize.y)
            place.y = other.y + AbilityNoticeSize.y;
    return place;
}

// With what its card and its user add.
Skill Completed(Skill skill, int64_t cardId, const PlayerChara* user) {
    // For an unknown card the picture stays empty and the rarity keeps its default.
    if (const auto card = BattleUtil::FindCard(cardId)) {
        skill.cardImage = card->image_id;
        skill.picture = Catalogue().GetCardStrikeImage(card->image_id);
        skill.cardRarity = CardRarity{card->rarity};
    }
    // The user is null when the skill belongs to something other than a character.
    if (user && user->activeSkill)
        skill.uniqueCutSceneTemplateName = user->activeSkill->info->urCutsceneTemplateName;
    return skill;
}

// Those who fight in several elements are drawn in the colour of each.
Sprite PictureOfStray(const Enemy& enemy) {
    constexpr std::array colors{"none", "flame", "drop", "leaf", "sun", "crescent"};
    const std::string bundle =
        Format("battle/enemy_{0:0000}", enemy.enemyType) + N7::GameResourceManager::ResourceSuffix();
    // The attribute serves as index into the names above, so their order must match the enum. An
    // attribute out of range, or one without a picture of its own, falls through to the common
    // picture.
    if (const auto element = static_cast<size_t>(enemy.attributeType); element < colors.size())
        if (const Sprite own = Catalogue().GetResource<Sprite>(bundle, colors[element]))
            return own;
    return Catalogue().GetEnemyCutinImage(enemy.enemyType);
}

Sprite PictureOf(const Enemy& enemy) {
    // An ID above 0 means that the enemy is drawn from a card; others have pictures by enemy type.
    if (enemy.EnemyCharaMasterId <= 0)
        return PictureOfStray(enemy);
    const auto card = BattleUtil::FindCard(enemy.EnemyCharaMasterId);
    return card ? Catalogue().GetCardStrikeImage(card->image_id) : Sprite();
}

Sprite PictureOf(const PassiveSkillInfo& skill, const PlayerChara& user) {
    // An assisting character comes first, then an accessory, and last the user's own card. So a
    // skill with both IDs shows the character.
    if (skill.assistCharaId <= 0 && skill.masterId > 0) {
        const auto charm =
            N7::Data::IfKnown([&] { return MasterDataStore::GetAccessoryData(skill.masterId); });
        // An accessory missing from the master data gives an empty picture, and ShowInline then
        // shows no notice.
        return charm ? Catalogue().GetAccessoryBattleImage(charm->unique_id) : Sprite();
    }
    const auto card = BattleUtil::FindCard(skill.assistCharaId > 0 ? skill.assistCharaId : user.cardId);
    return card ? Catalogue().GetSDCharacterImage(card->character_id) : Sprite();
}

void PlayEnemy(Enemy& user, const std::string& name, const std::string& comment, std::function<void()> end) {
    // The last argument repeats the test in PictureOf, so that just the pictures of cards are
    // rescaled.
    MakeBanner<BattleEnemyCutinController>(EnemyBanner)
        .Initialize(PictureOf(user), name, comment, std::move(end), user.EnemyCharaMasterId > 0);
}

}  // namespace

void CutIns::Play(PlayerChara& user, std::function<void()> end) {
    // The user must have an active skill; this is not checked here.
    const ActiveSkillInfo& info = *user.activeSkill->info;
    Skill skill = Completed({.type = SkillType{info.skillType}, .name = info.name, .level = info.skillLevel},
                            user.cardId, &user);
    // Healing and recovery get no cutsceneID, so their banner plays alone.
    if (skill.type == SkillType::Attack)
        skill.cutsceneID = static_cast<int>(user.charaType);
    // The rarity is known only after Completed has looked up the card, so the banner is chosen
    // last.
    MakeBanner<BattleCutinController>(skill.cardRarity == CardRarity::UR ? UrBanner : Banner)
        .Initialize(skill, std::move(end));
}

void CutIns::Play(Enemy& user, std::function<void()> end) {
    const ActiveSkillInfo& info = *user.activeSkill->info;
    PlayEnemy(user, info.name, info.detail, std::move(end));
}

void CutIns::Play(BattleObject& user, const SkillCutin& cutin, std::function<void()> end) {
    // An enemy's cut-in uses the name alone; icon, card and cut-scene of the SkillCutin are
    // ignored.
    if (auto* enemy = dynamic_cast<Enemy*>(&user))
        return PlayEnemy(*enemy, cutin.skillName, "", std::move(end));
    // No level is given, so it stays at -1 and the banner shows just the name.
    Skill skill = Completed({.type = SkillType{cutin.iconType}, .name = cutin.skillName}, cutin.cardId,
                            dynamic_cast<PlayerChara*>(&user));
    // IDs below 1 stand for no cut-scene, which the empty optional expresses.
    if (cutin.cutsceneId >= 1)
        skill.cutsceneID = cutin.cutsceneId;
    // The banner is the common one even for a UR card, but the rarity still decides which
    // cut-scene FindCutscene picks.
    MakeBanner<BattleCutinController>(Banner).Initialize(skill, std::move(end));
}

void CutIns::ShowInline(PlayerChara& user, const PassiveSkillInfo& skill) {
    Vec2 place = user.Position() + AbilityNoticeOffset;
    // A user at x = 5.5 would get 6.8, which is cut to 6.2. This comes before FreePlace, which
    // moves notices only upwards and so keeps the limit.
    place.x = std::min(place.x, RightmostAbilityNotice);
    if (const Sprite picture = PictureOf(skill, user))
        MakeNotice<BattleInlineCutInController>(AbilityNotice, FreePlace(place))
            .Initialize(picture, skill.name, skill.isLeaderSkill ? 0 : skill.skillLevel);
}

void CutIns::ShowKillingBonus(int killCount, float expFactor) {
    // The place is fixed and does not go through FreePlace, which looks at ability notices only.
    MakeNotice<BattleInlineExtBonusCutInController>(KillingNotice, KillingNoticePlace)
        .Initialize(killCount, expFactor);
}

}  // namespace Battle
