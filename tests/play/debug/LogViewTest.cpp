/*
 * Checks the way of a log line from the engine's log calls through ConsoleManager's stream to the
 * text of the debug view, and the small report of frame rate and memory. The fixture puts a
 * DebugLogView on an ordinary scene and reads its text directly. Log calls reach the view at once,
 * so the text is compared without waiting for a frame.
 */
#include <gtest/gtest.h>

#include <thread>

#include "debug/log/ApplicationStats.h"
#include "debug/log/ConsoleManager.h"
#include "debug/log/DebugLogView.h"
#include "engine/scene/Layout.h"
#include "tests/play/Play.h"

namespace {

class LogView : public testing::Test {
protected:
    LogView() {
        play.Open("Debug/Controls");
        view = engine::Instantiate(engine::LoadTemplate("Debug/LogView"), engine::FindNode("/Canvas"))
                   .Get<DebugLogView>();
    }
    const std::string& Lines() const { return view->logTextView->text; }

    Play play;
    engine::Ref<DebugLogView> view;
};

TEST_F(LogView, ShowsWarningsAndErrorsOnceALineEach) {
    ExpectErrors("one");
    view->RemoveLogReceiver();
    engine::LogWarning("too early");
    view->AddLogReceiver();
    // The second add must not subscribe again, or each line below would appear twice.
    view->AddLogReceiver();
    // Breaks inside a message are shown as a written \n, so that one message stays one line of the
    // view.
    engine::LogError("one\ntwo\nthree");
    engine::LogInfo("ordinary");
    engine::LogWarning("careful");
    EXPECT_EQ(Lines(), "<color=red>one\\ntwo\\nthree</color>\n<color=yellow>careful</color>");

    view->ClearText();
    view->RemoveLogReceiver();
    // A receiver removed after it has been added stays deaf: adding it again does not bring the
    // lines back.
    view->AddLogReceiver();
    engine::LogWarning("too late");
    EXPECT_EQ(Lines(), "");
}

TEST_F(LogView, FollowsTheNewestLineOnlyWhileAskedTo) {
    const auto write = [&] {
        view->AddLineText(std::string(3000, 'x'), "white");  // it takes many rows
        play.UntilCalm();
    };
    write();
    EXPECT_NEAR(view->scrollRect->Position().y, 0, 0.001);
    const float scrolled = view->scrollRect->Scrolled().y;
    EXPECT_GT(scrolled, 0);
    view->autoScroll->SetOn(false);
    // With autoScroll off, a second line of the same length may move the offset by no more than 1.
    write();
    EXPECT_NEAR(view->scrollRect->Scrolled().y, scrolled, 1);
}

TEST(LogStream, HearsNeitherItsReceiversNorOtherThreads) {
    ExpectErrors("heard");
    Play play;
    std::vector<ConsoleManager::LogCallback> heard;
    auto listening = ConsoleManager::LogCallbackAsObservable().Subscribe(nullptr, [&](const auto& line) {
        heard.push_back(line);
        // Logged from inside the receiver: if this came back to it, it would call itself without
        // end.
        engine::LogInfo("an echo");
    });
    std::thread([] { engine::LogInfo("a worker's"); }).join();
    engine::LogError("heard");
    listening.End();
    engine::LogInfo("afterwards");
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_EQ(heard[0].Condition, "heard");
    EXPECT_NE(heard[0].StackTrace, "");
}

TEST(ApplicationStats, TellsTheLastFrameAndMemoryBeyondFourGigabytes) {
    pemmit::App::ApplicationStats stats;
    // 5,000,600,000 bytes are 5000.6 million, rounded to 5001; the count itself would not fit in
    // 32 bits.
    EXPECT_EQ(stats.Report(1.0f / 60, 5'000'600'000), "fps:60.0\nused memory:5001Mb\n");
    stats.showFPS = stats.showAllocatedMemory = false;
    EXPECT_EQ(stats.Report(1.0f / 60, 1), "");
}

}  // namespace
