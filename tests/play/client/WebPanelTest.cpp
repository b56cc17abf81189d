/*
 * Shows web pages in panels, dialogs and menu pages, and checks what becomes of their text,
 * pictures and links. Two tests start a small HTTP server of their own on a separate thread, which
 * must be stopped and joined before the test ends. Pages load while frames run, so the tests wait
 * for the content to appear before they read it. Links are pressed as buttons, and what they ask
 * of the device is read from the platform's record.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

#include "app/device/Platform.h"
#include "app/device/WebPanel.h"
#include "data/api/Title.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "flow/title/TitleDialogs.h"
#include "play/Sight.h"
#include "screens/WebPage.h"
#include "tests/play/Home.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/WebViewDialogs.h"

TEST(WebPanels, ShowWhatAPageSays) {
    httplib::Server server;
    // Stopping waits for open connections, and the shorter timeout keeps an idle one from holding
    // it up.
    server.set_keep_alive_timeout(1);
    server.Get("/news", [](const httplib::Request&, httplib::Response& reply) {
        reply.set_content(
            "<title>お知らせ</title><h2>灯りの夕べ</h2><p>しるべの樹の下に集まりましょう。</"
            "p><ul><li>旅めんの屋台<li>お守りの市</ul>"
            "<p>"
            "雨の日は、寮の食堂で行います。道守のみなさんは、ランタンを持ってきてください。迷った人は、五色の"
            "道をたどれば帰ってこられます。</p>"
            "<a href='/more'>くわしく見る</a>",
            "text/html; charset=utf-8");
    });
    // Bound before the thread starts, so the port is known here and early requests find an open
    // socket.
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread listening([&] { server.listen_after_bind(); });

    Play play;
    play.Open("Debug/Controls");
    WebPanel& panel = WebPanel::CreateBelow(*engine::FindNode("/Canvas"));
    panel.SetInsets(240, 20, 240, 20);
    panel.Load("http://127.0.0.1:" + std::to_string(port) + "/news", false);
    play.Until([&] { return !panel.content->Children().empty(); });
    EXPECT_EQ(panel.content->Children().front()->GetInChildren<engine::Text>()->text, "お知らせ");
    // The title, the heading, two paragraphs, two list items and the link make 7 pieces.
    EXPECT_EQ(panel.content->Children().size(), 7u);
    // The insets leave 1600 - 20 - 20 = 1560 in width and 1080 - 240 - 240 = 600 in height.
    EXPECT_EQ(panel.node->Size(), engine::Vec2(1560, 600));

    panel.SetShow(false);
    panel.Load("http://127.0.0.1:" + std::to_string(port) + "/news", false);
    play.Until([&] { return panel.content->Children().size() == 7; });  // also while nobody sees it
    panel.SetShow(true);

    // The server has no such page and answers 404, which must also clear the pieces of the page
    // before.
    panel.Load("http://127.0.0.1:" + std::to_string(port) + "/nothing", false);
    play.Until([&] { return panel.failed->IsActive(); });
    EXPECT_TRUE(panel.content->Children().empty());
    // The thread sits in the listening call until the server stops, so joining first would never
    // return.
    server.stop();
    listening.join();
}

// On the tab of the news an article has a headline of its own; the list of them has that of the board.
TEST(WebDialogs, ShowTheHeadlineAndThePicturesOfAnArticleBehindABanner) {
    SettledPlay play;
    play.OpenHome();
    TitleDialogs::OpenInformationAt(N7::Entities::ArticleEntity::GetURL("topics") + "/noodles");
    play.See("旅めん屋台、はじめました");
    // Counts the pictures that already have their sprite; these arrive after the text, hence the
    // wait for 4.
    const auto pictures = [] {
        return std::ranges::count_if(
            play::FindVisible("DoubleTabDialog")->GetAllInChildren<WebPiece>(),
            [](const WebPiece* piece) { return piece->picture && piece->picture->sprite; });
    };
    play.Until([&] { return pictures() == 4; });
    play.Press("最新情報");
    play.See("開催中のイベント");
    // Pieces without words pass, as pictures have none.
    for (const WebPiece* piece : play::FindVisible("DoubleTabDialog")->GetAllInChildren<WebPiece>())
        EXPECT_TRUE(!piece->words || piece->words->text != "お知らせ") << "the board says so";
}

TEST(WebDialogs, FollowLinksHearMessagesAndCloseWithTheirPage) {
    httplib::Server server;
    server.set_keep_alive_timeout(1);
    server.Get("/list", [](const httplib::Request&, httplib::Response& reply) {
        reply.set_content("<a href='article'>read</a>", "text/html");
    });
    server.Get("/article", [](const httplib::Request&, httplib::Response& reply) {
        // One link for each case: another site, an address packed into a page command, the same
        // command without an address, an unknown command, and the closing one. The order matters,
        // as the links are pressed by index below.
        reply.set_content(
            "<a href='https://example.org/other'>other site</a>"
            "<a href='page://open?x=1&amp;url=https%3A%2F%2Fexample.org%2F%3Fa%3D1%26b%3D2'>open</a>"
            "<a href='page://open'>no address</a><a href='page://print?url=https://example.org'>unknown</a>"
            "<a href='page://close'>close</a>",
            "text/html");
    });
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread listening([&] { server.listen_after_bind(); });

    Play play;
    play.Open("Debug/Controls");
    // Empties itself when the dialog is destroyed, which is how the end of this test notices the
    // closing.
    engine::Ref<GenericWebViewDialog> shown;
    Dialog<GenericWebViewDialog>(
        "Layouts/Prefabs/Modal/GenericWebViewDialog", [&](GenericWebViewDialog& own) {
            own.SetUpWebview("http://127.0.0.1:" + std::to_string(port) + "/list", {}, {1580, 600});
            shown = &own;
        });
    // Asked anew each time, because the buttons are replaced when the page changes. Before the
    // dialog has opened the list is empty, so waiting on it is possible from the start.
    const auto links = [&] {
        const auto* panel = shown ? shown->node->GetInChildren<WebPanel>() : nullptr;
        return panel ? panel->content->GetAllInChildren<engine::Button>() : std::vector<engine::Button*>();
    };
    play.Until([&] { return links().size() == 1; });
    play.Run("wait 1");
    links().at(0)->Press();
    play.Until([&] { return links().size() == 5; });
    // The record may hold earlier entries; those from here on belong to the links.
    const size_t before = Platform::Current().Record().size();
    // Stops before the fifth link, which would close the dialog.
    for (size_t i = 0; i < 4; ++i)
        links().at(i)->Press();
    const auto& done = Platform::Current().Record();
    // Four presses leave two entries, as the link without an address and the unknown command do
    // nothing. In the second address &amp; has separated the parameters and %3F, %3D and %26 have
    // become ?, = and &.
    EXPECT_EQ(
        std::vector<std::string>(done.begin() + before, done.end()),
        (std::vector<std::string>{"open https://example.org/other", "open https://example.org/?a=1&b=2"}));
    engine::World::Current().Pause(true);
    // The links go at once with the pause, without a frame in between, and return in the same way.
    EXPECT_TRUE(links().empty());
    engine::World::Current().Pause(false);
    EXPECT_EQ(links().size(), 5u) << "the page is there again";
    // Pressed on a newly fetched button, since those from before the pause are gone.
    links().at(4)->Press();
    play.Until([&] { return !shown; });
    server.stop();
    listening.join();
}

TEST(WebPages, ShowTheirAddressWhileTheyAreOpen) {
    Play play;
    play.Open("Debug/Controls");
    // Url points to a local file, so no server is needed and loading has to be refused. TitleText
    // is a key that the page turns into the words checked below.
    const auto layout = engine::Layout::ReadTemplate(R"(<template><node name="Terms" size="1600 1080">
        <WebPage Url="file:///etc/passwd" TitleText="Menu_Support_TermOfUse" closeBtn="Close" titleText="Title"/>
        <node name="Title" size="400 60"><Text/></node>
        <node name="Close" at="0 -400" size="200 92"><Image/><Button/></node></node></template>)",
                                                     "test");
    WebPage& page = *engine::Instantiate(*layout, engine::FindNode("/Canvas")).Get<WebPage>();
    page.node->name = "Terms";
    page.OnAppearWindow({});
    EXPECT_EQ(page.titleText->text, "利用規約");
    // The reference turns empty with the panel's end, so it can be tested after the page has
    // closed.
    const engine::Ref<WebPanel> panel = page.node->GetInChildren<WebPanel>();
    EXPECT_TRUE(panel->failed->IsActive()) << "only web pages are read";
    play.Tap("Terms/Close");
    EXPECT_FALSE(panel);
    // Appearing again has to build a new panel, as the first one went with the closing.
    page.OnAppearWindow({});
    const engine::Ref<WebPanel> second = page.node->GetInChildren<WebPanel>();
    // Calls what a closing link would call, without loading a page that has one.
    second->onCloseRequest();
    EXPECT_FALSE(second) << "a link of the page closes it too";
}
