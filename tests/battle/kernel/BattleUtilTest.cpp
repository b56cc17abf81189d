#include <gtest/gtest.h>

#include <fstream>

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "engine/base/Content.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/World.h"

using namespace Battle;
using N7::Sound::Conductor;
using N7::Sound::SEList;

namespace {

// Effects take the first free place: that of one more tells how many play. Ends them all.
int EffectsStarted() {
    const int playing = Conductor::PlaySE(SEList::battle_se_031);
    Conductor::StopAllSE();
    return playing;
}

}  // namespace

TEST(BattleUtil, AttributesMeetAsTheChartSays) {
    // A row for each attack, a letter for each defender: none, red, blue, green, yellow, purple.
    const std::string chart[] = {"......", "..-+..", ".+.-..", ".-+...", "....-+", "....+-"};
    const std::map<char, float> rates{{'+', 1.5f}, {'.', 1}, {'-', 0.75f}};
    for (int attack = 0; attack < 6; ++attack) {
        for (int defender = 0; defender < 6; ++defender) {
            const auto match =
                BattleUtil::GetAttackCompatibility(AttributeType(defender), AttributeType(attack));
            EXPECT_EQ(BattleUtil::GetDamageRate(match), rates.at(chart[attack][defender]))
                << attack << " on " << defender;
        }
    }
}

TEST(BattleUtil, ACrowdSoundsLikeOneAndNobodyOnceTheGateIsClosed) {
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    engine::World world;
    for (const char* cue : {SEList::battle_se_031, SEList::battle_se_031, SEList::battle_se_032})
        BattleUtil::PlaySoundRx(cue);
    EXPECT_EQ(EffectsStarted(), 2);
    for (int frame = 1; frame <= 21; ++frame) {
        world.Frame(0.02);
        BattleUtil::PlaySoundRx(SEList::battle_se_031);
        EXPECT_EQ(EffectsStarted(), frame == 21) << frame;
    }

    BattleUtil::SetSoundPlay(false);
    BattleUtil::PlaySoundRx(SEList::battle_se_032);
    BattleUtil::PlaySound(SEList::battle_se_032);
    EXPECT_EQ(EffectsStarted(), 0);
    BattleUtil::PlayVoice(SEList::battle_se_031);
    BattleUtil::PlayVoice(SEList::battle_se_031, true);
    EXPECT_EQ(Conductor::PlayVOICE(SEList::battle_se_031), 1);
}

TEST(BattleUtil, PaintSparesShadows) {
    engine::World world;
    engine::Scenes::CreateEmpty("Battle");
    engine::Node& figure = engine::CreateNode("Figure");
    const auto& body = engine::CreateNode("Body", &figure).Add<engine::SpriteRenderer>();
    const auto& shadow = engine::CreateNode("Shadow", &figure).Add<engine::SpriteRenderer>();
    const engine::Color red{1, 0, 0, 1};
    BattleUtil::Paint(&figure, red);
    EXPECT_EQ(body.color, red);
    EXPECT_EQ(shadow.color, engine::Color());
}

TEST(BattleConstants, CallsCharactersAsTheirTableDoes) {
    std::ifstream table("content/master/characters.csv");
    int named = 0;
    for (std::string row; std::getline(table, row);) {
        const int id = std::atoi(row.c_str());
        if (id < 1 || id >= 100)
            continue;
        std::erase(row, ' ');
        EXPECT_TRUE(
            row.starts_with(std::to_string(id) + "," + BattleConstants::CharaName(PlayerCharaType(id)) + ","))
            << row;
        ++named;
    }
    EXPECT_GT(named, 0);
    EXPECT_EQ(BattleConstants::CharaName(PlayerCharaType::CAST_28, 24), "刻野クルリ<size=24>(小)</size>");
    EXPECT_EQ(BattleConstants::CharaName(PlayerCharaType(999), 24), BattleConstants::NO_NAME_CHARA);
}
