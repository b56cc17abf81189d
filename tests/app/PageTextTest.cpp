#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/text/PageText.h"

using Block = PageText::Block;
using Kind = PageText::Kind;

TEST(PageTexts, KeepTheWordsAndTheWebLinks) {
    const PageText page =
        PageText::Read(R"page(<!doctype html><html><head><title>お知らせ</title><style>p{}</style></head>
        <body><h1>灯りの <b>夕べ</b></h1>Words&nbsp;first
        <p>One &amp; two<br>three &lt;b&gt;<ul><li>お守り<li>旅めん</ul>
        <a href="more.html">つづき</a> <a href="javascript:run()">odd</a> <a href="verdane://gacha/3">灯くじ</a><script>no()</script></body>)page",
                       "https://example.org/news/index.html");
    EXPECT_EQ(page.title, "お知らせ");
    EXPECT_THAT(page.blocks,
                testing::ElementsAre(
                    Block{Kind::Heading, "灯りの 夕べ", ""}, Block{Kind::Paragraph, "Words\u00a0first", ""},
                    Block{Kind::Paragraph, "One & two\nthree <b>", ""}, Block{Kind::Item, "お守り", ""},
                    Block{Kind::Item, "旅めん", ""},
                    Block{Kind::Link, "つづき", "https://example.org/news/more.html"},
                    Block{Kind::Paragraph, "odd", ""}, Block{Kind::Link, "灯くじ", "verdane://gacha/3"}));
    EXPECT_THAT(PageText::Read(
                    "<p>まず<a href='/help'>ヘルプ</a>をご確認ください。<ul><li><a href='/a'>開門</a></ul>",
                    "https://example.org/")
                    .blocks,
                testing::ElementsAre(Block{Kind::Paragraph, "まずヘルプをご確認ください。", ""},
                                     Block{Kind::Link, "ヘルプ", "https://example.org/help"},
                                     Block{Kind::Link, "開門", "https://example.org/a"}));
    EXPECT_TRUE(PageText::Read("", "").blocks.empty());
    EXPECT_EQ(PageText::Read("only words", "").blocks.size(), 1u);
}
