/*
 * Keeps the levels of a player's lessons and applies what they give: passive skills in a sortie,
 * more coins for a victory, and a higher maximum of stamina. Skills and coins are worked out from
 * LevelOf whenever they are needed. Stamina is instead added to the player at the moment a lesson
 * is given or deepened, so it doesn't follow from the level later.
 */
#include "server/sortie/Lessons.h"

#include "data/api/BraveSystem.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/battle/Sortie.h"

// A lesson is held as an item, and deepened for brave coins. Its own id is that of its row.

using namespace N7::Data;
using namespace N7::BraveSystem;

namespace server {
namespace {

struct Lesson {
    int64_t id = 0;
    // A known lesson counts as learnt for every player, without the item.
    bool known = false;
    // A skill of 0 means none. Coins are percent for each level, and stamina is points for each
    // raise.
    int32_t skill = 0, coins = 0, stamina = 0;
    RECORD(Lesson, id, known, skill, coins, stamina)

    Item AsItem() const { return {ItemCategory::BraveSystem, id}; }
    void Check() const {
        if (!AsItem().Name() || (skill != 0 && !MasterDataStore::GetPassiveSkillData(skill)))
            throw engine::DataError("the lesson or its skill is unknown");
    }
};
const Table<Lesson> lessons{"sortie/lessons"};

struct Studies {
    static constexpr auto key = "studies";
    std::map<int64_t, int32_t> raised;  // levels beyond the first
    RECORD(Studies, raised)
};

// 0 for one that he does not know.
int32_t LevelOf(const Player& player, const Lesson& lesson) {
    if (!lesson.known && Held(player, lesson.AsItem()) == 0)
        return 0;
    const auto& raised = player.Part<Studies>().raised;
    // A learnt lesson without an entry is at level 1, and one raised twice at level 3.
    return 1 + (raised.contains(lesson.id) ? raised.at(lesson.id) : 0);
}

BraveSystemComponentData Describe(const Player& player, const Lesson& lesson) {
    return {lesson.id, lesson.id, LevelOf(player, lesson),
            MasterDataStore::GetBraveSystemComponent(lesson.id)->max_level};
}

// The points that have come back so far are counted against the old maximum.
void RaiseMaxStamina(Call& call, int32_t points) {
    if (points == 0)
        return;
    // Adding 0 points settles what has come back until now. It has to happen before the extra
    // stamina grows.
    call.player->stamina.Add(0, call.player->MaxStamina(), Player::secondsPerStamina, call.now);
    call.player->extraStamina += points;
}

Reply GetLessons(Call& call) {
    BraveSystemListEntity reply;
    for (const Lesson& lesson : lessons)
        if (LevelOf(*call.player, lesson) > 0 &&
            !MasterDataStore::Lacks(ItemCategory::BraveSystem, lesson.id))
            reply.components.push_back(Describe(*call.player, lesson));
    return reply;
}

Reply Deepen(Call& call) {
    const Lesson* lesson = lessons.Find(call.Id());
    if (!lesson || LevelOf(*call.player, *lesson) == 0)
        throw Refusal(400, "A0120", "この心得はまだ学べません。");
    const auto now = Describe(*call.player, *lesson);
    // The client sends the level that it saw. If the lesson is at 3, then 3 asks for level 4,
    // while 2 means that the raise was done already, so the present state is sent again without a
    // second payment. Other levels are refused.
    const int32_t from = call.Read<BraveSystemEnhacementEntity::Request>().component.current_level;
    if (from == now.level - 1)  // the reply was lost
        return BraveSystemEnhacementEntity{.component = now};
    const auto price = N7::Utils::LogicUtil::GetBraveSystemEnhacementRequire(now);
    if (from != now.level || now.level >= now.max_level || !price)
        throw Refusal(400, "A0120", "この心得は強化できません。");

    Pay(call, Item{ItemCategory::BraveCoin, 0, price->cost});
    // A quantity of 0 means that coins alone are enough.
    if (price->itemQuantity > 0)
        Pay(call, Item{ItemCategory::EvolutionItem, price->itemIdType, price->itemQuantity});
    // A missing entry starts at 0, so the first raise stores 1, which makes level 2.
    ++call.player->Part<Studies>().raised[lesson->id];
    RaiseMaxStamina(call, lesson->stamina);
    Did(call, Deed::RaiseLesson, 1, lesson->id);
    // The lesson is described again because the earlier copy still has the old level.
    return BraveSystemEnhacementEntity{.component = Describe(*call.player, *lesson)};
}

// Items that aren't lessons pass through here without effect.
void Learn(Call& call, const Item& item) {
    if (const Lesson* lesson = item.category == ItemCategory::BraveSystem ? lessons.Find(item.id) : nullptr)
        RaiseMaxStamina(call, lesson->stamina);
}

void BringLessons(Call& call, Sortie& sortie) {
    // Lessons that give only coins or stamina have no skill to bring.
    for (const Lesson& lesson : lessons)
        if (const int32_t level = LevelOf(*call.player, lesson); level > 0 && lesson.skill != 0)
            sortie.encounter.setUp.brave_systems.push_back({lesson.skill, level});
}

const OnGiven learning{Learn};
const OnSortie bringing{BringLessons};
const Calls studies{{"GET /my/brave_system/components", GetLessons},
                    {"PUT /my/brave_system/components/{id}", Deepen}};

}  // namespace

// Percentages of the lessons are added, not multiplied. One of 5 at level 2 and one of 10 at level
// 1 make 120 percent, so 250 coins become 300, and 99 become 118, as the fraction is dropped. A
// lesson at level 0 adds nothing.
int64_t CoinsWithLessons(const Player& player, int64_t coins) {
    int64_t percent = 100;
    for (const Lesson& lesson : lessons)
        percent += lesson.coins * LevelOf(player, lesson);
    return coins * percent / 100;
}

}  // namespace server
