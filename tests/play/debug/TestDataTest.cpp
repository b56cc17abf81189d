/*
 * Runs ExternalDataLoader against an HTTP server in the same process and checks how it reads the
 * tables of waves and enemies. A test gives the server a table under a path, asks the loader, and
 * steps the game's frames until the callback has come. The server answers on its own thread, so
 * the tables are guarded by a lock and the switch that silences it is atomic.
 */
#include <gmock/gmock.h>
#include <httplib.h>

#include <thread>

#include "battle/testdata/ExternalDataLoader.h"
#include "engine/base/Time.h"
#include "tests/play/Play.h"

using Battle::BattleMain::ExternalDataLoader;
using testing::ElementsAre;

namespace {

const std::vector<size_t> builtInWaves{3, 2};

// A store on this machine, with the tables that a test gives it.
class TestData : public testing::Test {
protected:
    TestData() {
        store.Get(".*", [this](const httplib::Request& request, httplib::Response& reply) {
            // Holds a request back for as long as the switch is set, which makes the store seem
            // dead without closing the connection.
            while (isSilent)
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
            const std::lock_guard guard(lock);
            const auto table = tables.find(request.target);
            if (table == tables.end())
                reply.status = 404;
            else
                reply.set_content(table->second, "text/csv");
        });
        store.set_keep_alive_max_count(1);  // or stopping it waits for the client
        // The system picks a free port, so the address can be told to the loader only after this.
        const int port = store.bind_to_any_port("127.0.0.1");
        serving = std::thread([this] { store.listen_after_bind(); });
        while (!store.is_running())
            std::this_thread::yield();
        ExternalDataLoader::csvURL() = "http://127.0.0.1:" + std::to_string(port) + "/quests/";
        ExternalDataLoader::ServerTestNumber() = "12";
    }
    ~TestData() override {
        // A handler may still be waiting on the switch; unless it is released, the join below
        // would never end.
        isSilent = false;
        store.stop();
        serving.join();
    }

    void Give(const std::string& path, const std::string& table) {
        const std::lock_guard guard(lock);
        tables[path] = table;
    }
    // The number of events in each.
    std::vector<size_t> Waves() {
        // Answers are counted because an empty timeline is an answer too. The callback writes to
        // members, not to locals, since it may come after this method has returned. It gives up
        // after 100 frames of 0.25, and then returns the sizes of the answer before.
        const int before = answers;
        ExternalDataLoader::GetWaveTimeline([this](const ExternalDataLoader::Timeline& timeline) {
            ++answers;
            sizes.clear();
            for (const auto& wave : timeline)
                sizes.push_back(wave.size());
        });
        for (int frame = 0; answers == before && frame < 100; ++frame)
            play.Frame(0.25);
        return sizes;
    }

    Play play;
    std::atomic<bool> isSilent = false;
    int answers = 0;

private:
    std::vector<size_t> sizes;
    std::mutex lock;
    std::map<std::string, std::string> tables;
    httplib::Server store;
    std::thread serving;
};

TEST_F(TestData, WavesBeginAtTheirMarks) {
    // Lines before the first mark belong to no wave, and blank lines and those with # are no
    // events. In the first table "1,2" and "3" make 2 and "4" makes 1. A mark must begin its line,
    // so the last table has no waves, but a mark with nothing after it still opens an empty one.
    const std::pair<std::string, std::vector<size_t>> cases[] = {
        {"StartWave\n1,2\n# note\n3\nStartWave,x\n4\n", {2, 1}},
        {"\xEF\xBB\xBFStartWave\r\n1\r,2\r\n\r\n3", {2}},
        {"1\nStartWave\nStartWave\n1\nStartWave", {0, 1, 0}},
        {"1\n StartWave\n", {}},
    };
    for (const auto& [table, waves] : cases) {
        Give("/quests/12/wave_timeline.csv", table);
        EXPECT_EQ(Waves(), waves) << table;
    }
    // Longer than the 6 seconds after which the loader stops waiting, so a second answer to one
    // request would raise the count above 4.
    play.Linger(7);
    EXPECT_EQ(answers, 4);
}

TEST_F(TestData, TheLastSoundLineOfAnEnemyCounts) {
    // With 31 commas after the id, the value stands in the 32nd cell.
    const std::string cells(31, ',');
    // Enemy 7 ends with 2.5, as the short row after it changes nothing. The rows "#8" and "seven"
    // give no enemy, and "heavy", which is no number, gives 10.
    Give("/quests/enemy.csv", "7" + cells + "1\n#8" + cells + "1\n9" + cells + "heavy\n7" + cells + "2.5\n" +
                                  "7,short\nseven" + cells + "3\n");
    std::optional<ExternalDataLoader::Enemies> enemies;
    ExternalDataLoader::GetEnemyCharInfos([&](const auto& read) { enemies = read; });
    play.Until([&] { return enemies.has_value(); });
    ASSERT_EQ(enemies->size(), 2u);
    EXPECT_EQ(enemies->at(7).footing_point, 2.5f);
    EXPECT_EQ(enemies->at(9).footing_point, 10);
}

TEST_F(TestData, ANumberCannotChangeTheAddress) {
    ExternalDataLoader::ServerTestNumber() = "a/b?c";
    // The server looks tables up by the target as it was sent, so this is found only if the slash
    // and the question mark arrive encoded.
    Give("/quests/a%2Fb%3Fc/wave_timeline.csv", "StartWave\n1");
    EXPECT_THAT(Waves(), ElementsAre(1));
}

TEST_F(TestData, TheBuiltInTableStandsInForAMissingOrLateOne) {
    EXPECT_EQ(Waves(), builtInWaves);

    Give("/quests/12/wave_timeline.csv", "StartWave\n1");
    isSilent = true;
    play.isPatient = false;
    const double begun = engine::Time::real;
    EXPECT_EQ(Waves(), builtInWaves);
    EXPECT_NEAR(engine::Time::real - begun, 6, 0.3);
    isSilent = false;
    play.isPatient = true;
    play.Linger(1);
    // One answer for the missing table and one for the late one; the reply released just now must
    // not add a third.
    EXPECT_EQ(answers, 2);
}

}  // namespace
