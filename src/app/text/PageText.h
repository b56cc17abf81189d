#pragma once

#include <string>
#include <string_view>
#include <vector>

// The words of a web page, in pieces that a panel can put one below the other.
struct PageText {
    enum class Kind { Heading, Paragraph, Item, Link };
    struct Block {
        Kind kind;
        std::string text;
        std::string address;  // where a link leads: http, https or into the game (verdane)
        bool operator==(const Block&) const = default;
    };

    std::string title;
    std::vector<Block> blocks;

    // Relative links count from the page's own address.
    static PageText Read(std::string_view html, const std::string& address);
};
