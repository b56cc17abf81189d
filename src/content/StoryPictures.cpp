/*
 * Draws a small picture for a story from its script, with up to two places behind and up to two
 * people in front. One pass over the tab-separated rows gathers places, cast, lines spoken and
 * moods; the cast is then sorted by weight, and the SVG refers to other drawings by name.
 */
#include "content/StoryPictures.h"

#include <algorithm>
#include <sstream>
#include <vector>

namespace content {
namespace {

constexpr int Width = 360, Height = 150;

// Someone from the script's cast; the picture is an id such as chara05.
struct Player {
    std::string picture, name, mood;
    int lines = 0;
};

// Goes by the ending of the face's name, so something_smile is happy. Unlisted faces are normal.
std::string MoodOf(std::string_view face) {
    constexpr std::pair<std::string_view, std::string_view> moods[] = {
        {"happy", "happy"},        {"smile", "happy"},   {"bright", "happy"}, {"brave", "happy"},
        {"angry", "angry"},        {"shout", "angry"},   {"sad", "sad"},      {"worried", "sad"},
        {"hurt", "sad"},           {"closed", "closed"}, {"shy", "closed"},   {"bored", "closed"},
        {"surprised", "surprised"}};
    for (const auto& [ending, mood] : moods)
        if (face.ends_with(ending))
            return std::string(mood);
    return "normal";
}

// The heroines are in nearly every story: a guest tells them apart.
bool IsGuest(const Player& player) {
    return player.picture != "chara01" && player.picture != "chara02";
}

}  // namespace

std::string DrawingOfStory(const std::string& script) {
    std::vector<std::string> places;
    std::vector<Player> cast;
    std::istringstream lines(script);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream fields(line);
        std::string word, first, second;
        std::getline(std::getline(std::getline(fields, word, '\t'), first, '\t'), second, '\t');
        // Looked up by the part before a colon, or the whole field without one. Adding to the cast
        // invalidates this iterator, so the branch that adds must not use it.
        const auto player = std::ranges::find(cast, first.substr(0, first.find(':')), &Player::name);
        if (const size_t colon = first.find(':'); word == "人物" && colon != first.npos)
            cast.push_back({first.substr(0, colon), first.substr(colon + 1), "normal"});
        else if (first.starts_with("bg_") && (places.empty() || first == "bg_fair") && places.size() < 2)
            places.push_back(first.substr(0, first.find(':')));
        else if (word == "mes" && player != cast.end())
            ++player->lines;
        else if (word == "actor_face" && player != cast.end() && player->mood == "normal")
            player->mood = MoodOf(second);
    }
    // A guest with 2 lines weighs 1002 and comes before a heroine with 40. Equals keep the
    // script's order.
    std::ranges::stable_sort(cast, std::greater(), [](const Player& player) {
        return player.lines + (IsGuest(player) ? 1000 : 0);
    });

    std::ostringstream svg;
    svg << R"(<svg xmlns="http://www.w3.org/2000/svg" width=")" << Width << R"(" height=")" << Height
        << "\">";
    // Reaches from -20 to 180, so the top 20 and bottom 30 units are cut off.
    for (const std::string& place : places)
        svg << R"(<include drawing="story/bg/)" << place << R"(" x="0" y="-20" width="360" height="200"/>)";
    constexpr int middles[] = {258, 118};
    // Runs backwards so that the first of the cast is drawn last, in front. They stand at x 170
    // and 30, and at a width of 176 they overlap. The picture's id needs at least five characters:
    // chara05 gives 05.
    for (size_t place = std::min(cast.size(), std::size(middles)); place-- > 0;)
        svg << R"(<include person="chara/)" << cast[place].picture.substr(5) << "/bust_" << cast[place].mood
            << R"(" x=")" << middles[place] - 88 << R"(" y=")" << (place ? 14 : 4) << R"(" width="176"/>)";
    svg << "</svg>";
    return svg.str();
}

}  // namespace content
