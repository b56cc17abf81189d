#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "battle/kernel/GameTime.h"

// Looks at a battle in each frame. What stays wrong for longer than so many of its seconds is a fault:
//
//     Referee referee(0.5f, WhatIsWrongNow);
//     AutoFight{.stage = 10101, .watch = std::ref(referee)}.Run();
//     EXPECT_THAT(referee.faults, IsEmpty());
class Referee {
public:
    using Look = std::function<std::vector<std::string>()>;

    Referee(float patience, Look look) : patience(patience), look(std::move(look)) {}

    void operator()() {
        const float now = Battle::GameTime::BattleTime();
        std::map<std::string, float> stillWrong;
        for (const std::string& wrong : look()) {
            const auto seen = wrongSince.find(wrong);
            const float since = seen == wrongSince.end() ? now : seen->second;
            stillWrong[wrong] = since;
            if (now - since > patience)
                faults.insert(wrong);
        }
        wrongSince = std::move(stillWrong);
    }

    std::set<std::string> faults;

private:
    float patience;
    Look look;
    std::map<std::string, float> wrongSince;
};
