/*
 * Checks the helpers that battle code shares: attribute matchups, gated sounds, tinting of figures
 * and character names. Sounds are judged by the place that the Conductor gives to one more sound,
 * since that equals the number already playing. The sound test needs real content roots and cue
 * sheets before it plays anything, and the name test reads the character table from disk.
 */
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

constexpr const char* click = SEList::system_se_common_button;
constexpr const char* chime = SEList::system_se_ok_button;

// Effects take the first free place: that of one more tells how many play. Ends them all.
int EffectsStarted() {
    // This goes straight to the Conductor, so neither the limit on repeated cues nor the closed
    // gate of BattleUtil holds back the probe.
    const int playing = Conductor::PlaySE(click);
    Conductor::StopAllSE();
    return playing;
}

}  // namespace

// The defender is the first argument and the attack the second, the reverse of the chart's
// indices. Row 1, column 3 is red on green: '+', so 1.5.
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
    Conductor::AddCueSheet("system_se", "", "system_se");
    Conductor::AddCueSheet("in_app_sound", "", "in_app_sound");
    for (const char* cue : {click, click, chime})
        BattleUtil::PlaySoundRx(cue);
    // Two clicks in one frame count once, and the chime, another cue, sounds beside them.
    EXPECT_EQ(EffectsStarted(), 2);
    for (int frame = 1; frame <= 21; ++frame) {
        world.Frame(0.02);
        BattleUtil::PlaySoundRx(click);
        // A repeated click stays silent for 20 frames of 0.02 s, that is 0.4 s, and sounds again
        // in the 21st. The dropped attempts must not prolong the wait.
        EXPECT_EQ(EffectsStarted(), frame == 21) << frame;
    }

    BattleUtil::SetSoundPlay(false);
    BattleUtil::PlaySoundRx(chime);
    BattleUtil::PlaySound(chime);
    EXPECT_EQ(EffectsStarted(), 0);
    BattleUtil::PlayVoice(click);
    BattleUtil::PlayVoice(click, true);
    // The probe gets place 1, so one of the two voices is playing although the gate is closed.
    EXPECT_EQ(Conductor::PlayVOICE(click), 1);
}

TEST(BattleUtil, PaintSparesShadows) {
    engine::World world;
    engine::Scenes::CreateEmpty("Battle");
    engine::Node& figure = engine::CreateNode("Figure");
    const auto& body = engine::CreateNode("Body", &figure).Add<engine::SpriteRenderer>();
    const auto& shadow = engine::CreateNode("Shadow", &figure).Add<engine::SpriteRenderer>();
    const engine::Color red{1, 0, 0, 1};
    BattleUtil::Paint(&figure, red);
    // The tint goes halfway from white to the paint: (1 + 0) / 2 = 0.5 for green and blue. The
    // sprite's own colour stays as it was.
    EXPECT_EQ(body.tint, (engine::Color{1, 0.5f, 0.5f, 1}));
    EXPECT_EQ(body.color, engine::Color()) << "its own";
    EXPECT_EQ(shadow.tint, engine::Color());
}

TEST(BattleConstants, CallsCharactersAsTheirTableDoes) {
    std::ifstream table("content/master/characters.csv");
    int named = 0;
    for (std::string row; std::getline(table, row);) {
        const int id = std::atoi(row.c_str());
        // A heading has no leading number, so atoi gives 0 and the row is skipped.
        if (id < 1 || id >= 100)
            continue;
        // Names are compared without spaces, so the row loses its own first.
        std::erase(row, ' ');
        EXPECT_TRUE(
            row.starts_with(std::to_string(id) + "," + BattleConstants::CharaName(PlayerCharaType(id)) + ","))
            << row;
        ++named;
    }
    // If the table could not be opened, the loop would check nothing and the test would pass.
    EXPECT_GT(named, 0);
    EXPECT_EQ(BattleConstants::CharaName(PlayerCharaType::CAST_28, 24), "刻野クルリ<size=24>(小)</size>");
    EXPECT_EQ(BattleConstants::CharaName(PlayerCharaType(999), 24), BattleConstants::NO_NAME_CHARA);
}
