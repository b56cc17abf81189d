#pragma once

#include "data/player/BattleSetUp.h"

namespace Battle {

// What one character is made from.
struct PlayerCharaInfo {
    N7::Data::CardBaseInfo base_info;
    N7::Data::ActiveSkill active_skill;  // front only
    int32_t hp = 0;                      // of the pair's card; below 1 it stands for base_info.hp
    int32_t order = 0;                   // the place in the deck, from 1 to 4; 0 at the back
    bool leader = false;
    std::vector<N7::Data::PassiveSkill> passive_skills;
    std::vector<N7::Data::Accessorie> accessories;  // front only
    BattleMain::FriendType friend_type = BattleMain::FriendType::OWNER;
    engine::Shared<N7::Data::AssistInfo> assist;  // empty when the card has none

    BattleMain::PlayerCharaType character_type() const { return base_info.character_type; }
};

// What a pair is made from: its front character, then its back character if it has one.
using PlayerCharaInfos = std::vector<PlayerCharaInfo>;

}  // namespace Battle
