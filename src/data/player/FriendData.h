#pragma once

#include "data/player/CardData.h"
#include "data/player/ProfileData.h"

namespace N7::Data {

// The two cards that lead a friend's deck.
struct FriendPair {
    int32_t id = 0, primary = 0, secondary = 0;
    RECORD(FriendPair, id, primary, secondary)
};

// Another player: a friend, or somebody who lends a card as a guest.
struct FriendPropertyData {
    int32_t id = 0, level = 0;
    int32_t friend_point = 0;  // what taking the card along brings
    bool fellow = false;       // a friend
    std::string nickname;
    int64_t accessed_at = 0;
    engine::Shared<CardDataWithSupport> leader_card;
    int32_t title_item_id = 0;
    std::string user_id;  // the public code
    int64_t last_login = 0;
    ProfileData profile;
    FriendPair leader_pairs;

    RECORD(FriendPropertyData, id, level, friend_point, fellow, nickname, accessed_at, leader_card,
           title_item_id, user_id, last_login, profile, leader_pairs)
};

// What everybody may know of a player.
struct UserInfoData {
    std::string id;  // the public code
    std::string nickname;
    std::string comment;
    int32_t level = 0;
    int64_t accessed_at = 0;
    int32_t fellowship_count = 0;
    engine::Shared<CardDataWithSupport> leader_card;
    int32_t title_item_id = 0;

    int MaxFriend() const;
    std::string ToString() const;
    RECORD(UserInfoData, id, nickname, comment, level, accessed_at, fellowship_count, leader_card,
           title_item_id)
};

}  // namespace N7::Data
