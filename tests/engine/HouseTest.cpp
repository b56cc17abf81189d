/*
 * Reads the program's own source text and checks two rules on it: which room may include from
 * which, and which statics may change. EachLine hands over the lines, and a test judges them one
 * at a time, so a declaration spread over several lines is not seen as a whole. The paths are
 * relative, so the tests have to run from the folder that holds src and cmake.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <regex>
#include <set>

// Rules of docs/architecture.md and docs/screens.md that the compiler does not know.

namespace {

// Gives `look` the file's path relative to src, such as "engine/base/Files.h", and the line
// without its line break. The check for a regular file stands in the loop's condition, so folders
// yield no lines.
void EachLine(const std::function<void(const std::string& file, const std::string& line)>& look) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        std::ifstream file(entry.path());
        for (std::string line; entry.is_regular_file() && std::getline(file, line);)
            look(entry.path().lexically_relative("src").string(), line);
    }
}

// std::map<int, Ref<Node>> nodes; -> std::map nodes;
std::string WithoutTemplates(const std::string& line) {
    std::string rest;
    int depth = 0;
    for (const char c : line) {
        // The depth rises before the test and falls after it, so both brackets are dropped along
        // with what they hold.
        depth += c == '<';
        if (depth == 0)
            rest += c;
        depth -= c == '>';
    }
    return rest;
}

// Lists the engine's folders, lowest first, then the words between "set(ROOM_ORDER" and the
// closing bracket in the cmake file. A room's position in the list is its rank.
std::vector<std::string> RoomsInOrder() {
    std::vector<std::string> rooms;
    for (const char* folder : {"base", "scene", "io", "draw", "motion", "controls", "layered"})
        rooms.push_back(std::string("engine/") + folder);
    std::ifstream file("cmake/rooms.cmake");
    for (std::string word; file >> word && word != "set(ROOM_ORDER";) {
    }
    // Stops after the word that ends with the bracket, which is cut off: "last)" becomes "last".
    // In other words find gives npos, and substr keeps them whole.
    for (std::string word; !word.ends_with(')') && file >> word;)
        rooms.push_back(word.substr(0, word.find(')')));
    return rooms;
}

}  // namespace

TEST(House, ARoomIncludesOnlyFromThoseBeforeIt) {
    const auto rooms = RoomsInOrder();
    // The engine's folders are just seven, so a cmake file that is not found or not understood
    // fails here instead of letting the rule pass on a short list.
    ASSERT_GT(rooms.size(), 20);
    // Compares by position in `rooms`. The added slash keeps a room from matching another whose
    // name merely starts the same. A path in no room gets the end, which is behind all rooms: such
    // a file may include from any room, but no room may include from it.
    const auto placeOf = [&](const std::string& path) {
        return std::ranges::find_if(rooms, [&](auto& room) { return path.starts_with(room + '/'); });
    };
    EachLine([&](const std::string& file, const std::string& line) {
        // The path begins after the 10 characters of the test's prefix. Equal places pass, as a
        // room may include from itself.
        if (line.starts_with("#include \""))
            EXPECT_TRUE(placeOf(line.substr(10)) <= placeOf(file)) << file << ": " << line;
    });
}

// Whatever else changes belongs to a component or to an engine::Global, so that it ends with its world.
TEST(House, OnlyTheseStaticsChange) {
    const std::set<std::string> allowed{
        // Filled before the program begins, by whoever registers.
        "app/touch/TouchEffect.h PlaySE", "data/api/ScreenServices.cpp current",
        "data/player/DataStore.h tutorial", "scenario/script/TypeFactory.cpp types",
        "screens/Neighbours.h makeLoading", "server/Calls.cpp entries", "server/Hooks.h listeners",
        "server/Parts.cpp all", "server/Table.cpp tables",
        "ui/tutorial/TutorialRootController.h openBattleSound",
        // Set once for the whole program, or by a test.
        "app/device/Device.h bgName", "assets/Reading.h patience", "assets/Storage.h LeastFreeMB",
        "data/api/ApplicationInitialize.h api_server", "data/api/ApplicationInitialize.h loginModeVELK",
        "data/api/ApplicationInitialize.h user_data_dir", "data/master/MasterDataMessage.cpp composite",
        "data/master/MasterDataMessage.cpp defaultResolver", "debug/DebugScene.h isDevelopmentBuild",
        // The machine and its files, which are the same in every world, and what was said in the log.
        "app/Singleton.h lock", "app/device/LocalNotification.cpp instance",
        "app/device/Platform.cpp hasLink", "app/device/Platform.cpp nextLook",
        "app/device/Platform.cpp platform", "data/master/MasterDataStore.cpp loaded",
        "data/master/SqlDataStore.cpp connections", "gk/Vantorik.cpp mac", "play/Script.cpp warnings",
        "scenario/script/ScriptText.cpp told"};
    // Group 1 is the type and group 2 the name, so "static int count = 0;" gives "int" and
    // "count". The words ruled out in the second part keep constants, aliases, types and
    // declarations from elsewhere from being taken for variables.
    const std::regex variable(
        R"((?:\s*(?:(?:static|inline|thread_local) )+)?)"
        R"((?!(?:const|constexpr|using|namespace|struct|class|union|enum|extern|return|static|inline) ))"
        R"(([\w:*&]+) (\w+)(?:\[.*\])?(?: =|;|\{).*)");
    std::smatch found;
    EachLine([&](const std::string& file, std::string line) {
        // An indented line is a member or a local unless it says static, so it is passed over.
        if (file.starts_with("engine/") || (line.starts_with(' ') && line.find("static ") == line.npos))
            return;
        line = WithoutTemplates(line);
        // A round bracket before any of the other signs means a function or a macro call, not a
        // variable.
        const size_t end = line.find_first_of("=;{(");
        if (end == line.npos || line[end] == '(')
            return;
        // "engine::Global<State> state;" has lost its template part by now, so its type ends with
        // "Global" and it is let through.
        if (std::regex_match(line, found, variable) && !found.str(1).ends_with("Global"))
            EXPECT_TRUE(allowed.contains(file + ' ' + found.str(2))) << file << ": " << line;
    });
}
