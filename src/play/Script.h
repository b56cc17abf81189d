#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "play/Audit.h"
#include "play/Sight.h"
#include "play/Steps.h"

namespace play {

// Plays a file of steps, and what only files have: includes, repeats, the books, mishaps (docs/scripts.md).
class Script {
public:
    Script(Client& client, Steps& steps) : client(client), steps(steps) {}
    ~Script();

    // 0 when every step held and no error was logged; else 1, the lines that failed and a picture of that
    // moment.
    int Play(const std::filesystem::path& file);

private:
    // A line, and the indented ones below it.
    struct Step {
        std::string text;
        std::filesystem::path file;
        int line = 0;
        std::vector<std::string> body;
    };
    struct Struck {};  // ends the steps that a mishap has hit

    static std::vector<Step> Read(const std::filesystem::path& file, std::span<const std::string> words);
    void Include(const std::filesystem::path& file, std::span<const std::string> words = {});
    void Run(const Step& step);
    void Repeat(std::string goal, const std::vector<std::string>& moves);
    void TryMove(const std::string& move);
    bool Holds(const std::string& condition);

    void BeStrict();
    void CheckLog();
    void Suffer(const std::string& how, const std::string& kind, const Step& during);
    void Kill(const std::string& unit, int count);
    void Save(const std::filesystem::path& folder);
    void Weigh(double megabytes, double growth);
    void AfterFrame();
    Audit& Books();

    Client& client;
    Steps& steps;
    std::vector<std::string> trail;  // the lines that are being played, the outermost first
    std::vector<std::string> expectedErrors;
    std::optional<Audit> audit;
    Glimpse glimpse;

    bool isStrict = false;
    std::optional<server::Fault> mishap;  // that has not run its course
    bool awaitsMishap = false;
    int64_t framesToLive = 0;
    double drawingPause = 0, lastDrawn = 0;
    std::optional<double> firstWeight;
};

}  // namespace play
