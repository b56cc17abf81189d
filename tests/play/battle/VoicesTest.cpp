/*
 * Checks through the events of the sound system that words are heard whole and that cries give way
 * to them. Listener follows the events of a fight one by one, remembering which word is being
 * spoken and which was just cut, and notes each breach as a fault. The first test compares the
 * calls it heard with the attacks seen in the pairs' states. The second fills the voices by hand
 * and then asks for a loud cry several times at once.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "assets/SoundObject.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerCharaStates.h"
#include "engine/base/Strings.h"
#include "tests/play/battle/AutoFight.h"

using namespace Battle;
using testing::IsEmpty;

namespace {

// Hears a whole fight: who spoke words, what was lost, and what sounded twice at once.
class Listener {
public:
    // An event reads kind/cue/what, as in "VOICE/rising_01/start". A voice that is none of the
    // four cries counts as a word.
    void Hear(const std::string& event) {
        const auto parts = engine::SplitAt(event, '/');
        const std::string &kind = parts.at(0), &cue = parts.at(1), &what = parts.at(2);
        const bool isCry = kind == "VOICE" && (cue.starts_with("attack_") || cue.starts_with("damaged_") ||
                                               cue.starts_with("rising_") || cue.starts_with("away_"));
        if (what == "refused" && !cue.starts_with("attack_") && !cue.starts_with("damaged_"))
            faults.push_back(cue + " found no place");
        // The exchange stores this frame and returns the one before, so a cue that starts twice in
        // frame 500 is a fault, while 500 and then 501 is fine.
        if (kind == "SE" && what == "start" &&
            std::exchange(begun[cue], engine::Time::frame) == engine::Time::frame)
            faults.push_back(cue + " began twice at once");
        if (kind != "VOICE" || what == "refused")
            return;
        const bool isWord = !isCry && what == "start";
        // A word may be cut for another word but not for a cry: the start of cast_01, its cut and
        // then the start of attack_01 give a fault here. This has to be asked before the start
        // clears cutShort.
        if (!cutShort.empty() && what == "start" && !isWord)
            faults.push_back(cue + " cut " + cutShort + " short");
        if (what == "start")
            cutShort.clear();
        // Compared with the word before it, so speaking must not be replaced until further down.
        if (isWord && !speaking.empty())
            faults.push_back(cue + " was said while " + speaking + " was");
        // Any event of a word other than its start ends it, and only a cut is remembered for the
        // next start.
        if (!isCry) {
            speaking = isWord ? cue : "";
            cutShort = what == "cut" ? cue : "";
        }
        calls += isWord && cue.starts_with("cast_");
        falls += what == "start" && cue.starts_with("away_");
    }

    int calls = 0, falls = 0;  // of special attacks, of pairs
    std::vector<std::string> faults;

private:
    std::string speaking, cutShort;
    std::map<std::string, int64_t> begun;  // in which frame
};

}  // namespace

TEST(Voices, EverySpecialAttackIsCalledOutHoweverLoudTheFight) {
    Listener listener;
    int attacks = 0, frames = 0;
    bool wasStriking = false;
    const auto change = [&](BattleSetUp& battle) {
        // With so little HP pairs do fall, which the count of falls below relies on.
        for (const auto& card : battle.quest.deck.cards)
            card->hp = 30;
        N7::Config::SoundConfig::SetEventCallback([&](auto& event) { listener.Hear(event); });
    };
    const auto watch = [&] {
        const auto strikes = [](const auto& pair) {
            return pair->charaFront->Fsm.template IsIn<PlayerCharaUseActiveSkillState>();
        };
        const bool isStriking = std::ranges::any_of(Surroundings::Players().AllPairs(), strikes);
        // Counts the moment at which striking begins: no, yes, yes, no is one attack, however many
        // frames it lasts.
        attacks += isStriking && !wasStriking;
        wasStriking = isStriking;
        // Refills the special attacks every 120 frames, so that enough of them are used.
        if (++frames % 120 == 0 && !GameTime::IsStopped())
            Surroundings::Controller().DebugButtonSPMax();
    };
    AutoFight{.stage = 20213,
              .party = Party::Random,
              .seed = 25,
              .speed = 2,
              .shown = true,
              .change = change,
              .watch = watch}
        .Run();
    // Without this, a fight with no attacks and no calls would pass the comparison that follows.
    EXPECT_GT(attacks, 10);
    EXPECT_EQ(listener.calls, attacks);
    EXPECT_GT(listener.falls, 0);
    EXPECT_THAT(listener.faults, IsEmpty());
}

TEST(Voices, OnlyACryThatIsHeardTakesThePlaceOfAnother) {
    Arena arena;
    arena.UseRealViews();
    arena.Begin();
    BattleUtil::StopAllVoice();
    // These voices start before the callback is set, so their own events are not among those
    // counted.
    for (const char* cue : {"attack_01", "damaged_01", "away_01", "start_01"})
        BattleUtil::PlayVoiceRx(cue);
    std::vector<std::string> events;
    N7::Config::SoundConfig::SetEventCallback([&](auto& event) { events.push_back(event); });
    // All three calls come before the arena moves on. Just one of them may push out another voice;
    // a cry that is not heard must not silence one that is.
    for (int time = 0; time < 3; ++time)
        BattleUtil::PlayLoudCry("rising_01");
    arena.Wait(0.1f);
    EXPECT_EQ(std::ranges::count_if(events, [](auto& event) { return event.ends_with("/cut"); }), 1);
    EXPECT_THAT(events, testing::Contains("VOICE/rising_01/start"));
}
