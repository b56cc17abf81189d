#pragma once

#include <string>

#include "engine/base/Preferences.h"

// The stories that the player was offered and has not seen, by their files: he has put them off, or they
// could not be fetched. A server takes those of a cleared stage for read; in the album they are new until
// they begin.
struct StoriesForLater {
    static bool Has(const std::string& story) { return engine::Preferences::Get(KeyOf(story)) == ForLater; }
    static void Add(const std::string& story) { engine::Preferences::Set(KeyOf(story), ForLater); }
    // For a story on the way of a stage: he may have seen it before a defeat.
    static void AddUnlessSeen(const std::string& story) {
        if (engine::Preferences::Get(KeyOf(story)).empty())
            Add(story);
    }
    static void Remove(const std::string& story) {
        if (Has(story))
            engine::Preferences::Set(KeyOf(story), Seen);
    }

private:
    static constexpr const char *ForLater = "1", *Seen = "0";
    static std::string KeyOf(const std::string& story) { return "story_for_later_" + story; }
};
