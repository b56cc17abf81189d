#pragma once

#include <string>

#include "data/player/UserGameData.h"
#include "engine/base/Preferences.h"

// The stories that the player was offered and has not seen, by their files: he has put them off, skipped
// them, or they could not be fetched. A server takes those of a cleared stage for read; in the album they are
// new until they begin.
struct StoriesForLater {
    static bool Has(const std::string& story) { return engine::Preferences::Get(KeyOf(story)) == ForLater; }
    // Nothing for one that he has seen before, as after a defeat.
    static void Add(const std::string& story) {
        if (engine::Preferences::Get(KeyOf(story)).empty())
            engine::Preferences::Set(KeyOf(story), ForLater);
    }
    static void Remove(const std::string& story) {
        if (Has(story))
            engine::Preferences::Set(KeyOf(story), Seen);
    }

private:
    static constexpr const char *ForLater = "1", *Seen = "0";
    // A device may have had another player.
    static std::string KeyOf(const std::string& story) {
        return "story_for_later_" + N7::LocalData::UserGameData::Instance().UserCode + "_" + story;
    }
};
