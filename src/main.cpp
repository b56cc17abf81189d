#include <iostream>

#include "debug/DebugScene.h"
#include "engine/base/Log.h"
#include "play/Client.h"
#include "play/Steps.h"

namespace {

constexpr const char* usage =
    "game [--scene NAME] [--size WxH] [--script FILE] [--content FOLDER]... [--folder FOLDER]\n"
    "     [--server ADDRESS] [--tutorial] [--developer] [--verbose] [LINK]\n"
    "  --script    plays the steps of a file without a window\n"
    "  --folder    keeps the device's files there\n"
    "  --server    talks to that game server (http://127.0.0.1:8080/api/v1) instead of an own one\n"
    "  --tutorial  leads new players through it\n"
    "  --developer begins with the developers' panel\n"
    "  a link such as verdane://gacha/10 leads there once the game is at home\n";

struct Arguments {
    play::ClientOptions client;
    std::string script;
};

Arguments Read(int count, char** words) {
    Arguments read;
    read.client.scene = "SplashScene";
    std::vector<std::filesystem::path> content;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--verbose") {
            engine::EnableDebugLog(true);
            continue;
        }
        if (word.starts_with("verdane:")) {
            read.client.link = word;
            continue;
        }
        if (word == "--developer") {
            DebugScene::isDevelopmentBuild = true;
            read.client.scene = "DebugScene";
            continue;
        }
        if (word == "--tutorial") {
            read.client.tutorial = true;
            continue;
        }
        if (i + 1 == count)
            throw std::invalid_argument(word);
        const std::string value = words[++i];
        if (word == "--script")
            read.script = value;
        else if (word == "--scene")
            read.client.scene = value;
        else if (word == "--content")
            content.push_back(value);
        else if (word == "--folder")
            read.client.folder = value;
        else if (word == "--server")
            read.client.apiServer = value;
        else if (word != "--size" ||
                 std::sscanf(value.c_str(), "%dx%d", &read.client.width, &read.client.height) != 2 ||
                 read.client.width < 1 || read.client.height < 1)
            throw std::invalid_argument(word + " " + value);
    }
    if (!content.empty())
        read.client.content = content;
    read.client.hidden = !read.script.empty();
    return read;
}

}  // namespace

int main(int count, char** words) {
    Arguments arguments;
    try {
        arguments = Read(count, words);
    } catch (const std::invalid_argument& error) {
        std::cerr << "what is \"" << error.what() << "\"?\n" << usage;
        return 2;
    }
    try {
        play::Client client(arguments.client);
        if (!arguments.script.empty())
            return play::Steps(client).RunFile(arguments.script);
        client.Run();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
