/*
 * Works out a player's friend limit from the level alone, and writes the public details as one
 * line of text.
 */
#include "data/player/FriendData.h"

#include "app/text/Format.h"
#include "data/rules/LogicUtil.h"

namespace N7::Data {

int UserInfoData::MaxFriend() const {
    return Utils::LogicUtil::GetFriendCapacity(level);
}

std::string UserInfoData::ToString() const {
    return Format(
        "[UserInfoData]id:{0} nickname:{1} coment:{2} level:{3} accessed_at:{4} fellowship_count:{5} "
        "leader_card:{6}",
        id, nickname, comment, level, accessed_at, fellowship_count,
        leader_card ? leader_card->ToString() : "");
}

}  // namespace N7::Data
