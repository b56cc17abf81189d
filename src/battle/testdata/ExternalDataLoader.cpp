/*
 * Fetches battle tables as comma-separated text and whole replies as JSON. Both table getters go
 * through OpenTable, which picks the store or the built-in content and hands a TextReader to a
 * parser; the parser pulls rows through NextRow until the text ends. Reading moves the reader
 * forward, so a helper that is given it by reference carries on where its caller stopped. The test
 * number and the store's address are shared by the whole program and are read when a getter is
 * called, so they have to be set before that.
 */
#include "battle/testdata/ExternalDataLoader.h"

#include <charconv>

#include "app/Deployment.h"
#include "app/text/Format.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/io/Http.h"
#include "engine/scene/World.h"

using namespace N7::Entities;

namespace Battle::BattleMain {
namespace {

using Cells = std::vector<std::string>;

constexpr double patience = 6;  // seconds
constexpr size_t largestTable = 16 << 20;
// The mark is three bytes that UTF-8 files may begin with. Left in, it would stick to the first
// cell, which would then match neither waveMark nor a number.
constexpr std::string_view waveMark = "StartWave", byteOrderMark = "\xEF\xBB\xBF";
// Counted from 0, so a row needs at least 32 cells.
constexpr size_t footingCell = 31;
constexpr float usualFooting = 10;

engine::Global<std::string> testNumber;
// Unset differs from empty here: only an unset address is filled in from the deployment.
engine::Global<std::optional<std::string>> store;

// Of the next line that counts; none at the end.
std::optional<Cells> NextRow(TextReader& reader) {
    // The first cell decides for the whole line: blank lines, lines starting with a comma and
    // those starting with # are passed over.
    while (const auto line = reader.ReadLine())
        if (Cells cells = engine::SplitAt(*line, ','); ExternalDataLoader::IsValidLine(cells[0]))
            return cells;
    return std::nullopt;
}

template <class Number>
std::optional<Number> NumberIn(const std::string& cell) {
    // The cell has to be a number from end to end: "12" gives 12, while "", " 12", "12a" and a
    // value too large for the type give none.
    Number number{};
    const char* const end = cell.data() + cell.size();
    const auto read = std::from_chars(cell.data(), end, number);
    return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

ExternalDataLoader::Timeline ReadTimeline(TextReader reader) {
    ExternalDataLoader::Timeline timeline;
    // Rows before the first mark are dropped. LoadWave then reads to the end of the text, so this
    // loop finds nothing more after it.
    while (const auto cells = NextRow(reader))
        if (cells->front() == waveMark)
            ExternalDataLoader::LoadWave(reader, timeline);
    return timeline;
}

ExternalDataLoader::Enemies ReadEnemies(TextReader reader) {
    ExternalDataLoader::Enemies enemies;
    while (const auto cells = NextRow(reader)) {
        const auto number = NumberIn<int32_t>(cells->front());
        // A heading or a short row is logged and left out, without stopping the rest. A number
        // that comes twice keeps the later footing, and a footing that is no number becomes 10.
        if (number && cells->size() > footingCell)
            enemies[*number].footing_point = NumberIn<float>((*cells)[footingCell]).value_or(usualFooting);
        else
            engine::LogWarning("the enemy table has a line that can't be read: " + cells->front());
    }
    return enemies;
}

void OpenTable(const std::string& inStore, const std::string& builtIn, std::function<void(TextReader)> done) {
    if (testNumber->empty())
        return done(ExternalDataLoader::GetTextReader(builtIn));
    // The reply comes after this call has returned, so the callback holds its own copies of the
    // path and of `done`.
    ExternalDataLoader::GetTextReaderFromServer(
        ExternalDataLoader::csvURL() + inStore, [builtIn, done](std::optional<TextReader> fetched) {
            done(fetched ? std::move(*fetched) : ExternalDataLoader::GetTextReader(builtIn));
        });
}

std::string FileOfReply(const std::string& path) {
    return "resources/" + path + ".json";
}

template <class Reply>
Reply ReadReply(const std::string& path) {
    return engine::FromJson<Reply>(engine::Content::Read(FileOfReply(path)));
}

}  // namespace

TextReader::TextReader(std::string whole) : text(std::move(whole)) {
    if (text.starts_with(byteOrderMark))
        at = byteOrderMark.size();
}

std::optional<std::string> TextReader::ReadLine() {
    if (at >= text.size())
        return std::nullopt;
    // Without a line end the search gives npos, which min turns into the text's length, so a last
    // line without one is still read.
    const size_t end = std::min(text.find_first_of("\r\n", at), text.size());
    std::string line = text.substr(at, end - at);
    // In "a\r\nb" the first line ends at 1 and the next starts at 3. After a last line without an
    // end this lands one past the length, which the check at the top accepts.
    at = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    return line;
}

std::string& ExternalDataLoader::ServerTestNumber() {
    return *testNumber;
}

std::string& ExternalDataLoader::csvURL() {
    // Filled at the first call; an address assigned through the returned reference stays. Paths
    // are appended as they are, so it has to bring its own closing slash.
    if (!*store)
        *store = Deployment::Current().testDataStore;
    return **store;
}

// --- Tables

void ExternalDataLoader::GetWaveTimeline(std::function<void(const Timeline&)> done) {
    OpenTable(Format("{0}/wave_timeline.csv", engine::EncodeUrl(*testNumber)), "ExternalData/wave_timeline",
              [done](TextReader table) { done(ReadTimeline(std::move(table))); });
}

void ExternalDataLoader::GetEnemyCharInfos(std::function<void(const Enemies&)> done) {
    OpenTable("enemy.csv", "ExternalData/enemy",
              [done](TextReader table) { done(ReadEnemies(std::move(table))); });
}

void ExternalDataLoader::LoadWave(TextReader& reader, Timeline& timeline) {
    // The caller has already taken the first mark, so its wave is opened here; otherwise back()
    // below would be called on an empty list.
    timeline.emplace_back();
    while (const auto cells = NextRow(reader))
        if (cells->front() == waveMark)
            timeline.emplace_back();
        else
            timeline.back().emplace_back();
}

TextReader ExternalDataLoader::GetTextReader(const std::string& path) {
    return TextReader(engine::Content::Read("resources/" + path + ".csv"));
}

void ExternalDataLoader::GetTextReaderFromServer(const std::string& url,
                                                 std::function<void(std::optional<TextReader>)> done) {
    // Shared because the reply and the timer both outlive this call. Whichever comes second has to
    // know of the first.
    const auto isAnswered = std::make_shared<bool>(false);
    auto call =
        engine::Http::Send({.url = url, .maxReply = largestTable}, [=](const engine::HttpReply& reply) {
            *isAnswered = true;
            // Whole division takes 200 to 299 as success; 404 gives 4, hence none.
            done(reply.status / 100 == 2 ? std::optional(TextReader(reply.body)) : std::nullopt);
        });
    engine::AfterReal(patience, nullptr, [=]() mutable {
        if (*isAnswered)
            return;
        call.Abort();
        done(std::nullopt);
    });
}

// --- Canned replies

QuestTransactionUpdateEntity ExternalDataLoader::GetDummyBattlePrepareEntity() {
    return ReadReply<QuestTransactionUpdateEntity>("ExternalData/quest");
}

QuestTransactionResultEntity ExternalDataLoader::GetDummyBattleResultEntity() {
    return ReadReply<QuestTransactionResultEntity>("ExternalData/quest_battle_result");
}

engine::Shared<N7::Data::ContinueData> ExternalDataLoader::GetDummyContinueEntity() {
    const std::string path = "ExternalData/quest_state";
    // Looked up first because reading a missing file throws, and here its absence is an ordinary
    // answer.
    if (!engine::Content::Find(FileOfReply(path)))
        return nullptr;
    return engine::MakeShared<N7::Data::ContinueData>(ReadReply<N7::Data::ContinueData>(path));
}

}  // namespace Battle::BattleMain
