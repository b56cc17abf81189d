/*
 * Turns what happens to an enemy into motions, effects, numbers and sounds. SetUp has to come
 * first: it builds the figure, either a drawing from the resources or the character sprite,
 * together with the motions behind ienemyView, which later calls use unchecked. OnLateUpdate then
 * keeps a drawing on its lines and the status canvas in order. Death hands the figure to the
 * parent of the enemy's node, so that its last motion can go on without this view.
 */
#include "battle/views/units/EnemyView.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "battle/enemies/Enemy.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/FieldManager.h"
#include "battle/hud/cutins/CutIns.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/status/StatusManager.h"
#include "battle/views/effects/BGSoundWaveToggle.h"
#include "battle/views/effects/EffectTransitionManager.h"
#include "battle/views/effects/GodTreeDamageController.h"
#include "battle/views/units/EnemySprites.h"
#include "battle/views/widgets/BonusPopup.h"
#include "battle/views/widgets/DamageCounter.h"
#include "engine/base/Log.h"

using namespace engine;
using N7::Sound::SEList;

namespace Battle {

COMPONENT(EnemyView)

namespace {

constexpr const char* TreeDamage = "Effects/Prefabs/Battle_Common_Common_012";
constexpr int StatusAboveFigure = 400;
constexpr auto Normal = AttackCompatibitityType::NORMAL;

// Counts across all enemies, so that figures set up one after another get different ranges.
Global<int> figuresSorted;

Node* FindDrawing(int enemyType) {
    const std::string name = Format("enemy_{0:0000}", enemyType);
    const std::string bundle = "battle/" + name + BattleConstants::ResourceSuffix();
    auto& resources = *N7::GameResourceManager::Instance();
    Node* drawing =
        resources.LoadAssetBundle(bundle).empty() ? nullptr : resources.GetResource<Node>(bundle, name);
    // A missing drawing is logged, not fatal: MakeDrawing puts an empty node in its place.
    if (!drawing)
        LogError("there is no drawing " + name);
    return drawing;
}

// Neighbours on one line get ranges of their own, else their pieces would mingle where they overlap. All lie
// behind the waykeepers of that line, who must stay in sight and in reach.
void SortByHeight(Node& figure) {
    constexpr int Ranges = 5, HalfRange = 16, BehindPairs = 80;
    // The range runs from 1 to 5, which puts defOrder between 96 and 160 below the default. The
    // sixth figure shares the range of the first.
    const int range = 1 + (*figuresSorted)++ % Ranges;
    const int defOrder = Effects::DefaultOrder - BehindPairs - range * HalfRange;
    for (SpriteRenderer* sprite : figure.GetAllInChildren<SpriteRenderer>(true)) {
        // These two keep the order that they have in the drawing, since they get no changer.
        if (sprite->node->name == "Shadow" || sprite->node->name == "whiteShine")
            continue;
        // Init reads the sprite's present order as its place within the drawing, and the changer
        // adds that to the order by height from then on.
        auto& changer = sprite->node->Add<EnemySpriteSortingLauyerChanger>();
        changer.defOrder = defOrder;
        changer.Init(figure);
    }
}

// Measures from the drawing's origin to the highest top edge of its sprites, in world units. Parts
// that lie wholly below the origin don't count, and a drawing without sprites has height 0.
float HeightOf(const Node& drawing) {
    float top = 0;
    for (const SpriteRenderer* part : drawing.GetAllInChildren<SpriteRenderer>())
        top = std::max(top,
                       (part->node->WorldMap() * Vec3(part->Bounds().Max())).y - drawing.WorldPosition().y);
    return top;
}

}  // namespace

// --- The figure

Node& EnemyView::SetUp(Enemy& owner, float imageScale) {
    enemy = &owner;
    figure = enemy->characterType >= 1 ? &MakeWaykeeper() : &MakeDrawing(imageScale);
    SortByHeight(*figure);
    // The icon is placed in units of which 100 make one of the field: a hit height of 0.5 becomes
    // 50.
    targetIcon->node->SetAt({0, enemy->hitEffectHeigh * 100});
    if (enemy->characterType < 1)
        Stand();
    return *figure;
}

Node& EnemyView::MakeDrawing(float imageScale) {
    const Node* original = FindDrawing(enemy->enemyType);
    Node& drawing = original ? Instantiate(*original, node) : CreateNode("Figure", node);
    // The height is taken before the scale is set, because Stand multiplies it by the figure's
    // scale; measured afterwards, the scale would count twice.
    height = HeightOf(drawing);
    drawing.SetScale({imageScale, imageScale, 1});
    ienemyView = std::make_unique<EnemyViewVertex>(drawing.Get<Animator>());
    // Not every drawing has this child; without it gait stays null and OnLateUpdate leaves it
    // alone.
    if (const Node* limbs = drawing.Child("Rig/Gait"))
        gait = limbs->Get<Animator>();
    return drawing;
}

// One that blocks several lines stands on the lowest of them, and so towers over all. It stays on the road
// when it is pushed down.
void EnemyView::Stand() {
    constexpr Vec2 OneLine{BattleGridManager::lineBufW, BattleGridManager::LineH};
    const float linesUp = (Place().y - BattleGridManager::GetPosition(0, 0).y) / OneLine.y;
    const float linesDown = std::clamp(linesUp, 0.0f, static_cast<float>(enemy->sizeType));
    figure->SetPosition(OneLine * -linesDown);
    // The bar hangs at the figure's offset plus its scaled height, again at 100 units to one of
    // the field.
    overhead->SetAt((figure->Position().XY() + Vec2{0, height * figure->Scale().y}) * 100);
}

Node& EnemyView::MakeWaykeeper() {
    charaSprite->node->SetActive(true);
    ienemyView = std::make_unique<EnemyViewChara>(*charaSprite->node->Get<Animator>());
    // The animator is set up for the character before her attack is loaded; both go by the same
    // characterType.
    ienemyView->SetUpAnimator(enemy->characterType);
    ienemyView->LoadAttackTemplate(enemy->characterType);
    return *charaSprite->node;
}

void EnemyView::ChangePhase(float imageScale) {
    // The scale changes over one second. Stand reads it anew in each late update, so a drawing's
    // bar rises or sinks along with it.
    ScaleTo(figure, {imageScale, imageScale, 1}, 1).With(Ease::InBounce);
}

void EnemyView::ShowSummon() {
    const char* effect = BattleResource::TEMPLATE_EFFECT_ENEMY_SUMMON_S;
    // Any size other than large or medium gets the small effect.
    if (enemy->summonSizeType == EnemySizeType::LARGE)
        effect = BattleResource::TEMPLATE_EFFECT_ENEMY_SUMMON_L;
    else if (enemy->summonSizeType == EnemySizeType::MEDIUM)
        effect = BattleResource::TEMPLATE_EFFECT_ENEMY_SUMMON_M;
    Effects::Show(effect, Feet(), node);
}

void EnemyView::OnLateUpdate() {
    // Once LeaveBehind has moved the figure to another parent, Stand must keep off, or it would
    // pull the figure back from its last flight.
    if (enemy->characterType < 1 && figure && figure->Parent() == node)
        Stand();
    // Follows the feet, so that the bars of enemies lower or higher on the field overlap in the
    // same order as their figures, while the added 400 lifts them above the pieces.
    status->order = Effects::OrderAt(Feet().y) + StatusAboveFigure;
    // Speed 0 freezes the limbs in their present pose. A dead enemy gets its speed back even if it
    // was stunned.
    if (gait)
        gait->speed = enemy->StatusMgr->IsAilStatusExist(AilmentType::STAN) && !enemy->IsDead() ? 0 : 1;
}

Vec2 EnemyView::HitPoint() const {
    return Place() + Vec2{0, enemy->hitEffectHeigh};
}

// --- Motions

void EnemyView::Run() {
    // The turn goes through Flip, so that the stored side, which Attack passes on to the effect,
    // agrees with what is seen.
    if (!ienemyView->GetDamageAnimeFlipCheck())
        Flip(!flip);
    ienemyView->Run();
}

void EnemyView::Attack() {
    ienemyView->Attack();
    // Only an enemy of short reach shows the attack effect here; one of longer reach just makes
    // the motion.
    if (enemy->attackRadius() <= BattleConstants::SHORT_ATTACK_RADIUS)
        ienemyView->AttackEffect(flip, *figure);
}

void EnemyView::Flip(bool forward) {
    flip = forward;
    ienemyView->Flip(forward);
}

// --- Blows

void EnemyView::Hit(bool doubleAttack, AttackCompatibitityType compati) {
    Effects::Show(doubleAttack ? BattleResource::TEMPLATE_EFFECT_DOUBLE_HIT
                               : BattleResource::TEMPLATE_EFFECT_SINGLE_HIT,
                  HitPoint(), node);
    // A good match adds its effect to the single or double one and doesn't replace it.
    if (compati == AttackCompatibitityType::GOOD)
        Effects::Show(BattleResource::TEMPLATE_EFFECT_GOOD_HIT, HitPoint(), node);
}

void EnemyView::Miss() {
    DamageCounter::At(Place()).Missed();
    BattleUtil::PlaySoundRx(SEList::battle_se_037);
}

void EnemyView::Damage(int damage, AttackCompatibitityType compati, bool isCritical) {
    // The figure flinches as well as showing the number; ShowDamageCounter shows the number alone.
    ienemyView->Damage();
    DamageCounter::At(Place()).Damaged(damage, compati, isCritical, false);
}

void EnemyView::DelayDamage(int damage, AttackCompatibitityType compati) {
    // The values are captured by copy, as the arguments are gone when this runs 0.2 seconds later.
    // A delayed blow never counts as critical.
    After(0.2, this, [=, this] { Damage(damage, compati, false); });
}

void EnemyView::ShowDamageCounter(int damage) {
    DamageCounter::At(Place()).Damaged(damage, Normal, false, false);
}

void EnemyView::Heal(int amount) {
    LogDebug("Heal:" + std::to_string(amount));
    DamageCounter::At(Place()).Healed(amount);
    BattleUtil::PlaySoundRx(SEList::battle_se_046);
}

void EnemyView::KnockbackEffect(bool isLeft) {
    Effects::ShowKnockback(HitPoint(), isLeft);
}

void EnemyView::StrikeTree() {
    auto& tree = *Effects::Show(TreeDamage, {}).Get<GodTreeDamageController>();
    auto& field = *FieldManager::Instance()->BGAnimator->node->Get<BGSoundWaveToggle>();
    // Tree and field have to get the same size. 3 is large and 2 is middle; any other value falls
    // to small.
    if (enemy->attackEffectSize == 3) {
        tree.OnDamageL();
        field.OnDamageL();
    } else if (enemy->attackEffectSize == 2) {
        tree.OnDamageM();
        field.OnDamageM();
    } else {
        tree.OnDamageS();
        field.OnDamageS();
    }
}

void EnemyView::ShowCriticalBonus() {
    BonusPopup::Show(BattleResource::TEMPLATE_CRITICAL_DEAD, {30, -130}, -2);
}

// --- Going home

void EnemyView::Death() {
    ienemyView->Die();
    // Only an enemy with a voice and without the vertex mark flies off crying; the others fold up
    // in a cloud.
    if (enemy->characterVoiceType < 1 || enemy->vertex)
        DeathVertex();
    else
        DeathChara();
}

void EnemyView::DeathChara() {
    constexpr float Flight = 10;
    // The figure changes its parent before it is turned and moved, and is destroyed after the same
    // 10 seconds that the flight takes.
    LeaveBehind(Flight);
    BattleUtil::PlayLoudCry(Format("away_{0:00}", enemy->characterVoiceType));
    // Away from the tree, up and out of the picture.
    figure->SetRotation({0, 0, 45});
    // Dividing by the root of 2 makes the whole way 30 long, about 21.2 to the left and 21.2 up,
    // or 3 units a second.
    MoveBy(figure, Vec2{-1, 1} * (30 / std::sqrt(2.0f)), Flight);
}

void EnemyView::DeathVertex() {
    constexpr float BowAndFold = 1.2f;
    LeaveBehind(BowAndFold);
    // Unlike the effects of a blow, these are shown without this node as their parent, so they
    // don't depend on the enemy staying.
    Effects::Show(enemy->isBoss ? BattleResource::TEMPLATE_EFFECT_DEATH_BOSS
                                : BattleResource::TEMPLATE_EFFECT_DEATH_NORMAL,
                  Feet());
    BattleUtil::PlaySoundRx(SEList::battle_se_088);
    auto& cloud =
        *Effects::Show(BattleResource::TEMPLATE_EFFECT_DEATH_NORMAL2, Feet()).Get<EnemyExplosionController>();
    if (enemy->sizeType == EnemySizeType::LARGE)
        cloud.OnExplodeL();
    else if (enemy->sizeType == EnemySizeType::MEDIUM)
        cloud.OnExplodeM();
    else
        cloud.OnExplodeS();
}

// The figure's last motion outlasts the enemy.
void EnemyView::LeaveBehind(float seconds) {
    // The icon stays with the enemy's node, so it is put out here. The figure goes to that node's
    // parent and is destroyed there when its time is over.
    targetIcon->node->SetActive(false);
    figure->SetParent(enemy->node->Parent());
    engine::Destroy(figure.get(), seconds);
}

// --- Skills and marks

void EnemyView::ShowActiveSkillChargeEffect(float seconds) {
    // A second call while the effect is there changes nothing, not even its duration.
    if (charge)
        return;
    charge = &Effects::Show(BattleResource::TEMPLATE_EFFECT_ENEMY_SKILL_CHARGE, Feet(), node);
    charge->SetScale(figure->Scale());
    charge->Get<EffectTransitionManager>()->totalDuration = seconds;
}

void EnemyView::HideActiveSkillChargeEffect() {
    engine::Destroy(charge);
}

void EnemyView::ShowTargetIcon(bool shown) {
    targetIcon->node->SetActive(shown);
    targetIcon->color = {0.5f, 0.5f, 0.5f, 1};
}

void EnemyView::TargetDecided() {
    targetIcon->node->SetActive(true);
    Animator& animator = *targetIcon->node->Get<Animator>();
    animator.Play("EnemyTarget");
    // An earlier countdown must be stopped, or it would hide the icon in the middle of the new
    // animation.
    Stop(targetFlash);
    targetFlash =
        Start(BattleUtil::DelayMethod(animator.Seconds(), [this] { targetIcon->node->SetActive(false); }));
}

void EnemyView::ActiveSkill(std::function<void()> endCallback) {
    // The cut-in is started first; the end callback is left to the plain view.
    CutIns::Play(*enemy);
    PlainEnemyView::ActiveSkill(std::move(endCallback));
}

}  // namespace Battle
