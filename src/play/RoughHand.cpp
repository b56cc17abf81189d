/*
 * Makes random moves on the running game and throws once its state shows a failure. Each round of
 * Play collects the controls in sight, checks the state, may arrange a server fault, makes one
 * move and waits a little. All choices draw from one generator, so a draw added or left out
 * anywhere changes every later move. The notes of recent moves end up in the error, and the counts
 * of tries steer which control comes next.
 */
#include "play/RoughHand.h"

#include "data/player/UserGameData.h"
#include "engine/base/LoggedErrors.h"
#include "engine/base/Time.h"
#include "engine/controls/Input.h"
#include "engine/controls/InputField.h"
#include "engine/draw/Screen.h"

namespace play {
namespace {

using engine::Time;
using engine::Vec2;

// Longer than any story's pause, show or time-out.
constexpr double deadEndSeconds = 150;

std::string SceneInFront() {
    const auto scenes = engine::Scenes::Loaded();
    return scenes.empty() ? "no scene" : scenes.back()->name;
}

// With the scene's name in front, equal paths in two scenes are counted apart.
std::string NameOf(const ControlInSight& control) {
    return control.node->GetScene()->name + control.node->Path();
}

struct NamedFault {
    const char* name;
    server::Fault fault;
};
// Each fault strikes one call. With afterwards set, the call has already counted when the fault
// strikes, so the same call sent again meets a server that has done the work. The names complete
// the sentence "the next call ..." in the notes.
const NamedFault faults[] = {
    {"is refused", {.status = 500, .times = 1}},
    {"is refused with a code", {.status = 400, .code = "A9999", .message = "できません。", .times = 1}},
    {"is never answered", {.silent = true, .times = 1}},
    {"counts, and its reply is lost", {.silent = true, .times = 1, .afterwards = true}},
    {"counts, and fails", {.status = 500, .times = 1, .afterwards = true}},
    {"gets a list", {.times = 1, .reply = "[1]"}},
    {"gets an empty reply", {.times = 1, .reply = "{}"}},
};

}  // namespace

// The clock for dead ends starts now; from 0, a client that has run for long could fail at the
// first look without controls. The check for a local server lets the destructor and BreakNextCall
// use it without asking.
RoughHand::RoughHand(Client& client, Steps& steps, Line line)
    : client(client), steps(steps), line(line), lastChoice(Time::real) {
    if (line == Line::Failing && !client.LocalServer())
        throw StepError("there is no local server");
}

// A fault that has not struck yet would otherwise hit whoever uses the client next.
RoughHand::~RoughHand() {
    if (line == Line::Failing)
        client.LocalServer()->Mend();
}

void RoughHand::Play(int64_t frames) {
    // Seeding here makes the same number of frames draw the same numbers, even when Play is called
    // again on this object.
    dice.seed(frames);
    for (const auto end = Time::frame + frames; Time::frame < end;) {
        const auto controls = ControlsInSight();
        Check(controls);
        ++visits[SceneInFront()];
        if (line == Line::Failing && Below(25) == 0)
            BreakNextCall();
        Move(controls);
        // Often before the screen has answered.
        steps.Wait(Below(3) == 0 ? 0 : Below(60) / 100.0);
    }
    // The loop checks before each move, so what the last one caused shows only here.
    Check(ControlsInSight());
}

// In a thousand moves about 720 touch a control, 130 a random pixel, 90 drag, 35 go back, 18 type,
// 5 leave and return, and 2 let up to six hours pass. With no control in sight the first share
// falls to random pixels, which then get 850.
void RoughHand::Move(const std::vector<ControlInSight>& controls) {
    const int luck = Below(1000);
    if (luck < 720 && !controls.empty()) {
        TapControl(controls);
    } else if (luck < 850) {
        const Vec2 pixel = AnyPixel();
        Note("tap " + engine::WriteText(pixel));
        steps.Tap(pixel.x, pixel.y);
    } else if (luck < 940) {
        Drag();
    } else if (luck < 975) {
        Note("key back");
        steps.Back();
    } else if (luck < 993) {
        Type();
    } else if (luck < 998) {
        Note("leaves the game and comes back");
        engine::World::Current().Pause(true);
        engine::World::Current().Pause(false);
    } else {
        const int seconds = Below(6 * 3600);
        Note("later " + std::to_string(seconds));
        steps.Later(seconds);
    }
}

void RoughHand::Type() {
    const char* const texts[] = {"はるか", "", "123456789", "<b>%s{0}'",
                                 "ながいながいながいながいながいなまえ"};
    const std::string text = texts[Below(std::size(texts))];
    Note("type " + text);
    // Texts that pile up would never make a name.
    for (int letters = 40; letters > 0; --letters)
        engine::Input::Key(engine::InputKey::Backspace);
    steps.Type(text);
}

// The less often a control was tried, the likelier it is now.
void RoughHand::TapControl(const std::vector<ControlInSight>& controls) {
    // The weight is 1 / (1 + tried)²: 1 for a new control, 1/4 after one try, 1/16 after three.
    // The list must not be empty, which Move sees to.
    std::vector<double> weights;
    for (const ControlInSight& control : controls) {
        const double tried = tries[NameOf(control)];
        weights.push_back(1 / ((1 + tried) * (1 + tried)));
    }
    const ControlInSight& control =
        controls[std::discrete_distribution<size_t>(weights.begin(), weights.end())(dice)];
    ++tries[NameOf(control)];
    const Vec2 middle = MiddleOf(*control.node);
    // Nodes measure y from the bottom and touches from the top: on a screen 1080 high, 300 becomes
    // 780.
    const Vec2 pixel{middle.x, engine::Screen::Size().y - middle.y};
    // Place and path of the second control are read before the first touch, because that touch may
    // take the control away. It may also be the same control.
    const engine::Node& other = *controls[Below(static_cast<int>(controls.size()))].node;
    const Vec2 then = MiddleOf(other);
    const std::string second = other.Path();
    const bool holds = Below(12) == 0, isField = control.node->Get<engine::InputField>();
    Note((holds ? "hold " : "tap ") + control.node->Path() +
         (control.texts.empty() ? "" : " \"" + control.texts.front() + "\""));
    if (holds)
        steps.Drag(pixel.x, pixel.y, pixel.x, pixel.y, 1.2);
    else
        steps.Tap(pixel.x, pixel.y);
    if (isField && Below(2) == 0)
        return Type();
    if (holds || Below(4) != 0)
        return;
    // Before the first one has answered.
    Note("and at once " + second);
    steps.Wait(Below(25) / 100.0);
    steps.Tap(then.x, engine::Screen::Size().y - then.y);
}

void RoughHand::Drag() {
    const Vec2 from = AnyPixel(), to = AnyPixel();
    const double seconds = (5 + Below(40)) / 100.0;
    Note("drag " + engine::WriteText(from) + " " + engine::WriteText(to) + " " + engine::WriteText(seconds));
    steps.Drag(from.x, from.y, to.x, to.y, seconds);
}

void RoughHand::BreakNextCall() {
    // Clears a fault that still waits, so that one at most is pending.
    client.LocalServer()->Mend();
    if (Below(10) == 0) {
        Note("the session is lost");
        return client.LocalServer()->LoseSessions();
    }
    const NamedFault& next = faults[Below(std::size(faults))];
    Note(std::string("the next call ") + next.name);
    client.LocalServer()->Break("", next.fault);
}

// The player is compared before the new code is stored, or a change would go unnoticed. Until a
// player exists nothing is stored; once one does, falling back to NonCreated counts as a loss too.
void RoughHand::Check(const std::vector<ControlInSight>& controls) {
    if (const auto errors = engine::TakeLoggedErrors(); !errors.empty())
        Fail("an error was logged: " + errors.front());
    const std::string& code = N7::LocalData::UserGameData::Instance().UserCode;
    if (!player.empty() && code != player)
        Fail("the device has lost its player " + player);
    if (code != N7::LocalData::UserGameData::NonCreated)
        player = code;
    if (!controls.empty())
        lastChoice = Time::real;
    else if (Time::real - lastChoice > deadEndSeconds)
        Fail("a dead end in " + SceneInFront());
}

void RoughHand::Fail(const std::string& why) const {
    std::string text = why + "\n  in frame " + std::to_string(Time::frame) + ", after:";
    for (const std::string& move : lastMoves)
        text += "\n    " + move;
    throw StepError(text);
}

void RoughHand::Note(const std::string& move) {
    constexpr size_t mostMoves = 16;
    // What led into a dead end tells more than the touches that met nothing in it.
    if (Time::real - lastChoice > 3)
        return;
    lastMoves.push_back(SceneInFront() + ": " + move);
    if (lastMoves.size() > mostMoves)
        lastMoves.pop_front();
}

std::string RoughHand::Summary() const {
    // TapControl makes an entry with 0 for every control it weighs, so the size of the map would
    // count untried ones.
    const auto tried = std::ranges::count_if(tries, [](const auto& entry) { return entry.second > 0; });
    std::string text = std::to_string(tried) + " controls tried; moves by scene:";
    for (const auto& [scene, moves] : visits)
        text += " " + scene + " " + std::to_string(moves);
    return text + "\n";
}

// From 0 to end - 1; end must be above 0.
int RoughHand::Below(int end) {
    return static_cast<int>(dice() % end);
}

Vec2 RoughHand::AnyPixel() {
    const Vec2 size = engine::Screen::Size();
    // x is drawn in a statement of its own: C++ does not fix the order in which arguments are
    // worked out, and two draws in one call could swap x and y between compilers.
    const int x = Below(static_cast<int>(size.x));
    return Vec2(x, Below(static_cast<int>(size.y)));
}

}  // namespace play
