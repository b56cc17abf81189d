#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// A link such as verdane://c/ID/TOKEN that started or woke the game, kept until the home screen follows it.
struct UrlSchemeAction {
    using Complete =
        std::function<void(const std::string& target, const std::vector<std::string>& arguments)>;

    static void Receive(std::string_view link);
    // Takes the link and calls back at once; the target is empty when there is nothing to follow.
    static void Perse(const Complete& completeCallback);
    static void ClearUrlScheme();
};
