/*
 * Carries out script lines as touches, keys, waits and checks on the running game. Run reads the
 * first word and offers the line to three readers in turn, which parse the arguments and call the
 * public steps. Those feed the input and then play frames through the client, because the game
 * moves on by frames. Waiting steps poll a condition between frames, and several of them catch the
 * timeout to throw a StepError that says what was found instead. Coordinates in scripts count from
 * the top of the picture, those of nodes from the bottom.
 */
#include "play/Steps.h"

#include <cmath>
#include <iostream>
#include <sstream>

#include "data/player/UserManager.h"
#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"
#include "engine/controls/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Text.h"
#include "flow/title/StartSceneController.h"
#include "play/Calm.h"
#include "play/Riches.h"
#include "play/RoughHand.h"
#include "play/Script.h"
#include "play/Sight.h"
#include "play/SoundLog.h"
#include "screens/SceneTransfer.h"

namespace play {
namespace {

using engine::Input;
using engine::Node;
using engine::Vec2;

// Flips the height: on a screen 1000 high, y = 100 in the picture is 900 for the input.
Vec2 FromPicture(float x, float y) {
    return {x, engine::Screen::Size().y - y};
}

// The rest of a line, without blanks and quotes around it.
std::string Rest(std::istream& line) {
    std::string text;
    // With nothing left on the line the read fails and the text stays empty, which callers get as
    // an empty string.
    std::getline(line >> std::ws, text);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back())))
        text.pop_back();
    // The size check keeps a lone quote mark, which is both front and back, from being cut as a
    // pair.
    if (text.size() > 1 && text.front() == '"' && text.back() == '"')
        text = text.substr(1, text.size() - 2);
    return text;
}

// Takes a number of seconds off the end of a line, if one stands there.
double TakeSeconds(std::string& text) {
    // A number counts as seconds only after a blank, so a lone word stays text. Without quotes,
    // Level 3 means the text Level and 3 seconds.
    const size_t blank = text.rfind(' ');
    double seconds = Steps::patience;
    if (blank != std::string::npos && engine::ReadText(seconds, text.substr(blank + 1)))
        text.resize(blank);
    // Has to come after the number is cut off, since the closing quote is last only then: "Play
    // now" 5 gives Play now and 5 seconds.
    if (text.size() > 1 && text.front() == '"' && text.back() == '"')
        text = text.substr(1, text.size() - 2);
    return seconds;
}

double Number(std::istream& line) {
    double value = 0;
    if (!(line >> value))
        throw StepError("a number is missing");
    return value;
}

void TapPointOrNode(Steps& steps, const std::string& place) {
    Vec2 point;
    // The blank is asked for first, so a name without one is never tried as a point. A point is
    // tapped at once, while a path first waits until it can be reached.
    if (place.find(' ') != std::string::npos && engine::ReadText(point, place))
        return steps.Tap(point.x, point.y);
    steps.UntilReachable(place);
    steps.Tap(place);
}

// The three kinds of steps. Each is false, and reads nothing, for a word that is not its own.

bool RunHandStep(Steps& steps, const std::string& word, std::istream& line) {
    if (word == "tap") {
        TapPointOrNode(steps, Rest(line));
    } else if (word == "hold") {
        auto place = Rest(line);
        const double seconds = TakeSeconds(place);
        steps.Hold(place, seconds);
    } else if (word == "drag") {
        const auto pixel = [&] { return static_cast<float>(Number(line)); };
        // Separate declarations are read from left to right. As arguments of one call the four
        // reads would have no fixed order.
        const float fromX = pixel(), fromY = pixel(), toX = pixel(), toY = pixel();
        const double seconds = Number(line);
        // Optional: a line that ends here leaves it 0.
        double rest = 0;
        line >> rest;
        steps.Drag(fromX, fromY, toX, toY, seconds, rest);
    } else if (word == "type") {
        steps.Type(Rest(line));
    } else if (word == "key") {
        if (Rest(line) != "back")
            throw StepError("the only key is \"back\"");
        steps.Back();
    } else {
        return false;
    }
    return true;
}

bool RunWaitingStep(Steps& steps, const std::string& word, std::istream& line) {
    // Checked before anything is read, so that RunOtherStep still finds the whole line for a word
    // that is not listed here.
    if (word != "until" && word != "gone" && word != "press" && word != "see" && word != "scene")
        return false;
    std::string what;
    std::getline(line >> std::ws, what);
    // Each of these five steps may end in its own time limit; otherwise patience applies.
    const double seconds = TakeSeconds(what);
    if (word == "until")
        steps.Until(what, seconds);
    else if (word == "gone")
        steps.UntilGone(what, seconds);
    else if (word == "press")
        steps.Press(what, seconds);
    else if (word == "see")
        steps.See(what, seconds);
    else
        steps.Scene(what, seconds);
    return true;
}

server::Server& LocalServer(Client& client) {
    if (server::Server* const server = client.LocalServer())
        return *server;
    throw StepError("there is no local server");
}

void PlayRough(Steps& steps, Client& client, std::istream& line) {
    const auto frames = static_cast<int64_t>(Number(line));
    // Any text other than "failing", also none, chooses Sound.
    RoughHand hand(client, steps,
                   Rest(line) == "failing" ? RoughHand::Line::Failing : RoughHand::Line::Sound);
    hand.Play(frames);
    std::cout << hand.Summary();
}

bool RunOtherStep(Steps& steps, Client& client, const std::string& word, std::istream& line) {
    if (word == "wait") {
        steps.Wait(Number(line));
    } else if (word == "calm") {
        steps.UntilCalm();
    } else if (word == "later") {
        steps.Later(Number(line));
    } else if (word == "late") {
        // Read in a statement of its own, because the order of two reads within one argument list
        // is not fixed.
        const auto seed = static_cast<uint64_t>(Number(line));
        LocalServer(client).BeLate(seed, Number(line));
    } else if (word == "twice") {
        // Stays set for the later touches of the script, until another such line changes it.
        steps.secondTap = Number(line);
    } else if (word == "frames") {
        // Sets the length of the frames that later steps play: 50 gives 0.02 s.
        steps.frame = 1 / Number(line);
    } else if (word == "rich") {
        steps.OwnEverything();
    } else if (word == "rough") {
        PlayRough(steps, client, line);
    } else if (word == "sounds") {
        PrintSounds();
    } else if (word == "controls") {
        std::cout << steps.Controls();
    } else if (word == "expect") {
        std::string path;
        line >> path;
        steps.Expect(path, Rest(line));
    } else if (word == "server") {
        auto call = Rest(line);
        const double seconds = TakeSeconds(call);
        steps.Server(call, seconds);
    } else if (word == "open") {
        client.Open(Rest(line));
    } else if (word == "shot") {
        steps.Shot(Rest(line));
    } else {
        return false;
    }
    return true;
}

}  // namespace

// The one place where a path turns into a node or an error. FindAny is asked only after the
// failure, to tell a hidden node from a missing one.
Node& Steps::Visible(std::string_view path) const {
    Node* const node = FindVisible(path);
    if (!node)
        throw StepError(std::string(path) + (FindAny(path) ? " is hidden" : " is not there"));
    return *node;
}

void Steps::Wait(double seconds) {
    // Plays whole frames and rounds up: with frames of 0.05 s, 0.12 s takes three. Zero seconds
    // play none.
    for (double passed = 0; passed < seconds; passed += frame)
        client.Frame(frame);
}

// Takes picture coordinates. The press is followed by the frames of the hold, and the release by
// two more, so the game has handled the touch when this returns.
void Steps::Touch(float x, float y, double seconds) {
    Input::Press(FromPicture(x, y));
    if (seconds >= frame)  // else it begins and ends in one
        Wait(seconds);
    Input::Release(FromPicture(x, y));
    client.Frame(frame);
    client.Frame(frame);
    // The pause is set to 0 during the second touch, since that one runs through this method too
    // and would otherwise repeat itself without end. Afterwards it is put back for the next touch.
    if (const double pause = std::exchange(secondTap, 0); pause > 0) {
        Wait(pause);
        Touch(x, y, seconds);
        secondTap = pause;
    }
}

void Steps::Tap(float x, float y) {
    Touch(x, y, 0.05);
}

void Steps::Tap(std::string_view path) {
    Hold(path, 0.05);
}

void Steps::Hold(std::string_view path, double seconds) {
    const auto* const input = engine::EventSystem::Current();
    // Plays frames while the input overlooks that point. The node is looked up each time because
    // it may move, and Visible throws if it disappears. A change of the current event system ends
    // the wait.
    while (input && engine::EventSystem::Current() == input && input->Overlooks(MiddleOf(Visible(path))))
        client.Frame(frame);
    // Looked up again after the wait, as the last frame may have moved the node.
    const Vec2 point = MiddleOf(Visible(path));
    // Touch flips the height once more, so it is flipped here to arrive at the node's own middle.
    Touch(point.x, engine::Screen::Size().y - point.y, seconds);
}

void Steps::Drag(float fromX, float fromY, float toX, float toY, double seconds, double rest) {
    engine::Swipe swipe(FromPicture(fromX, fromY), FromPicture(toX, toY), seconds, report, rest);
    // Each position is reported before the frame that is to see it; the extra frame below lets the
    // game handle the end of the swipe.
    while (swipe.Report(frame))
        client.Frame(frame);
    client.Frame(frame);
}

void Steps::Type(std::string_view text) {
    Input::Type(std::string(text));
    client.Frame(frame);
    client.Frame(frame);
}

void Steps::Back() {
    Input::Key(engine::InputKey::Back);
    client.Frame(frame);
    client.Frame(frame);
}

// The condition is asked before the time, so one that holds already plays no frame, and one that
// comes true in the last frame still counts. Even a limit of 0 grants one frame.
void Steps::Until(const std::function<bool()>& condition, double seconds) {
    for (double passed = 0; !condition(); passed += frame) {
        if (passed > seconds)
            throw StepError("it did not happen within " + engine::WriteText(seconds) + " s");
        client.Frame(frame);
    }
}

void Steps::Until(std::string_view path, double seconds) {
    try {
        Until([&] { return FindVisible(path) != nullptr; }, seconds);
    } catch (const StepError&) {
        // No frame has passed since the last search, so this fails as well, but its message says
        // whether the node is hidden or missing.
        Visible(path);
    }
}

void Steps::UntilGone(std::string_view path, double seconds) {
    // A node that is merely hidden counts as gone.
    Until([&] { return !FindVisible(path); }, seconds);
}

// Until something is found, and at the same place as a frame before.
void Steps::UntilStill(const std::function<Node*()>& find, double seconds) {
    constexpr float calm = 1;  // pixels: what only breathes can be hit
    std::optional<Vec2> last;
    Until(
        [&] {
            const Node* const node = find();
            // Swaps in this frame's middle and gets the one before. A frame without a find clears
            // it, so two finds in a row are needed. A shift of 0.4 pixels counts as still, one of
            // 3 does not.
            const auto before = std::exchange(last, node ? std::optional(MiddleOf(*node)) : std::nullopt);
            return before && last && (*before - *last).Length() < calm;
        },
        seconds);
}

void Steps::UntilReachable(std::string_view path) {
    const auto reachable = [&] {
        // Asks IsReachable and not TakesTouches, so a disabled control passes here.
        Node* const node = FindVisible(path);
        return node && IsReachable(*node) ? node : nullptr;
    };
    try {
        UntilStill(reachable, patience);
    } catch (const StepError&) {
        // Visible throws its own message first if the node is hidden or missing; what follows
        // concerns a node that is there.
        const Node* const top = TopmostAt(Visible(path));
        throw StepError(std::string(path) +
                        (!engine::EventSystem::Current() ? " takes no touch: input is off"
                         : top ? " is covered by " + top->Path() + "; these can be pressed:\n" + Controls()
                               : " takes no touch"));
    }
}

void Steps::UntilReads(std::string_view path, std::string_view text, double seconds) {
    const auto reads = [&] {
        const Node* const node = FindVisible(path);
        // One text at or below the node has to equal the wanted one in full, marks included.
        return node &&
               std::ranges::count(node->GetAllInChildren<engine::Text>(), text, &engine::Text::text) > 0;
    };
    try {
        Until(reads, seconds);
    } catch (const StepError&) {
        // Reads the node once more for the sake of the error, which lists the texts that stand
        // there.
        Expect(path, text);
    }
}

void Steps::UntilCalm(double seconds) {
    // Lives outside the condition so that it can compare one frame with the next, and can still
    // name the last stir after the timeout.
    Calm calm;
    try {
        Until([&] { return calm.HasCome(); }, seconds);
    } catch (const StepError&) {
        throw StepError("the screen does not come to rest: " + calm.LastStir());
    }
}

void Steps::Repeat(const std::function<void()>& move, const std::function<bool()>& until, double seconds) {
    constexpr double pace = 0.5;
    // Measured on the game's clock rather than by counting frames, as moves play frames of their
    // own.
    const double end = engine::Time::real + seconds;
    // Asked before the first move, so nothing is done when the goal is already met.
    while (!until()) {
        if (engine::Time::real > end)
            throw StepError("it did not come to that; these can be pressed:\n" + Controls());
        move();
        const double next = engine::Time::real + pace;
        // Leaves half a second between moves, but ends early once the goal is met, so that no
        // needless move follows.
        Until([&] { return engine::Time::real >= next || until(); });
    }
}

void Steps::TapUntil(float x, float y, const std::function<bool()>& condition, double seconds) {
    Repeat([&] { Tap(x, y); }, condition, seconds);
}

void Steps::Press(std::string_view words, double seconds) {
    try {
        UntilStill([&] { return ControlThatReads(words); }, seconds);
    } catch (const StepError&) {
        throw StepError("nothing that reads \"" + std::string(words) + "\" can be pressed, only:\n" +
                        Controls());
    }
    // Found again without a frame in between, so it is the control that has just stood still. The
    // tap goes to its point, which works even where several nodes share a path.
    const Vec2 point = MiddleOf(*ControlThatReads(words));
    Tap(point.x, engine::Screen::Size().y - point.y);
}

void Steps::See(std::string_view words, double seconds) {
    try {
        Until([&] { return Sees(words); }, seconds);
    } catch (const StepError&) {
        throw StepError("no text reads \"" + std::string(words) + "\"");
    }
}

void Steps::Scene(const std::string& name, double seconds) {
    try {
        // The scene can be loaded while the transfer to it still runs, so both are asked.
        Until([&] { return engine::Scenes::Find(name) && !N7::Scene::SceneTransfer::SceneIsTransferring(); },
              seconds);
    } catch (const StepError&) {
        std::string loaded;
        for (const engine::Scene* scene : engine::Scenes::Loaded())
            loaded += " " + scene->name;
        throw StepError(name + " has not come; loaded:" + loaded);
    }
}

void Steps::Later(double seconds) {
    // Moves the wall clock on from its present value, so repeated calls add up; 2.5 s are 2500 ms.
    engine::Time::SetVirtualWall(engine::Time::WallMilliseconds() + std::llround(seconds * 1000));
    client.Frame(frame);
}

void Steps::OwnEverything() {
    LocalServer(client).Change([](server::Game& game) {
        auto call = server::Call::For(game, *game.FindRecent(1).at(0));
        GiveEverything(call);
    });
    // The gifts are given on the server. The client is then back at the start scene, and a script
    // has to go on from there.
    client.Open("StartScene");
}

std::string Steps::Controls() const {
    std::string lines;
    for (const auto& [node, texts] : ControlsInSight()) {
        lines += "  " + node->Path();
        for (const std::string& text : texts)
            lines += " \"" + text + "\"";
        const engine::Vec2 area = TouchAreaOf(*node);
        // A control covered on all four sides gets 0.5 from each in TouchAreaOf, 1 x 1 in sum, and
        // no size is printed. One of 41 x 90 is reported, as 41 is below Thumb.
        if (std::min(area.x, area.y) < Thumb &&
            std::min(area.x, area.y) > 1)  // else others lie over its middle
            lines += " answers on " + std::to_string(std::lround(area.x)) + " x " +
                     std::to_string(std::lround(area.y));
        lines += '\n';
    }
    return lines;
}

void Steps::GoHome() {
    client.Open("StartScene");
    Until("TapToStart");
    // As on any later visit: no notices and no news.
    StartSceneController::IsFirst() = false;
    UserManager::Cache().TutorialCompleteAndIntoHome = true;
    Tap("TapArea");
    Scene("HomeScene");
    // After the transfer something may still cover the menu; this waits until it is uncovered and
    // has kept its place for a frame.
    UntilReachable("Doors/Menu");
}

// Looks once, without waiting. One equal text at or below the node is enough. Marks are compared
// too, unlike in See, which searches the text without them.
void Steps::Expect(std::string_view path, std::string_view text) {
    std::string seen;
    for (const auto* label : Visible(path).GetAllInChildren<engine::Text>()) {
        if (label->text == text)
            return;
        seen += " \"" + label->text + "\"";
    }
    throw StepError(std::string(path) + " does not read \"" + std::string(text) + "\" but" +
                    (seen.empty() ? " nothing" : seen));
}

void Steps::Server(const std::string& call, double seconds) {
    server::Server& server = LocalServer(client);
    Until([&] { return server.Saw(call); }, seconds);
}

void Steps::Shot(const std::string& file) {
    if (!engine::Screen::SavePicture(file))
        throw StepError("the picture " + file + " could not be written");
}

void Steps::Run(std::string_view text) {
    std::istringstream line{std::string(text)};
    // Numbers are read with a decimal point whatever the locale of the machine is.
    line.imbue(std::locale::classic());
    std::string word;
    // Empty lines and comments pass as steps that hold.
    if (!(line >> word) || word.starts_with('#'))
        return;
    if (!RunHandStep(*this, word, line) && !RunWaitingStep(*this, word, line) &&
        !RunOtherStep(*this, client, word, line))
        throw StepError("there is no step \"" + word + "\"");
}

int Steps::RunFile(const std::string& file) {
    // The Script ends with this call, and its expected errors and strictness with it. The steps
    // are this same object, so the file works with the frame length and second tap set here.
    return Script(client, *this).Play(file);
}

}  // namespace play
