#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The words and pictures of a web page, in pieces that a panel can put one below the other.
struct PageText {
    enum class Kind { Heading, Paragraph, Item, Link, Picture };
    struct Block {
        Kind kind;
        std::string text;        // of a picture: what stands for it while it is missing
        std::string address;     // where a link leads: http, https, into the game (verdane), or a message
        std::string picture;     // http or https; beside the words of an item or a link
        std::string date, lead;  // <time> and <small> of a heading or a link
        bool operator==(const Block&) const = default;
    };

    // What a page tells the view that shows it, by a link such as page://open?url=https%3A%2F%2Fexample.org.
    struct Message {
        std::string path;
        std::map<std::string, std::string> args;

        static std::optional<Message> Of(std::string_view link);  // nothing for other links
    };

    std::string title;
    std::vector<Block> blocks;

    // Relative links count from the page's own address.
    static PageText Read(std::string_view html, const std::string& address);
};
