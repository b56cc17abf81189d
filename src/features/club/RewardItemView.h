#pragma once

#include "data/player/ClubWorkingData.h"
#include "engine/draw/Text.h"

namespace N7::ClubWorking {

// A box that the two have brought home, and what is in it.
class RewardItemView : public engine::Component {
public:
    engine::Ref<engine::Node> goldBox, silverBox, blackBox, dropOpenAnime, itemContainer, treasureRoot;
    engine::Ref<engine::Text> stackText;
    MEMBERS(RewardItemView, Component,
            required(goldBox, silverBox, blackBox, dropOpenAnime, itemContainer, treasureRoot, stackText))

    void SetData(const Data::ClubWorkingRewardItemData& item);  // closed
    void Play();
    void Skip();

private:
    void SetOpen(bool open);
};

}  // namespace N7::ClubWorking
