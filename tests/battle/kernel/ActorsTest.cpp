/*
 * Checks how an Actor's state machine and the telegram dispatcher behave together. Each Noted
 * state writes what the machine calls on it into one shared diary, so the tests read the exact
 * order of enter, run, rest, exit and message calls. Frames of the world drive the states, while
 * telegrams move when a test sets the battle clock and dispatches by hand. Reading the diary
 * empties it, so each expectation covers just what happened since the last one.
 */
#include <gmock/gmock.h>

#include "battle/kernel/BattleObjectStateMachine.h"
#include "battle/kernel/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

using namespace Battle;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Actor : public BattleObject {
public:
    void GameUpdate() override { fsm.UpdateState(); }
    bool HandleMessage(const BattleObjectTelegram& msg) override { return fsm.HandleMessage(msg); }

    BattleObjectStateMachine<Actor> fsm{*this};
};

// Writes what happens to it into a diary. Telegrams are told apart by their HitCount.
struct Noted : BattleObjectState<Actor> {
    Noted(std::vector<std::string>& diary, std::string name) : diary(diary), name(std::move(name)) {}

    // The base call comes along because Elapsed() is counted from the entry; a test below reads
    // it.
    void Enter(Actor& actor) override {
        BattleObjectState::Enter(actor);
        Note("enter");
    }
    void Execute(Actor&) override { Note("run"); }
    void ExecuteInStopped(Actor&) override { Note("rest"); }
    void Exit(Actor&) override { Note("exit"); }
    bool OnMessage(Actor&, const BattleObjectTelegram& msg) override {
        if (takes)
            Note(std::to_string(msg.extraMsg.HitCount));
        return takes;
    }

    // The reaction runs before the line is written. What a reaction sets off therefore stands
    // earlier in the diary than its cause, and a reaction that throws leaves no line at all.
    void Note(const std::string& what) {
        if (const auto reaction = on.find(what); reaction != on.end())
            reaction->second();
        diary.push_back(name + " " + what);
    }

    std::vector<std::string>& diary;
    std::string name;
    bool takes = true;
    std::map<std::string, std::function<void()>> on;
};

struct Actors : testing::Test {
    Actors() {
        engine::Scenes::CreateEmpty("Battle");
        actor = &engine::CreateNode("Actor").Add<Actor>();
        actor->fsm.ChangeState(first);
        actor->fsm.GlobalState = global;
        diary.clear();
    }
    // A test may have set a sink that writes into its own local log, which is gone by now.
    ~Actors() { engine::SetLogSink({}); }

    std::shared_ptr<Noted> State(const char* name) { return std::make_shared<Noted>(diary, name); }
    // Hands out the lines and leaves an empty diary behind.
    std::vector<std::string> Diary() { return std::exchange(diary, {}); }
    void Send(int number, float delay) {
        MessageDispatcher::SendMessage(nullptr, actor, TelegramType::EnemyHeal, {.HitCount = number}, delay);
    }
    void DispatchAt(float time) {
        GameTime::SetBattleTime(time);
        MessageDispatcher::DispatchDelayedMessage();
    }

    // Stands before the world and the states, so it is built first and destroyed last; the states
    // hold a reference to it.
    std::vector<std::string> diary;
    engine::World world;
    std::shared_ptr<Noted> first = State("first"), global = State("global");
    engine::Ref<Actor> actor;
};

}  // namespace

TEST_F(Actors, RestUntilTheLastCauseOfAStopHasEnded) {
    ClockStop skill = GameTime::Stop();
    {
        // Overlaps the first stop, so releasing that one must not start the clock. The global
        // state writes nothing while the clock rests.
        const ClockStop cutIn = GameTime::Stop();
        skill.Release();
        world.Frame(0.02);
        EXPECT_THAT(Diary(), ElementsAre("first rest"));
    }
    world.Frame(0.02);
    EXPECT_THAT(Diary(), ElementsAre("first run", "global run"));

    // What an earlier battle still holds has no say in the next.
    ClockStop stale = GameTime::Stop();
    GameTime::ReleaseAllStops();
    EXPECT_FALSE(GameTime::IsStopped());
    const ClockStop pause = GameTime::Stop();
    // Its stop was already ended with all the others, so this late release must not end the one
    // that pause holds.
    stale.Release();
    EXPECT_TRUE(GameTime::IsStopped());
}

// The lock must hold before Enter runs, as the state asks to leave from within it. Neither that
// request nor the revert may write an exit or change the previous state.
TEST_F(Actors, StayInALockedStateEvenWhenItAsksToLeave) {
    const auto dead = State("dead");
    dead->on["enter"] = [&] { actor->fsm.ChangeState(State("ghost"), true); };
    actor->fsm.ChangeState(dead, true);
    actor->fsm.RevertToPreviousState();
    EXPECT_THAT(Diary(), ElementsAre("first exit", "dead enter"));
    EXPECT_EQ(actor->fsm.PreviousState(), first);
}

// Entered at 12 and read at 12.5, the state is half a second old, however long it ran the first
// time.
TEST_F(Actors, ReturnToTheVeryStateTheyLeftWithItsAgeReset) {
    actor->fsm.ChangeState(State("second"));
    GameTime::SetBattleTime(12);
    actor->fsm.RevertToPreviousState();
    GameTime::SetBattleTime(12.5f);
    EXPECT_EQ(actor->fsm.CurrentState(), first);
    EXPECT_EQ(first->Elapsed(), 0.5f);
}

TEST_F(Actors, AStateOutlivesBeingLeftTwiceInItsOwnCall) {
    first->on["run"] = [&] {
        actor->fsm.ChangeState(State("second"));
        actor->fsm.ChangeState(State("third"));
    };
    // Now the machine alone holds the state. After two changes it is neither the current nor the
    // previous one, yet Note still needs its name and diary once the reaction returns, so the
    // machine must keep it alive through the call.
    first.reset();
    world.Frame(0.02);
    EXPECT_THAT(Diary(), ElementsAre("first exit", "second enter", "second exit", "third enter", "first run",
                                     "global run"));
}

// A negative delay delivers at once. Telegram 2 is due at 1 and still waits when the clock shows
// exactly 1. At 3 both are due and come in the order of sending, not of their times.
TEST_F(Actors, GetTelegramsOnceTheClockIsPastTheirTime) {
    Send(1, 2);
    Send(2, 1);
    Send(3, -1);
    EXPECT_THAT(Diary(), ElementsAre("first 3"));
    DispatchAt(1);
    EXPECT_THAT(Diary(), IsEmpty());
    // Sent during the pass at 3 and due at 3.001, so it has to wait for the next one. By then the
    // first state refuses and the global state gets it.
    first->on["1"] = [&] { Send(4, 0.001f); };
    DispatchAt(3);
    EXPECT_THAT(Diary(), ElementsAre("first 1", "first 2"));
    first->takes = false;
    DispatchAt(4);
    EXPECT_THAT(Diary(), ElementsAre("global 4"));
}

TEST_F(Actors, AreOfferedRefusedTelegramsAgainInOrderUntilTheyAreGone) {
    first->takes = global->takes = false;
    Send(1, 0);
    Send(2, 0);
    DispatchAt(1);
    first->takes = true;
    DispatchAt(2);
    EXPECT_THAT(Diary(), ElementsAre("first 1", "first 2"));

    Send(3, 1);
    Destroy(actor->node);
    Send(4, 1);
    // Of the two telegrams sent around the destruction, just one is in the queue. The pass at 4
    // drops it without a delivery.
    EXPECT_EQ(MessageDispatcher::Que().size(), 1u);
    DispatchAt(4);
    EXPECT_THAT(MessageDispatcher::Que(), IsEmpty());
    EXPECT_THAT(Diary(), IsEmpty());
}

// Telegram 1 throws before its line is written, and the pass goes on with 2. Telegram 3 clears the
// queue in the middle of the pass, which takes 4, already due, as well as 5, due much later.
TEST_F(Actors, LoseNoOtherTelegramToAnErrorButAllToTheEndOfTheBattle) {
    std::vector<std::string> log;
    engine::SetLogSink([&](engine::LogLevel, std::string_view line) { log.emplace_back(line); });
    first->on["1"] = [] { throw std::runtime_error("broken"); };
    first->on["3"] = [] { MessageDispatcher::Clear(); };
    for (int number = 1; number <= 4; ++number)
        Send(number, 1);
    Send(5, 9);
    DispatchAt(2);
    EXPECT_THAT(Diary(), ElementsAre("first 2", "first 3"));
    EXPECT_THAT(log, ElementsAre("telegram EnemyHeal: broken"));
    EXPECT_THAT(MessageDispatcher::Que(), IsEmpty());
}
