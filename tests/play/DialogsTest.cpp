/*
 * Plays dialogs in the debug scene as a user would, by tapping nodes and reading what they show.
 * One test goes through an example that asks for text, the other opens a dialog with two web
 * pages, served by a small HTTP server on a thread of its own.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

#include "app/WebPanel.h"
#include "engine/Text.h"
#include "engine/World.h"
#include "tests/play/Play.h"
#include "ui/DoubleTabDialog.h"
#include "ui/ModalCreatorTemplatesName.h"
#include "ui/ModalObject.h"

// The examples show how dialogs are made: they must work.
TEST(Dialogs, AskAgainUntilSomethingIsTyped) {
    Play play;
    play.Open("Debug/Dialogs");
    play.Tap("/Canvas/Examples/OpenModalCustom2");
    play.Wait(0.5);
    // Nothing has been typed yet, so ok leads to the second dialog, and its ok leads back to the
    // first instead of finishing.
    play.Tap("/Dialogs/Shade/FlexibleCreatorModal/Buttons/ok");
    play.Wait(0.5);
    play.Tap("/Dialogs/Shade/AutoTextModal/Buttons/ok");
    play.Wait(1);
    play.Tap("/Dialogs/Shade/FlexibleCreatorModal/input");
    play.Type("みちしるべ");
    // Back must end the typing only. If it closed the dialog, the next tap would find no button.
    play.Back();
    play.Tap("/Dialogs/Shade/FlexibleCreatorModal/Buttons/ok");
    play.Wait(0.5);
    play.Expect("/Dialogs/Shade/AutoTextModal/label", "入れたテキスト:\nみちしるべ");
}

TEST(Dialogs, ShowAWebPageOnEachTab) {
    httplib::Server server;
    // Keeps an idle connection from holding up the end of the test for long when the server stops.
    server.set_keep_alive_timeout(1);
    server.Get("/(news|faults)", [](const httplib::Request& request, httplib::Response& reply) {
        const bool isNews = request.path == "/news";
        reply.set_content(
            isNews ? "<title>花祭り</title><h2>花祭りの夜</h2><p>しるべの樹の下に集まりましょう。<p>"
                     "五色の道をたどれば帰ってこられます。<a href='verdane://gacha/3'>灯くじへ</a>"
                   : "<title>不具合</title><p>いまのところ、ありません。",
            "text/html; charset=utf-8");
    });
    // The port is bound before the thread starts. That makes its number known here, and a page
    // requested early waits instead of being refused.
    const std::string site = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
    std::thread listening([&] { server.listen_after_bind(); });

    Play play;
    play.Open("Debug/Dialogs");
    ModalObject::CreateModal(ModalCreatorTemplatesName::DoubleTabDialog)
        ->OnInit([&](ModalComponents& parts, const auto&, const auto&) {
            parts["base"]->FetchComponent<N7::UI::DoubleTabDialog>()->SetUpWebview(
                "最新情報", "不具合情報", site + "/news", site + "/faults", {}, {1580, 600});
        })
        ->ShowPopup();
    play.Wait(0.1);
    const std::string dialog = "/Dialogs/Shade/DoubleTabDialog";
    // One panel serves both tabs, so this reference stays good while its title changes with the
    // page.
    const WebPanel& page = *engine::FindNode(dialog)->GetInChildren<WebPanel>();
    EXPECT_EQ(page.node->Size(), engine::Vec2(1580, 600));
    // Pages load in the background, so the test waits for the title instead of a fixed time.
    play.Until([&] { return page.title->text == "花祭り"; });
    play.Tap(dialog + "/Tabs/right");
    play.Until([&] { return page.title->text == "不具合"; });
    play.Tap(dialog + "/Tabs/left");
    play.Until([&] { return page.title->text == "花祭り"; });
    // Has to come before join: the thread returns from listening only once the server is stopped.
    server.stop();
    listening.join();
}
