/*
 * Opens two of the example dialogs and uses them as a player would: a prompt that returns when it
 * is confirmed empty, and a tabbed dialog that shows a web page.
 */
#include <gtest/gtest.h>

#include "app/device/WebPanel.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"
#include "play/Sight.h"
#include "tests/play/Play.h"

// The examples show how dialogs are made: they must work.
TEST(Dialogs, AskAgainUntilSomethingIsTyped) {
    Play play;
    play.Open("Debug/Dialogs");
    play.Tap("Examples/OpenModalCustom2");
    // Nothing is typed yet, so this ok brings up AutoTextModal, whose own ok leads back to the
    // prompt.
    play.Run("tap FlexibleCreatorModal/Buttons/ok");
    play.Run("tap AutoTextModal/Buttons/ok");
    play.Run("tap FlexibleCreatorModal/input");
    play.Type("みちしるべ");
    play.Back();
    play.Tap("FlexibleCreatorModal/Buttons/ok");
    play.See("入れたテキスト");
    play.Expect("AutoTextModal/label", "入れたテキスト:\nみちしるべ");
}

TEST(Dialogs, ShowAWebPageOnEachTab) {
    Play play;
    play.Open("Debug/Dialogs");
    play.Tap("Sheet/Grid/DoubleTabDialog");
    play.UntilCalm();
    const std::string dialog = "Shade/DoubleTabDialog";
    const WebPanel& page = *play::FindAny(dialog)->GetInChildren<WebPanel>();
    const engine::Vec2 middle = engine::LocalToScreen(*page.node, page.node->LocalRect().Center());
    // Measured as a distance, because the conversion to screen units may leave a rounding error.
    EXPECT_LT((middle - engine::Vec2(800, 540)).Length(), 0.01f);
    EXPECT_EQ(page.node->Size(), engine::Vec2(1580, 600));
    const auto shown = [&] {
        std::string words;
        for (const auto* label : page.content->GetAllInChildren<engine::Text>())
            words += label->text;
        return words;
    };
    play.Until([&] { return !shown().empty(); });
    const std::string news = shown();
    play.Tap(dialog + "/Tabs/right");
    // The text can be empty while the other page loads, so differing from the first page is not
    // enough.
    play.Until([&] { return !shown().empty() && shown() != news; });
    play.Wait(0.5);  // tabs rest after each change
    play.Tap(dialog + "/Tabs/left");
    play.Until([&] { return shown() == news; });
}
