#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/testdata/TestRecords.h"
#include "data/api/Quests.h"
#include "data/player/ContinueData.h"

namespace Battle::BattleMain {

// A text, line by line. A line ends at a line feed, a carriage return, or both.
class TextReader {
public:
    explicit TextReader(std::string text);
    std::optional<std::string> ReadLine();  // none at the end

private:
    std::string text;
    size_t at = 0;
};

// Developers' data for a battle: tables from their store on the network or from resources/ExternalData, and
// canned replies. The game's own battles take nothing from here.
//
//     ExternalDataLoader::ServerTestNumber() = "12";
//     ExternalDataLoader::GetWaveTimeline(WhenAlive(this, [this](const Timeline& waves) { ... }));
struct ExternalDataLoader {
    using Timeline = std::vector<std::vector<WaveEvent>>;
    using Enemies = engine::OrderedMap<int32_t, EnemyCharaInfo>;  // by number

    static std::string& ServerTestNumber();  // names a set of the store; empty: the built-in tables
    static std::string& csvURL();            // of the store

    // A table that the store does not give is read from the built-in one. `done` runs once: inside the call
    // when no number is set.
    static void GetWaveTimeline(std::function<void(const Timeline&)> done);
    static void GetEnemyCharInfos(std::function<void(const Enemies&)> done);
    // No table has bosses.
    static std::optional<std::vector<WaveBossEvent>> GetBossWave() { return std::nullopt; }

    // The first two throw DataError when their file is missing, the last one gives null.
    static N7::Entities::QuestTransactionUpdateEntity GetDummyBattlePrepareEntity();
    static N7::Entities::QuestTransactionResultEntity GetDummyBattleResultEntity();
    static engine::Shared<N7::Data::ContinueData> GetDummyContinueEntity();

    static TextReader GetTextReader(const std::string& path);
    // Gives none after a failure, and after six seconds without a reply.
    static void GetTextReaderFromServer(const std::string& url,
                                        std::function<void(std::optional<TextReader>)> done);

    static bool IsValidLine(std::string_view line) { return !line.empty() && line[0] != '#'; }
    // Reads all the rest; the mark that starts its first wave has been read.
    static void LoadWave(TextReader& reader, Timeline& timeline);
};

}  // namespace Battle::BattleMain
