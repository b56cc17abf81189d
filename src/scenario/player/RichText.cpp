/*
 * Reads a line with inline markup into a tree of spans and writes that tree back as rich text
 * tags, cut to a number of visible characters. Parse walks the source once and feeds a Builder,
 * whose stack holds the root and the spans still open. A node adds up the length of a child when
 * it takes it in, so a span must be complete before it goes into its parent. String then spends
 * the wanted count on the children from left to right.
 */
#include "scenario/player/RichText.h"

#include <algorithm>
#include <optional>

#include "engine/base/Utf8.h"

namespace pemmit::Scenario::Common {
namespace {

using TextNode = RichText::TextNode;
using NodeType = RichText::NodeType;

// Deeper spans would be drawn no differently, and a line can't exhaust the stack.
constexpr size_t deepestSpan = 200;

constexpr std::string_view digits = "0123456789";
constexpr std::string_view colourLetters = "#0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";

// The first pair of brackets that holds such letters and nothing else.
std::string OptionIn(std::string_view part, std::string_view letters) {
    for (size_t open = part.find('('); open != part.npos; open = part.find('(', open + 1)) {
        const size_t end = part.find_first_not_of(letters, open + 1);
        // An empty pair or one with a foreign character is passed over: in "@c(!)(red)" the first
        // fails at "!", the second gives "red".
        if (end != part.npos && end > open + 1 && part[end] == ')')
            return std::string(part.substr(open + 1, end - open - 1));
    }
    return {};
}

// Takes an opener off the text, if it begins with one.
std::optional<TextNode> TakeOpener(std::string_view& rest) {
    if (rest.size() < 3 || rest[0] != '@')
        return {};
    // Bold and italic need the brace right behind the letter; colour and size leave room for an
    // option before it.
    const size_t brace = rest.find('{');
    if (brace == rest.npos)
        return {};
    TextNode span;
    if (rest[1] == 'b' && brace == 2)
        span.nodeType = NodeType::BoldNode;
    else if (rest[1] == 'i' && brace == 2)
        span.nodeType = NodeType::ItalicNode;
    else if (rest[1] == 'c')
        span = {.nodeType = NodeType::ColorNode, .option = OptionIn(rest.substr(0, brace), colourLetters)};
    else if (rest[1] == 's')
        span = {.nodeType = NodeType::SizeNode, .option = OptionIn(rest.substr(0, brace), digits)};
    else
        return {};
    // The text is shortened only here, so after a refusal the caller still has it whole and can
    // take it as plain characters.
    rest.remove_prefix(brace + 1);
    return span;
}

// The root and the spans that are open in it, and the characters since the last mark.
class Builder {
public:
    size_t OpenSpans() const { return open.size() - 1; }
    void Append(char letter) { run += letter; }
    void Open(TextNode span) {
        EndRun();
        open.push_back(std::move(span));
    }
    void Close() {
        // The last characters belong to the span being closed, so they go in before it leaves the
        // stack.
        EndRun();
        TextNode span = std::move(open.back());
        open.pop_back();
        open.back().Add(std::move(span));
    }
    TextNode Finish() {
        while (OpenSpans() > 0)
            Close();
        EndRun();
        return std::move(open.back());
    }

private:
    void EndRun() {
        if (!run.empty())
            open.back().Add({.text = std::exchange(run, {})});
    }

    // The root stays at the bottom, which is why OpenSpans takes one off and back() always has an
    // element.
    std::vector<TextNode> open{{.nodeType = NodeType::RootNode}};
    std::string run;
};

}  // namespace

TextNode RichText::Parse(std::string_view source) {
    Builder tree;
    while (!source.empty()) {
        if (source[0] == '}' && tree.OpenSpans() > 0) {
            tree.Close();
            source.remove_prefix(1);
        } else if (auto span = tree.OpenSpans() < deepestSpan ? TakeOpener(source) : std::nullopt) {
            tree.Open(std::move(*span));
        } else {
            // Going byte by byte is enough: the marks are ASCII, and no byte of a longer UTF-8
            // character looks like one.
            tree.Append(source[0]);
            source.remove_prefix(1);
        }
    }
    return tree.Finish();
}

std::string RichText::Substring(int /*start*/, int end, bool noTag) const {
    return textNode.String(end, noTag);
}

void TextNode::Add(TextNode node) {
    // Counted before the move empties the node.
    childLength += node.Length();
    childs.push_back(std::move(node));
}

int TextNode::Length() const {
    return static_cast<int>(engine::CountCharacters(text)) + childLength;
}

std::string TextNode::Prefix() const {
    switch (nodeType) {
        case NodeType::BoldNode:
            return "<b>";
        case NodeType::ItalicNode:
            return "<i>";
        case NodeType::ColorNode:
            return "<color=" + option + ">";
        case NodeType::SizeNode:
            return "<size=" + option + ">";
        default:
            return {};
    }
}

std::string TextNode::Suffix() const {
    switch (nodeType) {
        case NodeType::BoldNode:
            return "</b>";
        case NodeType::ItalicNode:
            return "</i>";
        case NodeType::ColorNode:
            return "</color>";
        case NodeType::SizeNode:
            return "</size>";
        default:
            return {};
    }
}

std::string TextNode::String(int end, bool noTag) const {
    // For "a@b{bc}" and 2, the run "a" leaves 1, the bold span gives "b", and 1 - 2 = -1 ends the
    // loop. The node's own text isn't taken off, since Parse gives a node either text or children.
    int left = std::clamp(end, 0, Length());
    std::string shown(engine::CutCharacters(text, left));
    for (const TextNode& child : childs) {
        shown += child.String(left, noTag);
        left -= child.Length();
        if (left <= 0)
            break;
    }
    return noTag ? shown : Prefix() + shown + Suffix();
}

}  // namespace pemmit::Scenario::Common
