/*
 * Checks how the static lookups of MasterDataStore answer for rows that exist, for missing rows
 * and for missing tables, and what rows compute from their own fields. Tests that need tables
 * build a Master, hand it rows through Set and then ask the store, while the first test needs a
 * store with nothing loaded. The store and the log sink are shared state, so a test that installs
 * a sink takes it out again before it ends.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Master.h"
#include "data/master/MasterBattleCardData.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Log.h"
#include "tests/Errors.h"

using namespace N7::Data;
using testing::ElementsAre;
using Container = MasterDataContainer;

namespace {

// Keeps the order of the rows, so a comparison with ElementsAre checks the sorting as well as the
// selection.
std::vector<int64_t> Ids(const auto& rows) {
    std::vector<int64_t> ids;
    for (const auto& row : rows)
        ids.push_back(row->id);
    return ids;
}

template <class T>
std::vector<T> Stages(std::initializer_list<std::pair<int64_t, int64_t>> idAndEpisode) {
    std::vector<T> stages;
    for (const auto& [id, episode] : idAndEpisode)
        stages.push_back(With<T>([&](T& stage) {
            stage.id = id;
            stage.episode_id = episode;
        }));
    return stages;
}

// Clearing `finish` opens `id`.
template <class T>
std::vector<T> Releases(std::initializer_list<std::pair<int64_t, int64_t>> idAndFinish) {
    std::vector<T> releases;
    for (const auto& [id, finish] : idAndFinish)
        releases.push_back(With<T>([&](T& release) {
            release.id = id;
            release.finish_stage_id = finish;
        }));
    return releases;
}

}  // namespace

TEST(MasterLookup, WarnsBeforeTheFirstLoad) {
    std::string log;
    // The sink appends without a separator, so the comparison below also fails if more than one
    // line is logged. It refers to the local log and must be removed before that goes out of
    // scope.
    engine::SetLogSink([&](engine::LogLevel, std::string_view line) { log += line; });
    EXPECT_FALSE(MasterDataStore::GetCardData(1));
    EXPECT_EQ(log, "MasterDataStore Uninitialized.");
    engine::SetLogSink({});
}

TEST(MasterLookup, ThrowsForRowsThatMustExist) {
    Master master;
    std::string log;
    engine::SetLogSink([&](engine::LogLevel, std::string_view line) { log += line; });
    try {
        MasterDataStore::GetAccessoryData(42);
        ADD_FAILURE();
    } catch (const std::invalid_argument& error) {
        // The exception puts the id straight after the name, while the logged line has a space
        // between them.
        EXPECT_STREQ(error.what(), "Not Found MasterAccessoryData42");
    }
    EXPECT_EQ(log, "Not Found MasterAccessoryData 42");
    // An absent table gives an empty result; once the same table is present but has no rows, the
    // same id throws.
    EXPECT_FALSE(MasterDataStore::GetClubWorkingOrder(1)) << "there is no such table";
    master.Set(&Container::clubWorkingOrders, {});
    EXPECT_THROW(MasterDataStore::GetClubWorkingOrder(1), std::out_of_range);
    EXPECT_FALSE(MasterDataStore::GetActiveSkillData(1));
    engine::SetLogSink({});
}

TEST(MasterLookup, KnowsCoinsAndPointsAsItems) {
    ExpectErrors("Not Found MasterItemData 99");
    Master master;
    const auto coin = MasterDataStore::GetItemData(4);
    EXPECT_EQ(coin->name, "コイン");
    EXPECT_EQ(coin->image_id, 10002);
    EXPECT_EQ(ConstsSettings::GetMasterData(ItemCategory::BillingPoint, 1)->id, 1);
    EXPECT_THROW(MasterDataStore::GetItemData(99), std::invalid_argument);
}

TEST(MasterLookup, PutsEventChaptersOfHighPriorityFirst) {
    Master master;
    std::vector<MasterEventChapterData> chapters(3);
    // Each pair is id and priority. Chapter 7 leads with 9; 1 and 3 tie at 5, and the lower id
    // goes first. The rows are given in a different order, so an unsorted answer fails.
    const int rows[][2] = {{3, 5}, {7, 9}, {1, 5}};
    for (int i = 0; i < 3; ++i) {
        chapters[i].id = rows[i][0];
        chapters[i].priority = rows[i][1];
    }
    master.Set(&Container::event_chapters, chapters);
    EXPECT_THAT(Ids(MasterDataStore::GetAllChapterData(true)), ElementsAre(7, 1, 3));
}

TEST(MasterLookup, SearchesTheEventTreeFirst) {
    Master master;
    // Stage 2 is in both tables with different episodes, which shows the table an answer came
    // from. With true the event table is asked first and the ordinary one is the fallback, as for
    // stage 1.
    master.Set(&Container::stages, Stages<MasterStageData>({{1, 10}, {2, 10}}));
    master.Set(&Container::event_stages, Stages<MasterEventStageData>({{2, 20}}));
    EXPECT_EQ(MasterDataStore::GetStageData(2, true)->episode_id, 20);
    EXPECT_EQ(MasterDataStore::GetStageData(2, false)->episode_id, 10);
    EXPECT_EQ(MasterDataStore::GetStageData(1, true)->episode_id, 10);
    EXPECT_FALSE(MasterDataStore::GetStageData(3, true));
    EXPECT_FALSE(MasterDataStore::GetEpisodeDataByChapter(1, true));
    EXPECT_EQ(MasterDataStore::GetScoreSpeedExpeditionTime(1, false), 0);
}

TEST(Stages, FormAChainThroughTheirReleases) {
    Master master;
    master.Set(&Container::stages, Stages<MasterStageData>({{1, 10}, {2, 10}, {3, 10}, {4, 10}, {5, 11}}));
    // Stage 2 opens both 3 and 4, and 5 follows 4 across an episode border. The way back from 4 is
    // therefore 2, then 1, while 5 is already the head of its own episode.
    master.Set(&Container::stageRelaseConditions,
               Releases<QuestReleaseMasterData>({{1, 0}, {2, 1}, {3, 2}, {4, 2}, {5, 4}}));
    const auto second = MasterDataStore::GetStageData(2, false);
    EXPECT_EQ(second->PrevQuest()->id, 1);
    EXPECT_THAT(Ids(second->NextQuest()), ElementsAre(3, 4));
    EXPECT_EQ(MasterDataStore::GetStageData(4, false)->GetHeader(10)->id, 1);
    EXPECT_EQ(MasterDataStore::GetStageData(5, false)->GetHeader(11)->id, 5)
        << "the stage before is in another episode";

    // An episode without a start stage has no header. The start stage need not be the first one
    // either: from 3 the walk goes back over 2 to 1.
    auto episode = With<MasterEpisodeData>([](auto& row) { row.id = 10; });
    EXPECT_FALSE(episode.Header());
    episode.start_stage_id = 3;
    EXPECT_EQ(episode.Header()->id, 1);
}

TEST(Stages, ThatFormARingHaveAHeaderToo) {
    Master master;
    master.Set(&Container::event_stages, Stages<MasterEventStageData>({{1, 10}, {2, 10}, {3, 10}}));
    // Each stage waits for another, so walking back from 3 visits 2 and 1 and would then return to
    // 3. The walk has to notice this, or it would never end.
    master.Set(&Container::event_stageRelaseConditions,
               Releases<EventQuestReleaseMasterData>({{1, 3}, {2, 1}, {3, 2}}));
    EXPECT_EQ(MasterDataStore::GetStageData(3, true)->GetHeader(10)->id, 1);
}

TEST(Rows, AnswerTheSmallQuestionsAboutThemselves) {
    ExpectErrors("PINK");
    Master master;
    auto card = With<MasterCardData>([](auto& row) {
        row.id = 251;
        row.rarity = 400;
        row.evolution_level = 7;
        row.limit_break_reward_accessory_id = 9;
    });
    EXPECT_EQ(card.GetMaxEvolutionCardId(), 254);
    EXPECT_EQ(card.GetLimitbreakCardId(), 255);
    EXPECT_EQ(card.GetEvolutionRewardAccessoryId(), 9);
    card.evolution_level = 1;
    EXPECT_EQ(card.GetEvolutionRewardAccessoryId(), -1);

    auto chapter = With<MasterChapterData>([](auto& row) { row.event_type = 1006; });
    EXPECT_EQ(chapter.EventType(), StoryEventType::ScenarioEvent);
    EXPECT_TRUE(chapter.IsCollabEvent());

    auto stage = With<MasterStageData>([](auto& row) { row.position = "120.5,-40"; });
    EXPECT_EQ(stage.Position(), engine::Vec2(120.5f, -40));
    auto limit = With<MasterBattleLimitEntries>([](auto& row) { row.enable_id = "3,7,12"; });
    EXPECT_THAT(*limit.GetEnableId(), ElementsAre(3, 7, 12));
    EXPECT_FALSE(MasterBattleLimitEntries().GetEnableId());

    auto snack = With<MasterStaminaItemData>([](auto& row) {
        row.add_type = 2;
        row.stamina = 30;
    });
    EXPECT_EQ(snack.Recovery(100), 30);
    // 30 percent of 101 is 30.3, and the fraction is rounded up.
    EXPECT_EQ(snack.Recovery(101), 31);

    const MasterBattleCardData fighter{.chara_type = "CAST_07", .attribute_type = "PINK"};
    EXPECT_EQ(fighter.CharaType(), Battle::BattleMain::PlayerCharaType::CAST_07);
    EXPECT_EQ(fighter.AttributeType(), Battle::BattleMain::AttributeType::NONE);

    auto reward = With<N7::Event::RewardData>([](auto& row) {
        row.content_type = "ConsumptionResourceItem";
        row.content_id = 8;
    });
    EXPECT_EQ(reward.item_category(), ItemCategory::BraveCoin);
}

TEST(Rows, OfCharactersKeepTheirFirstVoices) {
    auto character = With<MasterCharacterData>([](auto& row) {
        row.self_voice_id = "self";
        row.morning_voice_id = row.daytime_voice_id = row.night_voice_id = row.sleep_voice_id = "hello";
        row.a_word_voice_id = "word";
    });
    // Copied before either object has been asked, so that each starts without a remembered list.
    const MasterCharacterData evolved = character;
    EXPECT_THAT(evolved.GetHomeVoice(true), ElementsAre("self", "hello", "word"));
    EXPECT_THAT(character.GetHomeVoice(false), ElementsAre("self", "hello"));
    // The first answer stays with the object: after the call with false, asking with true no
    // longer adds the word.
    EXPECT_THAT(character.GetHomeVoice(true), ElementsAre("self", "hello"));
}

TEST(Rows, FillTheEffectOfALevelIntoADescription) {
    Master master;
    master.Set(&Container::braveSystemComponentEffects,
               {With<MasterBraveSystemComponentEffectData>([](auto& row) {
                   row.brave_system_component_id = 3;
                   row.level = 2;
                   // The effect contains the placeholder itself. Inserted text must not be
                   // searched again, or each replacement would leave a new placeholder to replace.
                   row.effect = "[effect]+5%";
               })});
    auto component = With<MasterBraveSystemComponentData>([](auto& row) {
        row.id = 3;
        row.description = "[effect], [effect]!";
    });
    EXPECT_EQ(component.GetDescription(2), "[effect]+5%, [effect]+5%!");
    // There is no effect row for level 1, so the whole description is empty, not just its
    // placeholders.
    EXPECT_EQ(component.GetDescription(1), "");
}
