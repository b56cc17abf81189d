#pragma once

#include <array>

#include "features/quests/map/QuestComponent.h"

// One page of the map: the stages of an episode at one difficulty.
class MapContentItem : public engine::Component {
public:
    static constexpr int Difficulties = 3;
    using Tap = std::function<void(const N7::Data::StageData&)>;

    engine::Ref<engine::Node> gridItem;  // stands where the cells are counted from
    engine::Ref<engine::Text> text;      // says why there are no stages
    MEMBERS(MapContentItem, Component, required(gridItem, text))

    static std::string WhatOpens(const N7::Data::AbstractMasterEpisodeData& episode, int difficulty);
    void Setup(const N7::Data::EpisodeNode& episode, int difficulty, int64_t layoutId, const Tap& tap);

    const std::vector<engine::Ref<QuestComponent>>& Stages() const { return stages; }
    // The stars that were gathered, and those that can be.
    std::pair<int, int> StaCounter() const { return {currentStar, totalStar}; }
    // Which difficulties can be chosen.
    const std::array<bool, Difficulties>& GetDifficultyFlag() const { return difficultyButtonFlag; }

private:
    void Place(const N7::Data::StageData& stage, int64_t layoutId, const Tap& tap);

    std::vector<engine::Ref<QuestComponent>> stages;
    std::array<bool, Difficulties> difficultyButtonFlag{};
    int currentStar = 0, totalStar = 0;
};
