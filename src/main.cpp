/*
 * Starts the game from its command line. The words are read into Arguments first; a bad one ends
 * the program with 2 and a wish for help with 0, both before a client exists. Then Begin brings
 * the client to its first scene, and either the script or the client's own loop runs. An exception
 * after that point is written to stderr, shown in a box unless a script was given, and ends the
 * program with 1.
 */
#include <SDL.h>

#include <iostream>

#include "data/player/DataStore.h"
#include "debug/DebugScene.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "play/Client.h"
#include "play/Steps.h"
#include "server/store/Store.h"

namespace {

constexpr const char* usage =
    "game [OPTION]... [LINK]\n"
    "  --size WxH        the window's size, or the picture's when a script plays\n"
    "  --script FILE     plays the steps of a file without a window (docs/scripts.md)\n"
    "  --settled         begins at home, as a player with a name, all files and the tutorial behind him\n"
    "  --scene NAME      begins with that scene\n"
    "  --seed N          makes a run repeat, the local server included\n"
    "  --folder FOLDER   keeps the device's files and the local server's players there\n"
    "  --content FOLDER  takes pictures, layouts and tables from there; may be given several times\n"
    "  --server ADDRESS  talks to that game server (http://127.0.0.1:8080/api/v1) instead of an own one\n"
    "  --no-tutorial     lets new players go home as soon as they have a name\n"
    "  --developer       begins with the developers' menu; with --settled all of it can be opened\n"
    "  --verbose         logs what only developers care for, and warnings while a window is open\n"
    "  --help            tells this\n"
    "  LINK              a campaign's link, verdane://c/ID/TOKEN, opens at home, but not with --settled\n";

struct Arguments {
    play::ClientOptions client{.tutorial = true};
    std::vector<std::filesystem::path> content;  // in place of the client's usual folders
    std::string script;
    std::string scene;
    bool settled = false;
    bool help = false;
};

// False for a word that needs a value, or means nothing.
bool ReadSwitch(Arguments& read, const std::string& word) {
    if (word == "--verbose") {
        engine::EnableDebugLog(true);
    } else if (word == "--developer") {
        // This and the debug log are global and take effect while the words are still being read.
        // The scene is only a default for later words: a --scene after --developer replaces it,
        // one before it is lost.
        DebugScene::isDevelopmentBuild = true;
        read.scene = "DebugScene";
    } else if (word == "--settled") {
        read.settled = true;
    } else if (word == "--help") {
        read.help = true;
    } else if (word == "--no-tutorial") {
        read.client.tutorial = false;
    } else if (word.starts_with("verdane:")) {
        read.client.link = word;
    } else {
        return false;
    }
    return true;
}

bool ReadSize(play::ClientOptions& client, const std::string& size) {
    size_t end = 0;
    // Five digits at most keep the numbers within an int. %zn stores how many characters were read
    // and doesn't add to the count of 2, so "800x600a" fails: it ends at 7 of 8 characters.
    return std::sscanf(size.c_str(), "%5dx%5d%zn", &client.width, &client.height, &end) == 2 &&
           end == size.size() && client.width > 0 && client.height > 0;
}

// False when the word means nothing, or that value nothing to it.
bool ReadOption(Arguments& read, const std::string& word, const std::string& value) {
    // These two return the verdict on their value; the options below take any text.
    if (word == "--size")
        return ReadSize(read.client, value);
    if (word == "--seed")
        return engine::ReadText(read.client.seed, value);
    if (word == "--script")
        read.script = value;
    else if (word == "--scene")
        read.scene = value;
    else if (word == "--content")
        read.content.push_back(value);
    else if (word == "--folder")
        read.client.folder = value;
    else if (word == "--server")
        read.client.apiServer = value;
    else
        return false;
    return true;
}

// A word that is no switch takes the next one as its value, whatever that looks like: "--script
// --verbose" names a script file "--verbose". The exception's text is what main quotes back to the
// user.
Arguments Read(int count, char** words) {
    Arguments read;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (ReadSwitch(read, word))
            continue;
        // The last word has no value to take, so an option without its value and an unknown word
        // are reported alike.
        if (i + 1 == count)
            throw std::invalid_argument(word);
        if (const std::string value = words[++i]; !ReadOption(read, word, value))
            throw std::invalid_argument(word + " " + value);
    }
    // Folders from the command line replace the client's own list; without any, that list stays.
    if (!read.content.empty())
        read.client.content = read.content;
    // A script plays without a window, and main also reads this to decide about the message box.
    read.client.hidden = !read.script.empty();
    return read;
}

// With --settled and no scene the client stays at home, where the steps have brought it. With a
// scene, that one opens last in either case. With neither, the splash scene begins.
void Begin(play::Client& client, const Arguments& arguments) {
    if (arguments.settled) {
        client.Settle();
        play::Steps steps(client);
        steps.GoHome();
        // Home reads the charms last, and another scene would cut that short.
        if (!arguments.scene.empty())
            steps.Until([] { return N7::Data::DataStore::AccessoryData() != nullptr; });
    }
    if (!arguments.scene.empty()) {
        client.FillCache();
        client.Open(arguments.scene);
    } else if (!arguments.settled) {
        client.Open("SplashScene");
    }
}

// Each cast gives null when the error is of another type, so an error that isn't listed falls
// through to its own text.
std::string ReasonForPlayer(const std::exception& error) {
    if (dynamic_cast<const server::InUse*>(&error))
        return "すでに起動しています。";
    if (dynamic_cast<const engine::NoDriver*>(&error))
        return "画面を描くドライバーが動きません。グラフィックドライバーか、Mesa\n"
               "（Debianでは libegl1、libgles2、libgl1-mesa-dri）をインストールしてください。";
    if (const auto* failure = dynamic_cast<const std::filesystem::filesystem_error*>(&error))
        return failure->path1().string() + "\nに書き込めません。アクセス権と空き容量をご確認ください。";
    return error.what();
}

// Who started the game by an icon sees no terminal.
void TellPlayer(const std::exception& error) {
    const std::string message = "ゲームを始められませんでした。\n\n" + ReasonForPlayer(error);
    // SDL can show this box without a parent window and even before it is initialised, so it also
    // works when the client could not be made.
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "ブリンドルウェイ", message.c_str(), nullptr);
}

}  // namespace

int main(int count, char** words) {
    // Declared outside the second try, because its handler still needs to know whether the run was
    // hidden.
    Arguments arguments;
    try {
        arguments = Read(count, words);
    } catch (const std::logic_error& error) {
        std::cerr << "what is \"" << error.what() << "\"?\n" << usage;
        return 2;
    }
    if (arguments.help) {
        std::cout << usage;
        return 0;
    }
    try {
        // The client lives inside the try block, so it is already destroyed when the handler shows
        // its box.
        play::Client client(arguments.client);
        Begin(client, arguments);
        // The script's result becomes the exit status.
        if (!arguments.script.empty())
            return play::Steps(client).RunFile(arguments.script);
        client.Run();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        if (dynamic_cast<const engine::NoDisplay*>(&error))
            std::cerr << "--script FILE needs none\n";
        if (!arguments.client.hidden)
            TellPlayer(error);
        return 1;
    }
}
