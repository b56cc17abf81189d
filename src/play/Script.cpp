/*
 * Runs a script of steps against the client and reports where it failed. Play includes the first
 * file; Include reads a file whole, then runs each step and checks the log after it. Run handles
 * the words that need the script's own state and hands all others to Steps. Beside this,
 * AfterFrame is called by the client while steps wait: it counts down to a kill, draws, and ends
 * mishaps. The trail holds the steps under way, both for the error report and as a limit on
 * nesting.
 */
#include "play/Script.h"

#include <cmath>
#include <csignal>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <sstream>

#include "engine/base/Files.h"
#include "engine/base/Heap.h"
#include "engine/base/LogListener.h"
#include "engine/base/LoggedErrors.h"
#include "engine/base/Strings.h"
#include "engine/base/Time.h"
#include "engine/controls/Control.h"
#include "engine/controls/Input.h"
#include "engine/draw/Screen.h"
#include "engine/io/Http.h"
#include "screens/SceneTransfer.h"

namespace fs = std::filesystem;

namespace play {
namespace {

using engine::Time;

// The game sends a call three times before it asks the player.
const std::map<std::string, server::Fault> mishaps = {
    {"silent", {.silent = true, .times = 3, .afterwards = true}},
    {"refused", {.status = 500, .code = "A0500", .message = "サーバーでエラーが発生しました。", .times = 1}},
    {"cut", {.times = 1, .cut = true}},
    {"garbled", {.times = 1, .afterwards = true, .reply = "[1]"}},
};

// Stands outside the class because the log listener captures nothing. CheckLog empties it after
// each step.
std::vector<std::string> warnings;

// The first word, and the rest.
std::pair<std::string, std::string> Split(const std::string& text) {
    // For "press Start game" this gives "press" and "Start game"; for a single word the rest stays
    // empty.
    std::istringstream line(text);
    std::string word, rest;
    std::getline(line >> word >> std::ws, rest);
    return {word, rest};
}

// Words in quotes may hold blanks.
std::vector<std::string> WordsOf(const std::string& text) {
    std::istringstream line(text);
    std::vector<std::string> words;
    for (std::string word; line >> std::quoted(word);)
        words.push_back(word);
    return words;
}

template <class T>
T Number(const std::vector<std::string>& words, size_t place) {
    T value{};
    if (place >= words.size() || !engine::ReadText(value, words[place]))
        throw StepError("a number is missing");
    return value;
}

// Without quotes the whole text is the name, blanks included; with them only the first quoted part
// counts.
std::string Unquoted(const std::string& text) {
    return text.starts_with('"') ? WordsOf(text).front() : text;
}

// With the word Start, "press $1" becomes "press Start". A mark that has no word stays as it is.
std::string WithWords(std::string line, std::span<const std::string> words) {
    for (size_t i = 0; i < words.size(); ++i)
        line = engine::Replaced(std::move(line), "$" + std::to_string(i + 1), words[i]);
    return line;
}

// What lies in folders was downloaded, and is replaced but never written into: a link does for a copy.
void CopyFiles(const fs::path& from, const fs::path& to) {
    // A source folder that is missing leaves an empty target, as the iterator then has no entries.
    // Files lying loose at the top are truly copied. Hard links need both folders on one file
    // system, otherwise the copy throws.
    fs::create_directories(to);
    std::error_code none;
    for (const auto& entry : fs::directory_iterator(from, none)) {
        const auto linked = fs::copy_options::recursive | fs::copy_options::create_hard_links;
        fs::copy(entry, to / entry.path().filename(), entry.is_directory() ? linked : fs::copy_options::none);
    }
}

// Such as "VmRSS:".
double Megabytes(std::string_view name) {
    // Linux lists each value as a name followed by kilobytes, so the number is the word after the
    // match: 204800 gives 200. A name that is not found gives 0.
    std::ifstream status("/proc/self/status");
    double kilobytes = 0;
    for (std::string word; status >> word;)
        if (word == name)
            status >> kilobytes;
    return kilobytes / 1024;
}

}  // namespace

// The callback holds this object and must not outlive it. The log listener is removed only if this
// script set it.
Script::~Script() {
    client.afterFrame = {};
    if (isStrict)
        engine::SetLogListener(nullptr);
}

int Script::Play(const fs::path& file) {
    client.afterFrame = [this] { AfterFrame(); };
    try {
        Include(file);
        return 0;
    } catch (const std::exception& error) {
        const std::string picture = file.string() + ".failed.png";
        // Include does not take a step off the trail when it throws, so the trail still leads from
        // the outermost include down to the step that failed.
        for (const std::string& line : trail)
            std::cerr << line << "\n";
        std::cerr << "  " << error.what() << "\n";
        // Some errors already end with this list, and it is not printed twice.
        if (const std::string controls = steps.Controls();
            !std::string_view(error.what()).ends_with(controls))
            std::cerr << "  these can be pressed:\n" << controls;
        // An empty trail means that no step had begun, so there is no moment to picture.
        if (!trail.empty() && engine::Screen::SavePicture(picture))
            std::cerr << "  the moment: " << picture << "\n";
        return 1;
    }
}

std::vector<Script::Step> Script::Read(const fs::path& file, std::span<const std::string> words) {
    std::ifstream lines(file);
    if (!lines)
        throw StepError("there is no script " + file.string());
    std::vector<Step> read;
    std::string line;
    // Blank lines and comments are counted too, so the trail names the line as an editor shows it.
    for (int count = 1; std::getline(lines, line); ++count) {
        const size_t indent = line.find_first_not_of(" \t\r");
        if (indent == line.npos || line[indent] == '#')
            continue;
        std::string text = WithWords(line.substr(indent), words);
        // An indented line belongs to the repeat above it; under anything else it is a step of its
        // own.
        if (indent == 0 || read.empty() || !read.back().text.starts_with("repeat "))
            read.push_back({std::move(text), file, count});
        else if (const auto [word, name] = Split(text); word != "include")
            read.back().body.push_back(std::move(text));
        else
            for (Step& move : Read(file.parent_path() / name, {}))
                read.back().body.push_back(std::move(move.text));
    }
    return read;
}

void Script::Include(const fs::path& file, std::span<const std::string> words) {
    constexpr size_t deepest = 20;
    // Each include under way keeps one entry on the trail, so a file that includes itself ends in
    // an error instead of using up the stack.
    if (trail.size() > deepest)
        throw StepError("the includes don't end");
    for (const Step& step : Read(file, words)) {
        trail.push_back(step.file.string() + ":" + std::to_string(step.line) + ": " + step.text);
        Run(step);
        CheckLog();
        trail.pop_back();
    }
}

void Script::Run(const Step& step) {
    const auto [word, rest] = Split(step.text);
    const auto words = WordsOf(rest);
    if (word == "include" && !words.empty()) {
        Include((step.file.parent_path() / words[0]).lexically_normal(), std::span(words).subspan(1));
    } else if (word == "repeat" && rest.starts_with("until ")) {
        Repeat(Split(rest).second, step.body);
    } else if (word == "errors") {
        expectedErrors.push_back(Unquoted(rest));
    } else if (word == "audit") {
        audit.reset();
        audit.emplace(client);
    } else if (word == "strict") {
        BeStrict();
    } else if (word == "compare") {
        Books().CheckCache();
        Books().CheckNothingCountedTwice();
    } else if (word == "mishap" && words.size() > 2) {
        // The step to run is what follows the second quote, so the call is the first thing in
        // quotes: in mishap silent "quest" press "Go" the step is press "Go".
        const std::string during = rest.substr(rest.find('"', rest.find('"') + 1) + 1);
        Suffer(words[0], words[1], {during, step.file, step.line});
    } else if (word == "kill" && words.size() == 2) {
        Kill(words[1], Number<int>(words, 0));
    } else if (word == "save") {
        Save(Unquoted(rest));
    } else if (word == "draw") {
        drawingPause = Number<double>(words, 0);
    } else if (word == "memory") {
        // Without a second number growth has no limit.
        Weigh(Number<double>(words, 0), words.size() > 1 ? Number<double>(words, 1) : INFINITY);
    } else {
        steps.Run(step.text);
    }
}

// --- Repeats

void Script::Repeat(std::string goal, const std::vector<std::string>& moves) {
    // A goal counts once it has held at every glance for 1.5 seconds, so that the gap between two
    // dialogs does not pass for the end.
    constexpr double glance = 0.3, calm = 1.5;  // dialogs follow one another with a pause
    double seconds = Steps::patience;
    // A number at the end is the time allowed: "scene Home 60" waits 60 seconds for "scene Home".
    // Without one the usual patience applies.
    if (const size_t blank = goal.rfind(' ');
        blank != goal.npos && engine::ReadText(seconds, goal.substr(blank + 1)))
        goal.resize(blank);
    const auto isReached = [&] {
        for (double held = 0; Holds(goal); held += glance) {
            if (held >= calm)
                return true;
            steps.Wait(glance);
        }
        return false;
    };
    for (const double end = Time::real + seconds; !isReached(); steps.Wait(glance)) {
        if (Time::real > end)
            throw StepError("it did not come to that");
        int64_t looked = Time::frame;
        for (const std::string& move : moves) {
            // The goal is looked at again only when the last move let a frame pass, since nothing
            // on the screen changes without one. Once it shows, the rest of the round is dropped,
            // because further touches could lead away from it; isReached then decides whether it
            // lasts.
            if (std::exchange(looked, Time::frame) != Time::frame && Holds(goal))
                break;
            TryMove(move);
        }
    }
}

// "if CONDITION: STEP", or a step: a touch of what can't be reached now is left out.
void Script::TryMove(const std::string& move) {
    const auto [word, rest] = Split(move);
    // The rest after the colon is tried as a move again, so one "if" may follow another.
    if (const size_t colon = rest.find(": "); word == "if" && colon != rest.npos) {
        if (Holds(rest.substr(0, colon)))
            TryMove(rest.substr(colon + 2));
        return;
    }
    // A tap with one word names a node; with more, such as two coordinates, it goes to Steps.
    const bool namesNode = word == "tap" && rest.find(' ') == rest.npos;
    if (word != "press" && !namesNode)
        return steps.Run(move);
    // When glimpse rules the name out, the search through the nodes is spared.
    const auto place = [&, isText = word == "press", name = Unquoted(rest)]() -> std::optional<engine::Vec2> {
        if (isText ? !glimpse.MaySee(name) : !glimpse.MayFind(name))
            return {};
        const engine::Node* node = isText ? ControlThatReads(name) : FindVisible(name);
        return node && TakesTouches(*node) ? std::optional(MiddleOf(*node)) : std::nullopt;
    };
    const auto seen = place();
    if (!seen)
        return;
    // A control that still slides in would be missed. It is located again after a tenth of a
    // second, and touched only if it moved by less than 8.
    steps.Wait(0.1);
    if (const auto now = place(); now && (*now - *seen).Length() < 8)
        steps.Tap(now->x, engine::Screen::Size().y - now->y);
}

bool Script::Holds(const std::string& condition) {
    // This split comes before "not", so "not see A and see B" means that A is unseen and B is
    // seen.
    if (const size_t both = condition.find(" and "); both != condition.npos)
        return Holds(condition.substr(0, both)) && Holds(condition.substr(both + 5));
    const auto [word, rest] = Split(condition);
    const std::string name = Unquoted(rest);
    if (word == "not")
        return !Holds(rest);
    if (word == "see")
        return glimpse.MaySee(name) && Sees(name);
    if (word == "scene")
        return engine::Scenes::Find(name) && !N7::Scene::SceneTransfer::SceneIsTransferring();
    if (word == "idle")
        return engine::Http::InFlight() == 0;
    if (word != "reach")
        throw StepError("there is no condition \"" + word + "\"");
    const engine::Node* const node = glimpse.MayFind(name) ? FindVisible(name) : nullptr;
    return node && TakesTouches(*node);
}

// --- Checks

Audit& Script::Books() {
    if (!audit)
        throw StepError("\"audit\" must come first");
    return *audit;
}

void Script::BeStrict() {
    // Throws without an audit, as CheckLog uses it unasked once the script is strict.
    Books();
    isStrict = true;
    warnings.clear();
    engine::SetLogListener([](engine::LogLevel level, std::string_view text) {
        if (level == engine::LogLevel::Warning)
            warnings.emplace_back(text);
    });
}

// Errors and warnings are both emptied here, so each line is charged to the step that caused it. A
// line passes if it contains any expected text, and an expectation stays in force for the steps
// that follow.
void Script::CheckLog() {
    auto lines = engine::TakeLoggedErrors();
    std::ranges::move(std::exchange(warnings, {}), std::back_inserter(lines));
    for (const std::string& line : lines)
        if (std::ranges::none_of(expectedErrors, [&](auto& words) { return line.find(words) != line.npos; }))
            throw StepError("this was logged: " + line);
    if (isStrict)
        audit->CheckNothingRefused();
}

// The first weighing sets the measure: 400 MB first and 500 MB later is a growth of 1.25. The peak
// is the highest the process has had so far, not just since the last weighing.
void Script::Weigh(double megabytes, double growth) {
    engine::Heap::Tidy();
    const double weight = Megabytes("VmRSS:"), peak = Megabytes("VmHWM:");
    const double grown = weight / firstWeight.value_or(weight);
    if (!firstWeight)
        firstWeight = weight;
    std::cout << std::fixed << std::setprecision(2) << "memory: " << std::lround(weight) << " MB, " << grown
              << " times the first; " << std::lround(peak) << " MB at most" << std::endl;
    if (peak > megabytes || grown > growth)
        throw StepError("that is too much");
}

// --- Rough handling

void Script::Suffer(const std::string& how, const std::string& kind, const Step& during) {
    // The count starts and the fault is set before the step runs, so its very first call is
    // struck. As soon as that call arrives, AfterFrame throws Struck through the unfinished step,
    // and the script goes on while the game deals with the fault.
    const auto found = mishaps.find(how);
    if (found == mishaps.end())
        throw StepError("there is no mishap \"" + how + "\"");
    Books().CountFrom(kind);
    client.LocalServer()->Break(kind, *(mishap = found->second));
    awaitsMishap = true;
    const size_t depth = trail.size();
    try {
        Run(during);
    } catch (const Struck&) {
        // The throw skipped the pops of any include within the step, and may have cut a touch
        // short: the trail is cut back, and a pointer still down is let go.
        trail.resize(depth);
        if (engine::Input::IsDown())
            engine::Input::Release(engine::Input::Position());
        return;
    }
    throw StepError("there was no such call");
}

void Script::Kill(const std::string& unit, int count) {
    if (unit == "frames")
        framesToLive = count;
    else if (unit == "moments")
        Books().KillAtMoment(count);
    else
        throw StepError("a kill comes after frames or moments");
}

void Script::Save(const fs::path& folder) {
    // With a request under way, its reply could still change the files during the copy.
    steps.Until([] { return engine::Http::InFlight() == 0; });
    fs::remove_all(folder);
    CopyFiles(engine::Files::Persistent(), folder / "data");
    CopyFiles(engine::Files::Cache(), folder / "cache");
    std::ofstream(folder / "frame") << Time::frame << "\n";
}

void Script::AfterFrame() {
    // SIGKILL can't be caught, so no destructor runs and no buffer is flushed. With 3 the process
    // ends after the third frame; 0 means no kill.
    if (framesToLive > 0 && --framesToLive == 0)
        std::raise(SIGKILL);
    if (drawingPause > 0 && Time::real - lastDrawn >= drawingPause) {
        lastDrawn = Time::real;
        engine::Screen::DrawUnseen();
    }
    // Must come before the audit is used, which may not exist without a mishap.
    if (!mishap)
        return;
    const int arrivals = audit->Arrivals();
    // The game has given up: the server need not hold its calls any longer.
    if (arrivals >= mishap->times && engine::Http::InFlight() == 0) {
        client.LocalServer()->Mend();
        mishap.reset();
    }
    // Thrown once for each mishap, as the flag is cleared at the same time; later frames see the
    // game's repeats undisturbed. It stands last so that the mending above is not skipped.
    if (arrivals > 0 && std::exchange(awaitsMishap, false))
        throw Struck();
}

}  // namespace play
