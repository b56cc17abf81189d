/*
 * Builds a quest and deck with repeated and nested entries and compares the load list made from
 * them, order included. Skill rows go into the tables first, because the list follows a card's
 * ability to its part and from there to a cut-in.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/flow/BattleLoadList.h"
#include "tests/battle/Arena.h"

using namespace N7::Data;
using testing::ElementsAre;

TEST(LoadList, NamesEachBundleOnceAndFollowsCutInsAndBosses) {
    Arena arena;
    MasterSkillPartData cutIn;
    cutIn.id = 9001;
    cutIn.part_type = 23;
    // The third and fourth fields become the card id and the cutscene id: 100050 and 5. The card's
    // image is then loaded as well.
    cutIn.name = "a,b,100050,5";
    MasterPassiveSkillData ability;
    ability.id = 9002;
    ability.part_1 = cutIn.id;
    ability.prefab_name = "Battle_Glow";
    arena.AddRow(&Arena::Tables::skillParts, cutIn);
    arena.AddRow(&Arena::Tables::passiveSkills, ability);

    arena.Deck(0).active_skill.reset();
    // The same ability at two levels must give its effect and its cut-in once. The effect's name
    // is listed in lower case.
    arena.Deck(0).passive_skills = {{9002, 1}, {9002, 2}};
    arena.Deck(0).supporter = engine::MakeShared<SupporterCardData>(SupporterCardData{Fighter(100020)});
    arena.quest.enemies.push_back(engine::MakeShared<EnemyData>(Stray("lookalike")));
    // A stray's character_type adds no bundle, while the 7 of the boss below brings
    // battle/character_07.
    arena.quest.enemies[1]->character_type = 8;
    arena.AddBoss().statuses[0].enemy->character_type = 7;

    const Battle::BattleLoadList list(arena.quest);
    EXPECT_THAT(list.bundles,
                ElementsAre("battle/character_common", "battle/model_common", "accessory/accessory_common",
                            "battle/character_01", "battle/character_02", "card/image_100010",
                            "card/image_100050", "battle/model_02", "character/sd", "battle/enemy_common",
                            "battle/enemy_0001", "battle/character_07"));
    EXPECT_THAT(list.voiceSheets, ElementsAre("chara_01", "chara_02", "chara_99"));
    EXPECT_THAT(list.effects, ElementsAre("battle_glow"));
    EXPECT_THAT(list.cutIns, ElementsAre(Battle::BattleLoadList::CutIn{.cardId = 100050, .cutsceneId = 5}));
}
