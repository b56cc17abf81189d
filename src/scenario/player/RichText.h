#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace pemmit::Scenario::Common {

// A line of a story with its markup: @b{bold} @i{italic} @c(red){coloured} @s(48){large}, nested at will.
// What is no markup is text; spans left open end with the line.
//
//     RichText("a@b{bc}").Substring(0, 2, false)  // "a<b>b</b>"
class RichText {
public:
    enum class NodeType { None, RootNode, TextNode, BoldNode, ItalicNode, ColorNode, SizeNode };

    // A run of characters, or a span with its children.
    struct TextNode {
        NodeType nodeType = NodeType::TextNode;
        std::string text;
        std::string option;  // a span's colour or size
        std::vector<TextNode> childs;
        int childLength = 0;

        void Add(TextNode node);
        int Length() const;
        std::string Prefix() const;
        std::string Suffix() const;
        std::string String(int end, bool noTag) const;
    };

    explicit RichText(std::string_view planeText = {}) : textNode(Parse(planeText)) {}

    // Of the visible characters.
    int Length() const { return textNode.Length(); }
    // The first `end` visible characters, whatever `start` is; every mark that opens is closed.
    std::string Substring(int start, int end, bool noTag) const;

    static TextNode Parse(std::string_view source);

private:
    TextNode textNode;
};

}  // namespace pemmit::Scenario::Common
