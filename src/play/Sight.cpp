/*
 * Answers what can be seen and touched by asking the node tree and the graphics under a point.
 * Paths and words are first turned into nodes, and tests of growing strictness then sort these:
 * visible in the tree, uncovered at the middle, and not disabled. A touch is judged at one point,
 * the middle of a node's rectangle. The answers hold for the moment of the call, so callers that
 * play frames have to ask again. Glimpse keeps names and texts for one frame as a cheap first
 * filter.
 */
#include "play/Sight.h"

#include <ranges>

#include "engine/base/Time.h"
#include "engine/controls/Control.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"

namespace play {
namespace {

using engine::Node;

bool IsVisible(const Node& node) {
    return node.IsActiveInTree() && engine::CanvasGroup::AlphaAt(node) > 0;
}

// Walks up from the node and uses up the names from the last to the first. For
// "InputNamePopup/ok", a node ok within Box within InputNamePopup fits: ok matches, Box is
// skipped, and InputNamePopup matches with no slash left.
bool EndsWithNames(const Node& node, std::string_view names) {
    for (const Node* step = &node; step; step = step->Parent()) {
        const size_t slash = names.rfind('/');
        if (step->name != names.substr(slash + 1)) {
            // Ancestors may be skipped, but the node itself has to bear the last name.
            if (step == &node)
                return false;
        } else if (slash == names.npos) {
            return true;
        } else {
            names = names.substr(0, slash);
        }
    }
    return false;
}

bool IsReadable(const engine::Text& text) {
    if (text.text.empty() || !text.IsActive() || text.color.a == 0 || !IsVisible(*text.node))
        return false;
    const engine::Vec2 middle = MiddleOf(*text.node);
    // When two different local points land on one screen point, the node is scaled to nothing and
    // its text has no size.
    const bool isFolded = engine::LocalToScreen(*text.node, {1, 1}) == engine::LocalToScreen(*text.node, {});
    return !isFolded && engine::Rect{{}, engine::Screen::Size()}.Contains(middle);
}

std::string WordsOf(const engine::Text& text) {
    return text.rich ? engine::Text::WithoutMarks(text.text) : text.text;
}

// The node has to handle the click itself; a label whose parent handles it does not count.
bool TakesTaps(Node& node) {
    return engine::HandlerAbove<engine::IPointerClick>(&node) == &node && IsVisible(node) &&
           TakesTouches(node);
}

}  // namespace

Node* FindVisible(std::string_view path) {
    if (path.starts_with('/')) {
        Node* const node = engine::FindNode(path);
        return node && IsVisible(*node) ? node : nullptr;
    }
    std::vector<Node*> fitting;
    engine::VisitAll(false, [&](Node& node) {
        if (EndsWithNames(node, path) && IsVisible(node))
            fitting.push_back(&node);
        return false;
    });
    // A single candidate is returned without these tests, so it may still be covered or disabled.
    // With several, the whole list is tried for TakesTouches before IsReachable gets its turn,
    // each time from the last node back.
    if (fitting.size() > 1)
        for (const auto isBetter : {TakesTouches, IsReachable})
            for (Node* node : fitting | std::views::reverse)
                if (isBetter(*node))
                    return node;
    return fitting.empty() ? nullptr : fitting.back();
}

Node* FindAny(std::string_view path) {
    if (path.starts_with('/'))
        return engine::FindNode(path);
    Node* found = FindVisible(path);
    if (!found)
        engine::VisitAll(true, [&](Node& node) {
            // Later fits overwrite earlier ones, which leaves the last.
            if (EndsWithNames(node, path))
                found = &node;
            return false;
        });
    return found;
}

engine::Vec2 MiddleOf(const Node& node) {
    return engine::LocalToScreen(node, node.LocalRect().Center());
}

Node* TopmostAt(const Node& node) {
    const auto there = engine::GraphicsAt(MiddleOf(node));
    return there.empty() ? nullptr : there.front()->node;
}

bool IsReachable(const Node& node) {
    const Node* const top = TopmostAt(node);
    const auto* const input = engine::EventSystem::Current();
    // Either may be the ancestor: a button counts when its label is hit, and a label when the
    // graphic of its button is.
    return input && top && (top->IsBelow(&node) || node.IsBelow(top)) && !input->Overlooks(MiddleOf(node));
}

bool TakesTouches(const Node& node) {
    const auto* control = node.Get<engine::Control>();
    return IsReachable(node) && (!control || control->CanInteract());
}

engine::Vec2 TouchAreaOf(const Node& control) {
    const Node& sheet = *engine::Canvas::Of(control)->Outermost().node;
    // Screen length of one canvas unit, so that the steps below are the same at each resolution.
    const float unit = (engine::LocalToScreen(sheet, {1, 0}) - engine::LocalToScreen(sheet, {})).Length();
    const auto reach = [&](engine::Vec2 way) {
        for (float far = 1; far < Thumb; ++far) {
            const auto there = engine::GraphicsAt(MiddleOf(control) + way * (far * unit));
            // The edge lies between the last hit and this miss. With a miss at 21 on both sides,
            // each reach is 20.5 and the width 41.
            if (there.empty() || engine::HandlerAbove<engine::IPointerClick>(there.front()->node) != &control)
                return far - 0.5f;
        }
        return Thumb;
    };
    return {std::min(Thumb, reach({1, 0}) + reach({-1, 0})), std::min(Thumb, reach({0, 1}) + reach({0, -1}))};
}

bool Sees(std::string_view words) {
    return std::ranges::any_of(engine::FindAll<engine::Text>(), [&](const engine::Text* text) {
        return WordsOf(*text).find(words) != std::string::npos && IsReadable(*text);
    });
}

std::vector<ControlInSight> ControlsInSight() {
    std::vector<ControlInSight> controls;
    engine::VisitAll(false, [&](Node& node) {
        if (!node.Get<engine::IPointerClick>() || !TakesTaps(node))
            return false;
        ControlInSight& control = controls.emplace_back(ControlInSight{&node});
        // A text goes to the nearest click handler above it, so a control nested in another keeps
        // its own words.
        for (const auto* text : node.GetAllInChildren<engine::Text>())
            if (IsReadable(*text) && engine::HandlerAbove<engine::IPointerClick>(text->node) == &node)
                control.texts.push_back(WordsOf(*text));
        return false;
    });
    return controls;
}

Node* ControlThatReads(std::string_view words) {
    Node *exact = nullptr, *similar = nullptr;
    for (const auto* text : engine::FindAll<engine::Text>()) {
        const std::string read = WordsOf(*text);
        if (read.find(words) == read.npos || !IsReadable(*text))
            continue;
        Node* const control = engine::HandlerAbove<engine::IPointerClick>(text->node);
        if (!control || engine::HandlerAbove<engine::IPointerClick>(TopmostAt(*control)) != control)
            continue;
        const auto* button = control->Get<engine::Control>();
        // Null makes a polling caller such as Steps::Press ask again, instead of pressing a
        // control that merely contains the words.
        if (read == words && button && button->Waits(MiddleOf(*control)))
            return nullptr;  // no other one is meant
        if (TakesTaps(*control))
            (read == words ? exact : similar) = control;
    }
    return exact ? exact : similar;
}

bool Glimpse::MayFind(std::string_view path) {
    Look();
    // Compares just the last name, so true is no proof that the path fits or is visible. The line
    // breaks keep "ok" from matching "book".
    return names.find('\n' + std::string(path.substr(path.rfind('/') + 1)) + '\n') != names.npos;
}

bool Glimpse::MaySee(std::string_view words) {
    Look();
    return texts.find(words) != texts.npos;
}

void Glimpse::Look() {
    // Notes the current frame and stops if it was noted before; changes later in the same frame go
    // unseen.
    if (std::exchange(frame, engine::Time::frame) == engine::Time::frame)
        return;
    names = texts = "\n";
    engine::VisitAll(false, [&](Node& node) {
        names.append(node.name).push_back('\n');
        for (const auto* text : node.GetAll<engine::Text>())
            texts.append(WordsOf(*text)).push_back('\n');
        return false;
    });
}

}  // namespace play
