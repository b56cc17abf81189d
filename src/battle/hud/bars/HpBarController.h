#pragma once

#include <optional>

#include "battle/enemies/EnemyTypes.h"
#include "data/rules/BattleTypes.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"

namespace Battle {

class Enemy;
class LifeIconController;
class PlayerPair;

// The HP of the pair or enemy that it stands below, or of a boss in the HUD. The bar drops at once, and a
// trail behind it follows a second later; healing runs the other way round. It only reads its owner.
class HpBarController : public engine::Component {
public:
    struct BarColorSet {
        engine::Color Border, Gauge;
        engine::Sprite Sign;
        RECORD(BarColorSet, Border, Gauge, Sign)
    };

    // Fills one life after the other, and parks each but the last, which is the present one, as an icon.
    void BossInit(Enemy& e, std::vector<BattleMain::AttributeType> atts, LifeIconController& lCtr);
    void BossReInit();  // for its next life
    Enemy* GetEnemy() const { return enemy.get(); }

    void OnStart() override;
    void OnUpdate() override;

    std::vector<BarColorSet> colors;         // red to purple
    std::vector<engine::Sprite> levelIcons;  // from level 0
    engine::Ref<engine::Image> fream;        // around all layers of the bar, which fill it
    engine::Ref<engine::Image> freamBase, backBar, backPlusBar, bar;
    engine::Ref<engine::Image>
        line;  // the template of the ticks: inactive, anchored at the left of freamBase
    engine::Ref<engine::Image> sign, levelIcon;
    engine::Ref<engine::Text> name;      // optional
    engine::Color plusWhite, plusBlack;  // of the trail after healing, and after damage
    float speed = 0.9f;                  // the share of its way that a trail keeps in each frame
    float checkTime = 1;                 // seconds until it starts
    MEMBERS(HpBarController, Component, colors, levelIcons, fream, freamBase, backBar, backPlusBar, bar, line,
            sign, levelIcon, name, plusWhite, plusBlack, speed, checkTime)

private:
    struct Reading {
        BattleMain::AttributeType attribute{};
        float ratio = 0;
        int maxHp = 0, level = 0;
        EnemyHpGaugeType gaugeType = EnemyHpGaugeType::NOMAL;
        std::string_view name;
    };
    Reading Read() const;
    void Init(const Reading& owner);
    void SetColors(BattleMain::AttributeType attribute);
    void SetFills(float ratio);
    void SetLevel(int ownersLevel);
    void LayTicks(const Reading& owner);
    bool FillToward(float ratio, float share);  // tells whether the bar has arrived
    void Follow(float ratio);
    engine::Routine Introduce(std::vector<BattleMain::AttributeType> atts);
    engine::Routine BeginNextLife();

    engine::Ref<PlayerPair> pair;
    engine::Ref<Enemy> enemy;
    engine::Ref<LifeIconController> lifeCtr;  // of boss bars only
    bool isInitEnd = false;
    bool initStop = false;     // a boss is being introduced
    bool InitUpBarFlg = true;  // the bar has yet to grow to its owner's HP
    float oldPar = 0;          // the owner's share of HP
    float targetPar = 0;       // where the trail is
    float checkTimer = 0;      // battle time of the last change
    std::optional<int> level;
    int nowMaxHp = 0;
    std::vector<engine::Ref<engine::Image>> lineObjs;
};

}  // namespace Battle
