#include <gmock/gmock.h>

#include "app/device/Platform.h"
#include "assets/DownloadAgent.h"
#include "engine/base/Log.h"
#include "network/APIClient.h"
#include "tests/Unplugged.h"
#include "tests/data/GameServer.h"

using engine::Http;
using pemmit::Network::DownloadAgent;
using pemmit::Network::DownloadQueue;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

struct Agent : Online {
    Agent() {
        agent->SetCompleteCallback(
            [this] { ends.push_back("complete after " + std::to_string(files.size())); });
    }
    ~Agent() { engine::SetLogSink({}); }

    int Add(const std::string& name, GameServer::Reply reply, int64_t filesize = 0) {
        reply.type = "application/octet-stream";
        server.On("GET /" + name, {reply});
        return agent->AddQueue({server.Url("/" + name), name, filesize}, keep);
    }
    void AddSome(int count) {
        for (int i = 0; i < count; ++i)
            EXPECT_EQ(Add(std::to_string(i), {.body = "file " + std::to_string(i)}), i + 1);
    }
    void Start() { agent->StartDownload(disconnect, progress); }
    void UntilTheEnd(double frame = 0.02) {
        Until([&] { return !ends.empty(); }, frame);
    }

    engine::Ref<DownloadAgent> agent = &engine::CreateNode("Downloads").Add<DownloadAgent>();
    std::map<std::string, std::string> files;
    std::vector<std::string> ends;
    std::set<std::string> heardOf;
    int mostAtOnce = 0;

    const DownloadAgent::QueueDonloadEnd keep = [this](const DownloadQueue& queue,
                                                       const std::string& filename) {
        EXPECT_EQ(queue.downloadComplete, queue.rowData.has_value());
        files[filename] += queue.rowData.value_or("(no data)");
    };
    const DownloadAgent::Done disconnect = [this] { ends.push_back("disconnected"); };
    const pemmit::Network::DownloadProgress progress = [this](const std::string& name, float) {
        heardOf.insert(name);
        mostAtOnce = std::max(mostAtOnce, Http::InFlight());
    };
};

}  // namespace

TEST_F(Agent, FetchesFourAtATimeAndThenGoes) {
    EXPECT_EQ(agent->AddQueue({"", "nowhere"}, keep), DownloadAgent::QUEUE_URL_INVALID);
    AddSome(6);
    Start();
    EXPECT_EQ(Http::InFlight(), 4);
    Add("in/a/folder", {.body = "late"});
    UntilTheEnd();
    EXPECT_THAT(ends, ElementsAre("complete after 7"));
    EXPECT_EQ(mostAtOnce, 4);
    EXPECT_EQ(files["5"], "file 5");
    EXPECT_EQ(files["folder"], "late");
    EXPECT_TRUE(heardOf.contains("in/a/folder"));
    ASSERT_TRUE(agent);
    EXPECT_FALSE(agent->IsRunning());
    world.Frame(0.02);
    EXPECT_FALSE(agent);
}

TEST_F(Agent, CanFetchOneAtATime) {
    AddSome(3);
    agent->Start(agent->DownloadLoop(disconnect, progress));
    UntilTheEnd();
    EXPECT_THAT(ends, ElementsAre("complete after 3"));
    EXPECT_EQ(mostAtOnce, 1);
}

TEST_F(Agent, RefusesASecondStart) {
    AddSome(6);
    Start();
    std::string logged;
    engine::SetLogSink([&](engine::LogLevel, std::string_view text) { logged += text; });
    Start();
    engine::SetLogSink({});
    EXPECT_THAT(logged, testing::HasSubstr("already run"));
    EXPECT_EQ(Http::InFlight(), 4);
    Until([&] { return !agent; });
    EXPECT_THAT(ends, ElementsAre("complete after 6"));
}

TEST_F(Agent, AFileThatFailsEndsWithoutDataAndTheOthersGoOn) {
    agent->AddQueue({"http://127.0.0.1:1/refused", "refused"}, keep);
    Add("missing", {.status = 404, .body = "<html>"});
    Add("long", {.body = "12345"}, 4);
    Add("void", {.body = ""});
    Add("good", {.body = "12345"}, 5);
    Start();
    UntilTheEnd();
    EXPECT_THAT(ends, ElementsAre("complete after 5"));
    EXPECT_THAT(files,
                ElementsAre(Pair("good", "12345"), Pair("long", "(no data)"), Pair("missing", "(no data)"),
                            Pair("refused", "(no data)"), Pair("void", "")));
}

TEST_F(Agent, GoingOfflineDropsTheRestAndLeavesItReadyForMore) {
    for (const char* name : {"a", "b", "c", "d", "waiting"})
        Add(name, {.silent = true});
    Start();
    world.Frame(0.02);
    {
        const Unplugged device;
        for (int frame = 0; frame < 5; ++frame)
            world.Frame(0.02);
    }
    EXPECT_THAT(ends, ElementsAre("disconnected"));
    EXPECT_THAT(files, IsEmpty());
    EXPECT_FALSE(heardOf.contains("waiting"));
    EXPECT_EQ(Http::InFlight(), 0);
    ASSERT_TRUE(agent);

    ends.clear();
    AddSome(1);
    Start();
    UntilTheEnd();
    EXPECT_THAT(ends, ElementsAre("complete after 1"));
}

TEST_F(Agent, ASilentServerCountsAsALostConnection) {
    Add("good", {.body = "words"});
    Add("silent", {.silent = true});
    Start();
    Until([&] { return !files.empty(); });
    UntilTheEnd(1);
    EXPECT_THAT(ends, ElementsAre("disconnected"));
    EXPECT_THAT(files, ElementsAre(Pair("good", "words")));
}

TEST_F(Agent, ASlowReplyOfUnknownLengthIsNoSilence) {
    std::atomic<bool> isEnough = false;
    httplib::Server slow;
    slow.set_keep_alive_timeout(1);
    slow.Get("/slow", [&](const httplib::Request&, httplib::Response& reply) {
        reply.set_chunked_content_provider("application/octet-stream", [&](size_t, httplib::DataSink& sink) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (!isEnough)
                return sink.write("x", 1);
            sink.done();
            return true;
        });
    });
    const int port = slow.bind_to_any_port("127.0.0.1");
    std::thread listening([&] { slow.listen_after_bind(); });
    agent->AddQueue({"http://127.0.0.1:" + std::to_string(port) + "/slow", "slow"}, keep);
    Start();
    for (int second = 0; second < 60; ++second) {
        Http::WaitForTraffic(500);
        world.Frame(1);
    }
    isEnough = true;
    UntilTheEnd();
    EXPECT_THAT(ends, ElementsAre("complete after 1"));
    EXPECT_THAT(files["slow"], testing::StartsWith("xx"));
    slow.stop();
    listening.join();
}

TEST_F(Agent, DestroyedItTakesItsRequestsAlong) {
    AddSome(6);
    Start();
    engine::Destroy(agent);
    EXPECT_EQ(Http::InFlight(), 0);
    world.Frame(0.02);
    EXPECT_THAT(ends, IsEmpty());
    EXPECT_THAT(files, IsEmpty());
}

TEST(Reachability, WithoutANetworkOnlyTheDeviceItselfIsReached) {
    struct Remote : Platform {
        bool HasNetwork() const override { return hasNetwork; }
        bool hasNetwork = false;
    } device;
    for (const char* own : {"http://127.0.0.1:8080/a", "http://127.8.0.1", "https://localhost/a@b",
                            "http://[::1]:80/", "http://me:word@localhost:1"})
        EXPECT_TRUE(device.CanReach(own)) << own;
    for (const char* other : {"http://example.org/127.0.0.1", "http://127.0.0.1.example.org/",
                              "http://[::2]/", "http://localhost@example.org/", "http://10.0.0.127/", ""})
        EXPECT_FALSE(device.CanReach(other)) << other;
    device.hasNetwork = true;
    EXPECT_TRUE(device.CanReach("https://example.org/"));
}
