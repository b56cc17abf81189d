/*
 * Checks how a web page is reduced to a title and a flat list of blocks that the game can show
 * itself. Each case reads HTML together with the page's own address, against which relative links
 * and pictures are resolved, and compares the blocks in their order.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/text/PageText.h"

using Block = PageText::Block;
using Kind = PageText::Kind;

TEST(PageTexts, KeepTheWordsAndTheWebLinks) {
    // The raw string needs its delimiter, because run()" in the text would end a plain one.
    const PageText page =
        PageText::Read(R"page(<!doctype html><html><head><title>お知らせ</title><style>p{}</style></head>
        <body><h1>灯りの <b>夕べ</b></h1>Words&nbsp;first
        <p>One &amp; two<br>three &lt;b&gt;<ul><li>お守り<li>旅めん</ul>
        <a href=" 夕 べ%202.html">つづき</a> <a href="javascript:run()">odd</a> <a href="verdane://gacha/3">灯くじ</a><script>no()</script></body>)page",
                       "https://example.org/news/index.html");
    EXPECT_EQ(page.title, "お知らせ");
    // Unclosed paragraphs and items end where the next begins, and scripts and styles vanish. The
    // link is trimmed, its inner space and its kanji are escaped, and the %20 already there is not
    // escaped again. A link of an unwelcome scheme leaves its words as a paragraph.
    EXPECT_THAT(page.blocks,
                testing::ElementsAre(
                    Block{Kind::Heading, "灯りの 夕べ", ""}, Block{Kind::Paragraph, "Words\u00a0first", ""},
                    Block{Kind::Paragraph, "One & two\nthree <b>", ""}, Block{Kind::Item, "お守り", ""},
                    Block{Kind::Item, "旅めん", ""},
                    Block{Kind::Link, "つづき", "https://example.org/news/%E5%A4%95%20%E3%81%B9%202.html"},
                    Block{Kind::Paragraph, "odd", ""}, Block{Kind::Link, "灯くじ", "verdane://gacha/3"}));
    // A link within a sentence leaves its words there and follows as a block of its own. An item
    // that is nothing but a link gives only the link.
    EXPECT_THAT(PageText::Read(
                    "<p>まず<a href='/help'>ヘルプ</a>をご確認ください。<ul><li><a href='/a'>開門</a></ul>",
                    "https://example.org/")
                    .blocks,
                testing::ElementsAre(Block{Kind::Paragraph, "まずヘルプをご確認ください。", ""},
                                     Block{Kind::Link, "ヘルプ", "https://example.org/help"},
                                     Block{Kind::Link, "開門", "https://example.org/a"}));
    // After the kind and the text come the link, the picture, the time and the smaller text. A
    // time within a heading or link gets its own field, but within a sentence it stays among the
    // words. A picture from a file is left out while its item remains.
    EXPECT_THAT(
        PageText::Read(
            "<img src='/sky.png' alt='空'><h1>開門<time>4月1日</time></h1>"
            "<a href='/fair'><img "
            "src='fair.png'><time>今月</time><b>夜市</b><small>お面を<br>さがそう</small></a>"
            "<ul><li><img src='/apple.png'>りんごあめ<li>風車<li><img src='file:///etc/passwd'>お面</ul>"
            "<p>三時は<time>3:00</time>です",
            "https://example.org/news/")
            .blocks,
        testing::ElementsAre(Block{Kind::Picture, "空", "", "https://example.org/sky.png"},
                             Block{Kind::Heading, "開門", "", "", "4月1日"},
                             Block{Kind::Link, "夜市", "https://example.org/fair",
                                   "https://example.org/news/fair.png", "今月", "お面を\nさがそう"},
                             Block{Kind::Item, "りんごあめ", "", "https://example.org/apple.png"},
                             Block{Kind::Item, "風車"}, Block{Kind::Item, "お面"},
                             Block{Kind::Paragraph, "三時は3:00です"}));
    EXPECT_TRUE(PageText::Read("", "").blocks.empty());
    EXPECT_EQ(PageText::Read("only words", "").blocks.size(), 1u);
}
