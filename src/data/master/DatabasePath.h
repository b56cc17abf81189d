/*
 * Names the database files of the master tables and pairs a database path with descriptions of the
 * row classes it holds. The constants are plain views of literals, while a DatabasePath owns its
 * text.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Members.h"

namespace N7::Data {

// The files that hold the master tables.
struct DatabasePathConstants {
    // Bare file names without a directory. A constant's name need not match its file: the story
    // path is quests.db, and the gacha ticket path is gachas.db.
    static constexpr std::string_view StoryDBPath = "quests.db";
    static constexpr std::string_view StoryEventDBPath = "event_stories.db";
    static constexpr std::string_view StackPointEventDBPath = "stack_point_event.db";
    static constexpr std::string_view CardsDBPath = "cards.db";
    static constexpr std::string_view CharactersDBPath = "characters.db";
    static constexpr std::string_view AccessoriesDBPath = "accessories.db";
    static constexpr std::string_view ItemsDBPath = "items.db";
    static constexpr std::string_view SkillDBPath = "skills.db";
    static constexpr std::string_view UserLevelDBPath = "user_levels.db";
    static constexpr std::string_view EnhanceDBPath = "enhancement.db";
    static constexpr std::string_view BraveSystemDBPath = "brave_system.db";
    static constexpr std::string_view GachaTicketDBPath = "gachas.db";
    static constexpr std::string_view AdventureBooksDBPath = "adventure_books.db";
    static constexpr std::string_view ClubWorkingDBPath = "club_workings.db";
    static constexpr std::string_view CartoonDBPath = "cartoons.db";
};

// A database, and the kinds of rows that it holds.
struct DatabasePath {
    std::string path;
    // Not owned: the class descriptions must outlive this entry.
    std::vector<const engine::Class*> masterClasses;

    // Takes both arguments by value and moves them on, so temporaries are not copied.
    static DatabasePath New(std::string paths, std::vector<const engine::Class*> master) {
        return {std::move(paths), std::move(master)};
    }
};

}  // namespace N7::Data
