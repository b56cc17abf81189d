/*
 * Turns places to words and back through one table, in which x grows to the right and y upwards.
 */
#include "engine/base/Corner.h"

namespace engine {
namespace {

constexpr std::pair<std::string_view, Vec2> words[] = {
    {"center", {0.5f, 0.5f}}, {"left", {0, 0.5f}},     {"right", {1, 0.5f}},
    {"top", {0.5f, 1}},       {"bottom", {0.5f, 0}},   {"left top", {0, 1}},
    {"right top", {1, 1}},    {"left bottom", {0, 0}}, {"right bottom", {1, 0}},
};

}  // namespace

std::string TextForm<Corner>::Write(const Corner& value) {
    // Comparing floats exactly works here, as 0, 0.5 and 1 have exact binary forms.
    for (const auto& [word, part] : words)
        if (part == value.part)
            return std::string(word);
    return WriteText(value.part);
}

bool TextForm<Corner>::Read(Corner& value, std::string_view text) {
    // The whole text must match: "left top" is known, "top left" is not and leaves the value
    // unchanged.
    for (const auto& [word, part] : words)
        if (word == text) {
            value.part = part;
            return true;
        }
    return false;
}

}  // namespace engine
