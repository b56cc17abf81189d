#include "play/Steps.h"

#include <fstream>
#include <iostream>
#include <sstream>

#include "engine/controls/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Text.h"

namespace play {
namespace {

using engine::Input;
using engine::Node;
using engine::Vec2;

constexpr double frame = 1.0 / 60;

Vec2 FromPicture(float x, float y) {
    return {x, engine::Screen::Size().y - y};
}

Node* FindVisible(std::string_view path) {
    Node* const node = engine::FindNode(path);
    return node && node->IsActiveInTree() && engine::CanvasGroup::AlphaAt(*node) > 0 ? node : nullptr;
}

// The rest of a line, without blanks and quotes around it.
std::string Rest(std::istream& line) {
    std::string text;
    std::getline(line >> std::ws, text);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back())))
        text.pop_back();
    if (text.size() > 1 && text.front() == '"' && text.back() == '"')
        text = text.substr(1, text.size() - 2);
    return text;
}

// Takes a number of seconds off the end of a line, if one stands there.
double TakeSeconds(std::string& text) {
    const size_t blank = text.rfind(' ');
    double seconds = Steps::patience;
    if (blank != std::string::npos && engine::ReadText(seconds, text.substr(blank + 1)))
        text.resize(blank);
    if (text.size() > 1 && text.front() == '"' && text.back() == '"')
        text = text.substr(1, text.size() - 2);
    return seconds;
}

}  // namespace

Node& Steps::Visible(std::string_view path) const {
    Node* const node = FindVisible(path);
    if (!node)
        throw StepError(std::string(path) + (engine::FindNode(path) ? " is hidden" : " is not there"));
    return *node;
}

void Steps::Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += frame)
        client.Frame(frame);
}

void Steps::Touch(float x, float y, double seconds) {
    Input::Press(FromPicture(x, y));
    Wait(seconds);
    Input::Release(FromPicture(x, y));
    client.Frame(frame);
    client.Frame(frame);
}

void Steps::Tap(float x, float y) {
    Touch(x, y, 0.05);
}

void Steps::Tap(std::string_view path) {
    Hold(path, 0.05);
}

void Steps::Hold(std::string_view path, double seconds) {
    const Node& node = Visible(path);
    const Vec2 point = engine::LocalToScreen(node, node.LocalRect().Center());
    Touch(point.x, engine::Screen::Size().y - point.y, seconds);
}

void Steps::Drag(float fromX, float fromY, float toX, float toY, double seconds) {
    const Vec2 from = FromPicture(fromX, fromY), to = FromPicture(toX, toY);
    Input::Press(from);
    client.Frame(frame);
    for (double passed = frame; passed < seconds; passed += frame) {
        Input::Move(engine::Lerp(from, to, static_cast<float>(passed / seconds)));
        client.Frame(frame);
    }
    Input::Move(to);
    client.Frame(frame);
    Input::Release(to);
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
        Visible(path);
    }
}

void Steps::UntilReachable(std::string_view path) {
    const auto reachable = [&] {
        const Node& node = Visible(path);
        const auto there = engine::GraphicsAt(engine::LocalToScreen(node, node.LocalRect().Center()));
        return !there.empty() && (there.front()->node->IsBelow(&node) || node.IsBelow(there.front()->node));
    };
    try {
        Until(reachable, 5);
    } catch (const StepError&) {
        const Node& node = Visible(path);
        const auto there = engine::GraphicsAt(engine::LocalToScreen(node, node.LocalRect().Center()));
        throw StepError(std::string(path) + " is covered" +
                        (there.empty() ? "" : " by " + there.front()->node->Path()));
    }
}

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
    server::Server* const server = client.LocalServer();
    if (!server)
        throw StepError("there is no local server");
    Until([&] { return server->Saw(call); }, seconds);
}

void Steps::Shot(const std::string& file) {
    if (!engine::Screen::SavePng(file))
        throw StepError("the picture " + file + " could not be written");
}

void Steps::Run(std::string_view text) {
    std::istringstream line{std::string(text)};
    line.imbue(std::locale::classic());
    std::string word;
    if (!(line >> word) || word.starts_with('#'))
        return;
    const auto number = [&] {
        double value = 0;
        if (!(line >> value))
            throw StepError("a number is missing");
        return value;
    };
    const auto pixel = [&] { return static_cast<float>(number()); };
    if (word == "wait") {
        Wait(number());
    } else if (word == "tap") {
        const auto place = Rest(line);
        Vec2 point;
        if (place.find(' ') != std::string::npos && engine::ReadText(point, place)) {
            Tap(point.x, point.y);
        } else {
            UntilReachable(place);
            Tap(place);
        }
    } else if (word == "hold") {
        auto place = Rest(line);
        const double seconds = TakeSeconds(place);
        Hold(place, seconds);
    } else if (word == "drag") {
        const float fromX = pixel(), fromY = pixel(), toX = pixel(), toY = pixel();
        Drag(fromX, fromY, toX, toY, number());
    } else if (word == "type") {
        Type(Rest(line));
    } else if (word == "key") {
        if (Rest(line) != "back")
            throw StepError("the only key is \"back\"");
        Back();
    } else if (word == "until") {
        auto path = Rest(line);
        const double seconds = TakeSeconds(path);
        Until(path, seconds);
    } else if (word == "expect") {
        std::string path;
        line >> path;
        Expect(path, Rest(line));
    } else if (word == "server") {
        auto call = Rest(line);
        const double seconds = TakeSeconds(call);
        Server(call, seconds);
    } else if (word == "open") {
        client.Open(Rest(line));
    } else if (word == "shot") {
        Shot(Rest(line));
    } else {
        throw StepError("there is no step \"" + word + "\"");
    }
}

int Steps::RunFile(const std::string& file) {
    std::ifstream script(file);
    if (!script) {
        std::cerr << "there is no script " << file << "\n";
        return 1;
    }
    std::string line;
    for (int count = 1; std::getline(script, line); ++count) {
        try {
            Run(line);
        } catch (const std::exception& error) {
            const std::string picture = file + ".failed.png";
            engine::Screen::SavePng(picture);
            std::cerr << file << ":" << count << ": " << line << "\n  " << error.what()
                      << "\n  the moment: " << picture << "\n";
            return 1;
        }
    }
    return 0;
}

}  // namespace play
