/*
 * Takes a cut-in's data out of a part's name and plays it while the battle clock is stopped.
 * PlayCutin gets the data from Read, which falls back on the user's own card, and starts Play on
 * the game controller; Play holds the clock, speaks, shows the cut-in and rests.
 */
#include "battle/skills/PartCutin.h"

#include <charconv>
#include <stdexcept>

#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/GameTime.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/skills/SkillUnits.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

using namespace engine;
using namespace N7::Data;

namespace Battle::PartCutin {
namespace {

constexpr double RestSeconds = 0.5;

// A text without a comma, even an empty one, gives one field, so fields[0] can be read unasked.
// The views point into `text`, which must outlive them.
std::vector<std::string_view> Fields(std::string_view text) {
    std::vector<std::string_view> fields;
    for (size_t comma = text.find(','); comma != text.npos; comma = text.find(',')) {
        fields.push_back(text.substr(0, comma));
        text.remove_prefix(comma + 1);
    }
    fields.push_back(text);
    return fields;
}

// `otherwise` unless the field is a number of 1 or more.
template <class Number>
Number Positive(std::string_view field, Number otherwise) {
    while (field.starts_with(' '))
        field.remove_prefix(1);
    while (field.ends_with(' '))
        field.remove_suffix(1);
    Number number = 0;
    const char* end = field.data() + field.size();
    // An empty field or a number too big for the type leaves `number` at 0, and "12a" stops before
    // the end, so all of these give `otherwise`.
    return std::from_chars(field.data(), end, number).ptr == end && number >= 1 ? number : otherwise;
}

void PlayVoice(int64_t cardId) {
    Row<MasterCardData> card;
    // A missing card costs only the voice; Play goes on to the cut-in.
    try {
        card = MasterDataStore::GetCardData(cardId);
    } catch (const std::invalid_argument&) {
        return LogError("Card Data is null card_id:" + std::to_string(cardId));
    }
    std::vector<std::string> voices = {OrEmpty(card->active_skill_voice_id),
                                       OrEmpty(card->active_skill_voice_id1)};
    std::erase(voices, "");
    if (!voices.empty())
        BattleUtil::PlayVoice(voices[Random::Range(0, static_cast<int>(voices.size()))]);
}

Routine Play(Ref<BattleObject> user, SkillCutin cutin) {
    // Held by the routine's frame, so the clock stays stopped through the cut-in and the rest
    // after it.
    const ClockStop stop = GameTime::Stop();
    if (cutin.cardId > 0) {
        PlayVoice(cutin.cardId);
        Callback shown([&](Resumer end) { ISkillView::Instance().PlayCutin(*user, cutin, end); });
        co_await shown;
    }
    co_await Seconds(RestSeconds);
}

}  // namespace

SkillCutin Read(BattleObject& user, const SkillPartInfo& part) {
    const auto* chara = As<PlayerChara>(&user);
    const auto* enemy = As<Enemy>(&user);
    if (chara)
        return Read(part.name, chara->cardId, static_cast<int>(chara->charaType));
    return Read(part.name, enemy ? enemy->EnemyCharaMasterId : 0);
}

SkillCutin Read(std::string_view name, int64_t ownCard, int ownCutscene) {
    // "Slash,2,," has four fields, the last two empty: icon 2, the user's own card and his own
    // cut-scene. "Slash,2" gives the same icon and card but leaves cutsceneId at its default.
    const auto fields = Fields(name);
    SkillCutin cutin{.skillName = std::string(fields[0])};
    cutin.cardId = ownCard;
    if (fields.size() > 1)
        cutin.iconType = Positive(fields[1], 0);
    if (fields.size() > 2)
        cutin.cardId = Positive(fields[2], cutin.cardId);
    if (fields.size() > 3)
        cutin.cutsceneId = Positive(fields[3], ownCutscene);
    return cutin;
}

void PlayCutin(BattleObject& user, const SkillPartInfo& part) {
    BattleMainSceneController::GameController()->Start(Play(&user, Read(user, part)));
}

}  // namespace Battle::PartCutin
