#pragma once

#include <string>

#include "engine/base/Preferences.h"

// The stories that the player was offered and has not seen, by their files: he has put them off, or they could
// not be fetched. A server takes those of a cleared stage for read; in the album they are new until they begin.
struct StoriesForLater {
    static bool Has(const std::string& story) { return !engine::Preferences::Get(KeyOf(story)).empty(); }
    static void Add(const std::string& story) { engine::Preferences::Set(KeyOf(story), "1"); }
    static void Remove(const std::string& story) {
        if (Has(story))
            engine::Preferences::Delete(KeyOf(story));
    }

private:
    static std::string KeyOf(const std::string& story) { return "story_for_later_" + story; }
};
