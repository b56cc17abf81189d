/*
 * Looks for mistakes in the master tables that show only when rows are compared with one another
 * or with rules of the game. CheckMaster starts it once the text has no errors so far. Check first
 * collects the ids of all tables, and then its checks walk over the rows and hand what they find
 * to Expect, which reports it with the row's place. A broken rule doesn't stop the walk, so one
 * run reports as many mistakes as there are.
 */
#include <algorithm>
#include <set>

#include "content/MasterText.h"
#include "data/master/DateTimeText.h"
#include "data/master/MasterDataContainer.h"
#include "engine/base/Strings.h"

namespace content {
namespace {

using namespace N7::Data;

// Kinds of skill parts, as in battle/skills/SkillTypes.h.
constexpr int AttackPart = 1, GameOverPart = 15, MoreBlowsPart = 21;
constexpr int PairsOnlyMode = 2;   // the battle ends with the last pair, whatever happens to the tree
constexpr int MostExtraHits = 10;  // each of an attack comes after twice the wait of the one before

// The column of a table holds ids of another one; 0, less, or nothing stands for none.
struct Reference {
    // The views point at the literals in References, which last as long as the program.
    std::string_view table;
    std::vector<std::string_view> columns;
    std::string_view target;
};

// Names must be spelt exactly as the container and its records spell them, odd ones included:
// Number needs the column to exist, and Has throws for a table it doesn't know. A new column that
// holds ids of another table gets checked by a line here.
const std::vector<Reference>& References() {
    static const std::vector<Reference> references = {
        {"cards", {"character_id"}, "characters"},
        {"cards", {"base_card_id", "evolution_card_id"}, "cards"},
        {"cards", {"leader_skill_id", "support_skill_id"}, "passiveSkills"},
        {"cards", {"active_skill_id"}, "activeSkills"},
        {"cards", {"evolution_recipe_id"}, "evolutinRecipes"},
        {"cards",
         {"evolution_reward_accessory_1_id", "evolution_reward_accessory_2_id",
          "evolution_reward_accessory_3_id", "evolution_reward_accessory_4_id",
          "evolution_reward_accessory_5_id", "limit_break_reward_accessory_id"},
         "accessories"},
        {"cards", {"potential_gift_id"}, "giftData"},
        {"evolutinRecipes", {"resource_1_id", "resource_2_id", "resource_3_id"}, "evolutionItems"},
        {"accessories", {"skill_id"}, "passiveSkills"},
        {"activeSkills",
         {"part_1", "part_2", "part_3", "part_4", "part_5", "part_6", "part_7", "part_8", "part_9",
          "part_10"},
         "skillParts"},
        {"passiveSkills",
         {"part_1", "part_2", "part_3", "part_4", "part_5", "part_6", "part_7", "part_8", "part_9",
          "part_10"},
         "skillParts"},
        {"skillParts", {"zoon_id"}, "zoneSkills"},
        {"skillParts", {"area_id"}, "areaSkills"},
        {"zoneSkills", {"part"}, "skillParts"},
        {"areaSkills", {"part"}, "skillParts"},
        {"enhancementItems", {"available_character_id_1", "available_character_id_2"}, "characters"},
        {"noodleCookings", {"enhancement_item_id"}, "enhancementItems"},
        {"noodleCookings", {"character_id"}, "characters"},
        {"noodleCookings", {"noodle_id", "special_noodle_id"}, "noodles"},

        {"stages", {"episode_id"}, "episodes"},
        {"stages", {"chapter_id"}, "chapters"},
        {"stages", {"battle_limit_table_id"}, "battleLimitEntries"},
        {"episodes", {"chapter_id"}, "chapters"},
        {"episodes", {"start_stage_id"}, "stages"},
        {"stageRelaseConditions", {"stage_id", "finish_stage_id"}, "stages"},
        {"stageBattles", {"stage_id"}, "stages"},
        {"episodeReleaseConditions", {"episode_id", "finish_episode_id"}, "episodes"},
        {"episodeDifficulties", {"episode_id"}, "episodes"},
        {"chapterReleaseConditions", {"chapter_id"}, "chapters"},
        {"chapterReleaseConditions", {"finish_episode_id"}, "episodes"},

        {"event_stages", {"special_episode_id"}, "event_episodes"},
        {"event_stages", {"special_chapter_id"}, "event_chapters"},
        {"event_stages", {"battle_limit_table_id"}, "battleLimitEntries"},
        {"event_episodes", {"special_chapter_id"}, "event_chapters"},
        {"event_episodes", {"start_special_stage_id"}, "event_stages"},
        {"event_stageRelaseConditions", {"special_stage_id", "finish_special_stage_id"}, "event_stages"},
        {"stageBattlesEvent", {"special_stage_id"}, "event_stages"},
        {"event_episodeReleaseConditions",
         {"special_episode_id", "finish_special_episode_id"},
         "event_episodes"},
        {"event_episodeDifficulties", {"special_episode_id"}, "event_episodes"},
        {"eventItems", {"special_chapter_id"}, "event_chapters"},
        {"specialAttackCards", {"special_chapter_id"}, "event_chapters"},
        {"specialAttackCards", {"base_card_id"}, "cards"},
        {"specialAttackCharacters", {"special_chapter_id"}, "event_chapters"},
        {"specialAttackCharacters", {"character_id"}, "characters"},
        {"stack_point_event_rewards", {"stack_point_event_id"}, "event_chapters"},

        {"braveSystemSkills", {"brave_system_component_recipe_id"}, "braveSystemResipes"},
        {"braveSystemComponentEffects", {"brave_system_component_id"}, "braveSystemComponents"},
        {"braveSystemResipes", {"resource_1_id", "resource_2_id", "resource_3_id"}, "evolutionItems"},
        {"bundleAdventures",
         {"adventure_book_1_id", "adventure_book_2_id", "adventure_book_3_id", "adventure_book_4_id",
          "adventure_book_5_id", "adventure_book_6_id", "adventure_book_7_id"},
         "adventures"},
        {"clubWorkingOrders",
         {"reward_box_1_id", "reward_box_2_id", "reward_box_3_id"},
         "clubWorkingOrderRewardBoxes"},
        {"cartoonStories", {"cartoon_chapter_id"}, "cartoonChapters"},
        {"cartoonFrames", {"cartoon_story_id"}, "cartoonStories"},
        {"bingoSheets", {"cartoon_chapter_id"}, "cartoonChapters"},
        {"bingoSquares", {"bingo_sheet_id"}, "bingoSheets"},
        {"bingoSquares", {"bingo_open_item_id"}, "bingoOpenItems"},
        {"bingoSquares", {"cartoon_frame_id"}, "cartoonFrames"},
    };
    return references;
}

class Check {
public:
    // Number is asked for "id" in all tables, so a table with rows must have that column. An empty
    // table gets an empty set too, which lets Has answer no for it instead of throwing.
    explicit Check(MasterText& text) : text(text), tables(*text.container) {
        for (const auto& table : tables.Tables()) {
            auto& known = ids[table.name];
            for (size_t row = 0; row < table.rows->Size(); ++row)
                known.insert(Number(*table.rows, row, "id"));
        }
    }

    // The checks share only the ids and levels gathered at construction and none uses what another
    // found, so their order decides nothing but the order of the complaints.
    void All() {
        CheckReferences();
        CheckRewards();
        CheckTrees();
        CheckCards();
        CheckLevels();
        CheckItems();
        CheckSkillTexts();
        CheckSkillStrengths();
        CheckRequiredRows();
    }

private:
    // Reads a column by its name, whatever integer type it has. An optional is unwrapped first,
    // and one without a value reads as 0, which the references take for none.
    static int64_t Number(const MasterRows& rows, size_t row, std::string_view column) {
        const engine::Member* member = rows.RecordClass().Find(column);
        const void* value = member->In(rows.At(row));
        const engine::Type* type = &member->type();
        if (type->kind == engine::Kind::Optional) {
            value = type->get(value);
            type = &type->element();
        }
        return value ? engine::ReadInt(*type, value) : 0;
    }

    // The row is its index in the table, counted from 0, from which PlaceOf makes the place in the
    // file. Loops over All() therefore have to count along with each record, even one they find
    // nothing wrong with.
    void Expect(bool holds, std::string_view table, size_t row, const std::string& complaint) {
        if (!holds)
            text.Complain(text.PlaceOf(table, row), complaint);
    }

    // Throws std::out_of_range for a table name that the container doesn't have, so a typing
    // mistake in a check shows itself.
    bool Has(std::string_view table, int64_t id) const { return ids.at(table).contains(id); }

    // An id of 0 or less passes as none. Otherwise a missing row is reported at the one that names
    // it, such as "character_id is 7, which characters lack".
    void ExpectRow(std::string_view from, size_t row, std::string_view column, std::string_view table,
                   int64_t id) {
        Expect(id <= 0 || Has(table, id), from, row,
               std::string(column) + " is " + std::to_string(id) + ", which " + std::string(table) + " lack");
    }

    void CheckReferences() {
        for (const Reference& reference : References()) {
            const MasterRows& rows = tables.Table(reference.table);
            for (const std::string_view column : reference.columns)
                for (size_t row = 0; row < rows.Size(); ++row)
                    ExpectRow(reference.table, row, column, reference.target, Number(rows, row, column));
        }
    }

    // The category decides which table the id belongs to. The category itself must have a name in
    // ItemCategory.
    void CheckReward(std::string_view table, size_t row, const std::string& name, int64_t category,
                     int64_t id) {
        Expect(!NamesOf(ItemCategory{}).Name(category).empty(), table, row,
               name + " is of the kind " + std::to_string(category) + ", which doesn't exist");
        // TableOf gives the rows without their name, so the table is found again by comparing
        // addresses. If no table has these rows, the id isn't looked up at all.
        const MasterRows* rewards = tables.TableOf(static_cast<ItemCategory>(category));
        for (const auto& target : tables.Tables())
            if (target.rows == rewards)
                ExpectRow(table, row, name, target.name, id);
    }

    void CheckRewards() {
        // Three rewards stand side by side in a row, as pairs of columns: "score_reward_" and '1'
        // lead to "score_reward_1_item_category_id" and "score_reward_1_content_id".
        const auto triples = [&](std::string_view table, const std::string& prefix) {
            const MasterRows& rows = tables.Table(table);
            for (size_t row = 0; row < rows.Size(); ++row)
                for (const char number : {'1', '2', '3'}) {
                    const std::string reward = prefix + number;
                    CheckReward(table, row, reward, Number(rows, row, reward + "_item_category_id"),
                                Number(rows, row, reward + "_content_id"));
                }
        };
        for (const char* table : {"stages", "event_stages"}) {
            triples(table, "score_reward_");
            triples(table, "finished_reward_");
        }
        triples("episodeDifficulties", "score_completed_reward_");
        triples("event_episodeDifficulties", "score_completed_reward_");

        size_t row = 0;
        for (const auto& box : tables.clubWorkingOrderRewardBoxes.All())
            CheckReward("clubWorkingOrderRewardBoxes", row++, "item_master_id", box->item_category,
                        box->item_master_id);
        row = 0;
        for (const auto& reward : tables.stack_point_event_rewards.All()) {
            const ItemCategory category = reward->item_category();
            // These rewards give their kind as a text. It is checked here so that the complaint
            // can quote the content_type as it was written, while CheckReward only sees the
            // category made from it. The row is counted on in the call after this one, as both
            // must name the same row.
            Expect(category != ItemCategory::None && category != ItemCategory::ConsumptionResourceItem,
                   "stack_point_event_rewards", row,
                   "there is no " + OrEmpty(reward->content_type) + ' ' + std::to_string(reward->content_id));
            CheckReward("stack_point_event_rewards", row++, "content_id", static_cast<int64_t>(category),
                        reward->content_id);
        }
        row = 0;
        for (const auto& gacha : tables.gachas.All()) {
            // Two lists that belong together by position: the second kind goes with the second id,
            // and the shorter list sets the number of pairs. A kind without a known name is passed
            // on as 0.
            const auto kinds = engine::SplitAt(OrEmpty(gacha->pickup_type), ';');
            const auto ids = engine::SplitAt(OrEmpty(gacha->pickup_id), ';');
            for (size_t i = 0; i < std::min(kinds.size(), ids.size()); ++i)
                CheckReward("gachas", row, "pickup_id", NamesOf(ItemCategory{}).Value(kinds[i]).value_or(0),
                            std::atoll(ids[i].c_str()));
            ++row;
        }
    }

    // Progress and rewards name stages, episodes and chapters of both trees by their ids alone.
    void CheckTrees() {
        // Each pair is a normal table and its event counterpart. A shared id is reported at the
        // event's row.
        for (const auto& [normal, event] :
             {std::pair("stages", "event_stages"), std::pair("episodes", "event_episodes"),
              std::pair("chapters", "event_chapters")}) {
            const MasterRows& rows = tables.Table(event);
            for (size_t row = 0; row < rows.Size(); ++row)
                Expect(!Has(normal, Number(rows, row, "id")), event, row,
                       "the id is one of the normal " + std::string(normal) + " too");
        }
        size_t row = 0;
        // row++ can stand in the call because it is the only one in the loop. Where a loop has
        // several, the last one counts on, or the later complaints would name the wrong row.
        for (const auto& release : tables.chapterReleaseConditions.All())
            Expect(release->id == release->chapter_id, "chapterReleaseConditions", row++,
                   "the id must be the chapter's own");
        CheckElements(tables.episodes, "episodes", tables.stages);
        CheckElements(tables.event_episodes, "event_episodes", tables.event_stages);
        CheckPlaces(tables.stages, "stages");
        CheckPlaces(tables.event_stages, "event_stages");
        row = 0;
        for (const auto& entries : tables.battleLimitEntries.All()) {
            // A row without a list has nothing to look up.
            for (const int32_t character : entries->GetEnableId().value_or(std::vector<int32_t>()))
                ExpectRow("battleLimitEntries", row, "enable_id", "characters", character);
            ++row;
        }
        row = 0;
        for (const auto& season : tables.event_episodeReleaseConditions.All()) {
            DateTime start, end;
            // Both times must be readable and in order, and the end is read only if the start was.
            // A season with an empty end_at passes whatever its start_at holds; one with an end_at
            // needs the whole.
            const bool isWhole = engine::ReadText(start, OrEmpty(season->start_at)) &&
                                 engine::ReadText(end, OrEmpty(season->end_at)) && start < end;
            Expect(isWhole || OrEmpty(season->end_at).empty(), "event_episodeReleaseConditions", row++,
                   "end_at needs a start_at before it, or what players had in earlier seasons comes back");
        }
        CheckRings(tables.stageRelaseConditions, "stageRelaseConditions");
        CheckRings(tables.event_stageRelaseConditions, "event_stageRelaseConditions");
    }

    // The map promises the player one element of strays, or none.
    template <class Episode, class Stage>
    void CheckElements(const MasterTable<Episode>& episodes, std::string_view table,
                       const MasterTable<Stage>& stages) {
        size_t row = 0;
        for (const auto& episode : episodes.All()) {
            // Gathers the elements of all stages of the episode, where the set merges repeated
            // ones and -1 stands for none. Stages with 2, -1, -1 and 2, 2, -1 leave just 2, so the
            // episode must say 2; another stage with a 3 makes it two elements and the answer -1.
            // An episode without stages must say -1 as well.
            std::set<int32_t> found;
            for (const auto& stage : stages.All())
                if (stage->episode_id == episode->id)
                    found.insert({stage->element_1, stage->element_2, stage->element_3});
            // Has to happen before counting, or a single element beside an empty slot would count
            // as two.
            found.erase(-1);
            const int32_t element = found.size() == 1 ? *found.begin() : -1;
            Expect(episode->element == element, table, row++,
                   "element must be " + std::to_string(element) + ", as the stages have it");
        }
    }

    // A map is as wide as the narrowest screen.
    template <class Stage>
    void CheckPlaces(const MasterTable<Stage>& stages, std::string_view table) {
        // Stages may share a cell if their episode or difficulty differs. insert says in its
        // second value whether the place was still free.
        std::set<std::tuple<int64_t, int32_t, float, float>> taken;
        size_t row = 0;
        for (const auto& stage : stages.All()) {
            const engine::Vec2 cell = stage->Position();
            Expect(taken.insert({stage->episode_id, stage->difficulty, cell.x, cell.y}).second, table, row,
                   "position is another stage's, which nobody could tap");
            Expect(cell.x <= 33 && cell.y <= 15, table, row++, "position lies beyond the map's 33 and 15");
        }
    }

    template <class T>
    void CheckRings(const MasterTable<T>& releases, std::string_view table) {
        size_t row = 0;
        for (const auto& release : releases.All()) {
            // Follows the releases from a stage to the one that must be finished before it, until
            // there is no further release or one comes up again. If 1 needs 2, 2 needs 3 and 3
            // needs 2, the walk from 1 meets 2 a second time and stops there. So a stage that
            // merely leads into a ring is reported too, as it couldn't be opened either.
            std::set<int64_t> seen = {release->id};
            auto before = releases.Find(release->finish_stage_id);
            // The insert both remembers the release and ends the loop at one already seen; without
            // it a ring would keep the loop running forever.
            while (before && seen.insert(before->id).second)
                before = releases.Find(before->finish_stage_id);
            Expect(!before, table, row, "the stages that open one another form a ring");
            // The walk looks releases up by stage id, which works only if a release carries the id
            // of its stage.
            Expect(release->id == release->stage_id, table, row++, "the id must be the stage's own");
        }
    }

    void CheckCards() {
        size_t row = 0;
        for (const auto& card : tables.cards.All()) {
            // Takes the row by reference, so the complaints name the card at hand although the
            // lambda is made before the row counts on.
            const auto expect = [&](bool holds, const char* complaint) {
                Expect(holds, "cards", row, complaint);
            };
            // The cards of a line differ only in the last digit of their ids. 100011 must have
            // evolution_level 2, base_card_id 100010, and as its evolution_card_id either 100012
            // or 0 for none.
            expect(card->id % 10 == card->evolution_level - 1,
                   "the last digit of the id must be evolution_level - 1");
            expect(card->base_card_id == card->id / 10 * 10,
                   "base_card_id must be the first card of the line");
            expect(card->evolution_card_id == 0 || card->evolution_card_id == card->id + 1,
                   "evolution_card_id must be the next id");
            expect((card->evolution_card_id == 0) == (card->evolution_recipe_id == 0),
                   "evolution needs both a card and a recipe");
            const bool isAssist = card->attack_type == static_cast<int>(Range::Assist);
            // Only cards that evolve further are held to the limit, which EvolutionMaxIndex gives
            // separately for assist cards and for the others.
            expect(
                card->evolution_card_id == 0 || card->evolution_level <= card->EvolutionMaxIndex(!isAssist),
                "no screen offers this evolution: an assist card knows no limit break");
            // These two ids are worked out by the card's own methods instead of standing in a
            // column, so CheckReferences can't look them up. An assist card needs no limit break
            // row.
            expect(Has("cards", card->GetMaxEvolutionCardId()), "the line lacks its last evolution");
            expect(isAssist || Has("cards", card->GetLimitbreakCardId()), "the line lacks its limit break");
            expect(card->growth_kind >= 0 && card->growth_kind <= 5, "growth_kind goes from 0 to 5");
            // Both ends belong to the range, and each missing level makes a complaint of its own.
            for (int level = card->min_level; level <= card->max_level; ++level)
                expect(levels.contains({card->level_category, level}),
                       "card_levels lack a level of the card");
            ++row;
        }
    }

    void CheckLevels() {
        // Takes the rows of either table, as their records have the same two fields. Row 0 must
        // hold level 1, row 1 level 2, and so on without gaps or doubles.
        const auto consecutive = [&](const auto& rows, std::string_view table) {
            // Below zero, so that the first level may have a max_exp of 0. After that an equal
            // value is refused as well as a smaller one.
            int64_t exp = -1;
            size_t row = 0;
            for (const auto& level : rows.All()) {
                Expect(level->level == static_cast<int>(row) + 1, table, row,
                       "levels must follow one another from 1");
                Expect(level->max_exp > exp, table, row, "max_exp must grow");
                exp = level->max_exp;
                ++row;
            }
        };
        consecutive(tables.userLevels, "userLevels");
        consecutive(tables.familiarityLevels, "familiarityLevels");

        size_t row = 0;
        for (const auto& accessory : tables.accessories.All()) {
            // Accessories have no level category of their own; their levels are found by rarity.
            // Only level 2 is looked for, the first step up.
            const auto second = tables.accessoryLevels.First([&](const auto& level) {
                return level.rarity == static_cast<int>(accessory->rarity) && level.level == 2;
            });
            Expect(second != nullptr, "accessories", row++, "accessory_levels lack level 2 of the rarity");
        }
    }

    void CheckItems() {
        size_t row = 0;
        for (const auto& item : tables.evolutionItems.All()) {
            // Dividing by 10 drops the last digit and the remainder keeps the one before it: 20023
            // becomes 2002 and then 2. Ids from 20110 on are free of the rule.
            const int64_t size = item->id / 10 % 10;
            Expect(item->id >= 20110 || (size >= 1 && size <= 3), "evolutionItems", row++,
                   "the tens digit of the id tells the size: 1, 2 or 3");
        }
        row = 0;
        for (const auto& item : tables.eventItems.All())
            Expect(item->content_id >= 41 && item->content_id <= 43, "eventItems", row++,
                   "content_id is " + std::to_string(item->content_id) + ", not 41, 42 or 43");
    }

    // ReplaceInfo puts numbers in place of the names in brackets, so a "[" that is still there
    // afterwards belongs to a name it doesn't know. This also means that a skill's text can't show
    // a bracket of its own.
    template <class T>
    void CheckTextsOf(const MasterTable<T>& skills, std::string_view table) {
        size_t row = 0;
        for (const auto& skill : skills.All()) {
            for (const auto& words : {skill->name, skill->detail})
                Expect(skill->ReplaceInfo(words, 1).find('[') == std::string::npos, table, row,
                       "a number in brackets has no known name: " + OrEmpty(words));
            ++row;
        }
    }

    void CheckSkillTexts() {
        CheckTextsOf(tables.activeSkills, "activeSkills");
        CheckTextsOf(tables.passiveSkills, "passiveSkills");
    }

    // A part works with its own value times the skill's number for the level.
    void CheckStrength(std::string_view table, size_t row, const SkillPartSet& use) {
        const auto part = tables.skillParts.Find(use.part);
        // A part that doesn't exist is left to CheckReferences, which goes through the part
        // columns of the skills, zones and areas.
        if (!part)
            return;
        // A negative value turns the order round: -2 with 1 to 3 gives -2 and -6, so -6 is the
        // least. The braces matter too: they make minmax return copies, where two plain arguments
        // would leave references to products that are already gone.
        const auto [least, most] = std::minmax({part->value * use.min, part->value * use.max});
        // The whole range must lie below 2 or start at 3 or above, since a skill may take any
        // strength between its ends. 1 to 1 and 3 to 4 pass, but 1 to 3 doesn't, though neither
        // end is 2.
        Expect(part->part_type != GameOverPart || most < PairsOnlyMode || least >= PairsOnlyMode + 1, table,
               row, "the game-over mode 2 leaves a boss at the tree, where nobody reaches him");
        Expect(part->part_type != MoreBlowsPart || most <= MostExtraHits, table, row,
               "a blow has at most " + std::to_string(MostExtraHits) + " further hits");
    }

    void CheckSkillStrengths() {
        // Active and passive skills have several parts, all of which are reported at the skill's
        // row; zones and areas below have a single one.
        const auto skills = [&](const auto& rows, std::string_view table) {
            size_t row = 0;
            for (const auto& skill : rows.All()) {
                for (const SkillPartSet& use : skill->partIds())
                    CheckStrength(table, row, use);
                ++row;
            }
        };
        const auto fields = [&](const auto& rows, std::string_view table) {
            size_t row = 0;
            for (const auto& skill : rows.All())
                CheckStrength(table, row++, skill->partId());
        };
        skills(tables.activeSkills, "activeSkills");
        skills(tables.passiveSkills, "passiveSkills");
        fields(tables.zoneSkills, "zoneSkills");
        fields(tables.areaSkills, "areaSkills");

        size_t row = 0;
        // Here the number stands in the part itself and no skill multiplies it, so the parts are
        // checked directly, used or not.
        for (const auto& part : tables.skillParts.All())
            Expect(
                part->part_type != AttackPart || part->effect_time <= MostExtraHits, "skillParts", row++,
                "effect_time counts the further hits of an attack: at most " + std::to_string(MostExtraHits));
    }

    void CheckRequiredRows() {
        // Rows that must be there even if no other table refers to them, which is why
        // CheckReferences can't miss them.
        const std::pair<const char*, std::vector<int64_t>> required[] = {
            {"cards", {100010, 100011, 100020, 100040, 100050}},  // the tutorial's
            {"enhancementItems", {1}},
            {"autoClearTickets", {1, 2}},
        };
        for (const auto& [table, rows] : required)
            for (const int64_t id : rows)
                if (!Has(table, id))
                    text.Complain(table, "the row " + std::to_string(id) + " must exist");
    }

    MasterText& text;
    MasterDataContainer& tables;
    // Filled in the constructor and only read afterwards. The keys are views and don't own the
    // names, so the names of the tables must outlive the Check.
    std::map<std::string_view, std::set<int64_t>> ids;
    // Pairs of level_category and level, gathered once so that CheckCards needn't search the table
    // for each level of each card. The lambda reads tables, and members are set up in the order of
    // their declaration, so this one must stay below it.
    const std::set<std::pair<int, int>> levels = [this] {
        std::set<std::pair<int, int>> found;
        for (const auto& row : tables.cardLevels.All())
            found.insert({row->level_category, row->level});
        return found;
    }();
};

}  // namespace

// With errors already found the checks are left out, as they rely on the rows having been read
// properly and would add complaints that only follow from the first ones.
void CheckMaster(MasterText& text) {
    if (text.errors.empty())
        Check(text).All();
}

}  // namespace content
