#pragma once

#include "battle/field/SearchArea.h"
#include "battle/kernel/BattleEnums.h"
#include "battle/views/widgets/AttributeColors.h"

namespace Battle {

class PlayerChara;

// The enemies that a character may walk up to: its MoveTargetEnemys. They count from the middle of column 3
// to the middle of column 10.
class PlayerCharaSearchArea : public SearchArea {
public:
    void Init(PlayerChara& owner, engine::Color color);

protected:
    std::vector<int>* List() override;
    std::optional<int> Admit(engine::Node& unit) const override;

    engine::Ref<PlayerChara> chara;
};

// The enemies that a character can strike, in the columns 3 to 10: its AttackTargetEnemys.
class PlayerCharaSearchAttackArea : public PlayerCharaSearchArea {
protected:
    std::vector<int>* List() override;
    std::optional<int> Admit(engine::Node& unit) const override;
};

struct PlayerCharaSearcheAreaSet {
    engine::Ref<PlayerCharaSearchArea> Move;
    engine::Ref<PlayerCharaSearchAttackArea> Attack;
    RECORD(PlayerCharaSearcheAreaSet, Move, Attack)
};

// A character's reaches: a set each for short, middle and long range.
class PlayerCharaSearchAreaController : public AttributeColors {
public:
    // Switches on that range's attack area (0 to 2), and for short range the move area.
    void Init(int attackType, PlayerChara& playerChara, AttributeType att);
    // Previews the reach at the cell to which the pair is dragged or on its way.
    void ShowSercheArea();
    void HideSercheArea();

    void OnDestroy() override { HideSercheArea(); }

    std::vector<PlayerCharaSearcheAreaSet> searcheAreas;
    MEMBERS(PlayerCharaSearchAreaController, AttributeColors, searcheAreas)

private:
    engine::Vec2 PreviewPlace() const;
    engine::Routine FollowPair();

    int atType = 0;
    engine::Ref<PlayerChara> pChara;
    engine::Ref<engine::Node> moveAreaShowObj, attackAreaShowObj;
    engine::RoutineRef following;
};

}  // namespace Battle
