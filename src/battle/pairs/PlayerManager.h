#pragma once

#include <map>

#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Battle {

class PlayerChara;
class PlayerPair;

// Who is on the field on the player's side. A fallen pair is missing until it comes back as a new object.
class PlayerManager : public engine::Component {
public:
    static PlayerManager* Instance();  // null outside a battle
    void Initialize();                 // becomes the instance, with nobody registered

    engine::OrderedMap<int, engine::Ref<PlayerPair>> Pairs;    // by PairId
    engine::OrderedMap<int, engine::Ref<PlayerChara>> Charas;  // by Id()

    PlayerPair* FindPair(int pairId) const;  // null when it is not on the field
    PlayerPair* GetLeaderPair() const { return FindPair(0); }
    // Copies, for walks that may set off skills.
    std::vector<engine::Ref<PlayerPair>> AllPairs() const;
    std::vector<engine::Ref<PlayerChara>> AllCharas() const;

    void AddPair(PlayerPair& pair);  // a second one with the same id stays out
    bool RemovePair(const PlayerPair& pair);
    void AddChara(PlayerChara& chara);
    bool RemoveChara(const PlayerChara& chara);

    // How often a passive skill has fired in this battle; the counts outlive the pair's death.
    void AddPassiveActiveCount(int pairId, int64_t passiveSkillId);
    int GetPassiveActiveCount(int pairId, int64_t passiveSkillId) const;

    // The front character whose special-attack button lies under a point of the world, or null.
    PlayerChara* GetSkillButtonForTap(engine::Vec2 tap) const;

    bool IsAllOverBattleLv(int level) const;  // those who wait for revival too
    bool IsAllHpParDown(float par) const;     // no pair has more than this share of its HP

private:
    std::map<int, std::map<int64_t, int>> PairPassiveActiveCount;
};

}  // namespace Battle
