/*
 * Starts the game server from the command line and keeps it up until SIGINT or SIGTERM comes. Read
 * turns the words into options, and main builds the Server from them, prints its end point and
 * waits. The exit code is 0 after such a signal, 2 with the usage for an invalid_argument, and 1
 * for other exceptions.
 */
#include <csignal>
#include <iostream>

#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "engine/base/Heap.h"
#include "engine/base/Log.h"
#include "server/Server.h"

namespace {

constexpr const char* usage =
    "game-server [--port NUMBER] [--players FILE] [--content FOLDER]... [--no-tutorial] [--verbose]\n"
    "  serves the games of the user who runs it (game --server http://127.0.0.1:8080/api/v1)\n";

server::Options Read(int count, char** words) {
    server::Options options{.players = engine::Files::Persistent() / "players.db", .port = 8080};
    options.settings.tutorial = true;
    std::vector<std::filesystem::path> content;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--verbose") {
            engine::EnableDebugLog(true);
        } else if (word == "--no-tutorial") {
            options.settings.tutorial = false;
        } else if (i + 1 == count) {
            // Options without a value were handled above, so a last word that gets here is unknown
            // or lacks its value.
            throw std::invalid_argument(word);
        } else if (const std::string value = words[++i]; word == "--port") {
            if (!engine::ReadText(options.port, value) || options.port < 1 || options.port > 65535)
                throw std::invalid_argument(word + " " + value);
        } else if (word == "--players") {
            options.players = value;
        } else if (word == "--content") {
            content.push_back(value);
        } else {
            throw std::invalid_argument(word);
        }
    }
    // The roots must be set before Find looks for the tables, or the given folders would not be
    // searched.
    if (!content.empty())
        engine::Content::SetRoots(content);
    if (const auto tables = engine::Content::Find("master/cards.db.compress"))
        options.master = tables->parent_path();
    return options;
}

}  // namespace

int main(int count, char** words) {
    engine::Heap::Prepare();
    // Threads that start from here on leave these signals to this one.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    try {
        server::Server server(Read(count, words));
        std::cout << server.EndPoint() << std::endl;
        int signal = 0;
        // sigwait needs the signals blocked, as they are by now; their default action would end
        // the process without destroying the server, which the return below does.
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::invalid_argument& error) {
        std::cerr << "what is \"" << error.what() << "\"?\n" << usage;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
