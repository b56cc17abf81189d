/*
 * Opens the sample scenes and checks that each does what it is there to show: a list that reuses
 * its cells, calls and their errors, pages, sounds and pictures from bundles. Most tests tap
 * through the scene as a player would and read the answer from the log or the screen; two also
 * call the sample's controller directly. The log is taken over only after the scene is open, so
 * what it writes while loading doesn't count. The last test uses no sample: it builds its nodes
 * from a template in the code.
 */
#include <gmock/gmock.h>

#include "app/text/StringUtil.h"
#include "assets/Conductor.h"
#include "data/master/MasterDataStore.h"
#include "data/player/AccessoryData.h"
#include "data/player/DataStore.h"
#include "debug/samples/NetSamples.h"
#include "debug/samples/PageSamples.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/RawImage.h"
#include "engine/scene/Layout.h"
#include "play/Sight.h"
#include "tests/play/Play.h"
#include "tests/play/samples/Logged.h"
#include "ui/figures/MaterialDrivers.h"
#include "ui/lists/RecycleScrollView.h"

using N7::Data::AccessoryData;
using N7::Data::DataStore;
using N7::Sound::Conductor;
using testing::Contains;

TEST(Samples, ARecycledCellTellsTheCharmThatItShowsNow) {
    Play play;
    N7::Data::MasterDataStore::Init(false);
    const auto charms = engine::MakeShared<DataStore::Records<AccessoryData>>();
    // A hundred charms with the ids 1000 to 1099, spread over the kinds 1 to 20: charm 1050 is of
    // kind 11. They have to be in the store before the dialog fills its list.
    for (int64_t id = 1000; id < 1100; ++id)
        (*charms)[id] = engine::MakeShared<AccessoryData>(id, id % 20 + 1);
    DataStore::SetAccessoryData(charms);
    play.Open("Debug/Dialogs");
    play.Tap("Examples/OpenScrollViewDialog");
    play.Until("Shade/ScrollViewDialog");
    play.UntilCalm();
    auto& list = *engine::Find<N7::UI::RecycleScrollView>();
    const auto cells = list.node->GetAllInChildren<N7::UI::RecycleScrollView::IBaseItem>();
    // 30 cells serve 100 charms, so a cell has to be used again once the list is scrolled far
    // enough.
    ASSERT_EQ(cells.size(), 30);
    list.JumpToY(210 * 10, false);
    play.UntilCalm();

    Logged log;
    // 1050 is the 51st charm, beyond what 30 cells can hold at first. A cell that still told the
    // charm it was made with would log a lower id.
    play.Tap(330, 380);
    EXPECT_THAT(log.Take(), Contains("1050"));

    play.Tap("Shade/ScrollViewDialog/cancel");
    play.Press("oooo");
    play.Tap("Shade/GenericMsgBoxOk/ok");
    play.Press("選択２");
    play.UntilCalm();
    // The second choice logs Result1, since the choices are counted from 0. Other lines and
    // another order are allowed.
    EXPECT_THAT(log.Take(), testing::IsSupersetOf({"Cancel", "Result1"}));
}

TEST(Samples, PlainCallsLogTheirAnswers) {
    Play play;
    play.Open("NetSample");
    Logged log;
    play.Tap("Calls/Test");
    // The request has to reach the server before its body can be looked at.
    play.Server("POST /test");
    for (const char* field : {"text1", "text2"})
        EXPECT_EQ(N7::Utils::StringUtil::Length(play.server.Body("POST /test")[field].Text()), 256);
    play.Tap("Calls/Login");
    play.UntilCalm();
    EXPECT_THAT(log.Take(), Contains("response / hello 1"));
}

TEST(Samples, AFailedCallIsPutIntoWords) {
    using ErrorInfo = ResponseErrorExampleController::ErrorInfo;
    Play play;
    play.Open("ResponseErrorExample");
    const std::string label = "Shade/GenericMsgBoxOkCancel/label";
    // The scene puts up its first error by itself. The dialog isn't closed between the cases
    // below, so its label must take the new words each time.
    play.Until(label);
    play.Expect(label, "エラーが発生しました。");

    // A code with a message gives both, on two lines. A message of mere spaces counts as none, and
    // then the plain body is shown and not even the code. With no body either, the general words
    // about the connection are left.
    ErrorInfo coded(400, "{}", false), blank(400, "plain", false);
    coded.errorCode = blank.errorCode = "A1";
    coded.errorMessage = "だめ";
    blank.errorMessage = "  ";
    for (const auto& [error, words] :
         {std::pair{coded, "エラーコード:A1\nだめ"},
          {blank, "plain"},
          {{500, "", false}, "通信エラーが発生しました。\n電波状況の良好な場所でお試しください。"}}) {
        engine::Find<ResponseErrorExampleController>()->ConfirmRetryNetwork(error);
        play.UntilCalm();
        play.Expect(label, words);
    }
}

TEST(Samples, PagesOpenWithAWayBehindThemAndTakeOneSwitchAtATime) {
    Play play;
    play.Open("PageViewExample");
    play.UntilCalm();
    auto& pages = *engine::Find<PageViewExampleController>();
    const auto shown = [&] { return pages.GetCurrentActiveWindow()->pageId; };
    std::string way = shown();
    // Two switches in one go: the first leads to page 5, and the second is dropped because the
    // first is still under way.
    pages.ChangeScreen5();
    pages.ChangeScreen4();
    play.UntilCalm();
    EXPECT_EQ(pages.GetCurrentActiveWindow()->node->Scale().x, 1);
    // The way begins with 3, the page at the start. Six times the current page is noted and then
    // left: 5, 3, 2, 1, 3, 2, and the page at the end is 1. Leaving page 1, the last one, leads to
    // 3 again with the same way behind it.
    for (int i = 0; i < 6; ++i) {
        way += shown();
        pages.PopWindow();
        play.UntilCalm();
    }
    EXPECT_EQ(way + shown(), "35321321");
}

TEST(Samples, TheSoundSampleHasItsBanksOnlyWhereItComesFirst) {
    for (const bool isFirst : {true, false}) {
        Play play;
        // If the sound is already set up, the sample doesn't bring its own banks, and its tune
        // can't play. The play is made anew in each pass, so the first pass doesn't set up the
        // sound for the second.
        if (!isFirst)
            Conductor::Initialize();
        play.Open("SoundExample");
        play.Tap("Buttons/StartBGM4");
        play.UntilCalm();
        EXPECT_EQ(Conductor::IsPlayingBGM(), isFirst);
        if (!isFirst)
            continue;
        // Taken right after the start and again 5 seconds later: a fade would have changed it by
        // then.
        const float loudness = Conductor::BgmLoudness();
        play.Linger(5);
        EXPECT_EQ(Conductor::BgmLoudness(), loudness) << "from silence nothing fades in";
        Logged log;
        play.Tap("Buttons/PlayVoice1");
        // Each look empties the log, but every line is still seen once. Value only answers true or
        // false, so a look that comes too early doesn't fail the test.
        play.Until([&] { return testing::Value(log.Take(), Contains("voice_01 playend.")); }, 5);
    }
}

TEST(Samples, PicturesComeFromTheirBundlesInTurn) {
    Play play;
    play.Open("AssetSample");
    // The same Image is watched through all three taps. The second A shows that a bundle can be
    // used again after another has taken its place.
    const auto& image = *play::FindAny("Frame/Picture")->Get<engine::Image>();
    for (const std::string letter : {"A", "B", "A"}) {
        play.Tap("Body/" + letter);
        EXPECT_EQ(image.sprite->name, "Package" + letter + "-PIC");
    }
}

TEST(MaterialDrivers, CopyTheirValuesOntoTheGraphic) {
    Play play;
    play.Open("LoadingScene");
    // Names and values are paired by their place in the lists. For Many, fill gets 0.5, sprite and
    // nothing get 1 without effect on what is checked, and fillStart has no value left, so it
    // stays 0.
    const engine::Node& all = engine::Instantiate(*engine::Layout::ReadTemplate(R"(<template><node name="All">
        <node name="Raw"><RawImage/><CustomShaderPropertyController materialColor="red" UVTilling_x="0.5" Offset="0.25 0"/></node>
        <node name="Many"><Image/><CustomShaderPropertyController propertyName="fill sprite nothing fillStart" values="0.5 1 1"/></node>
        <node name="One"><Image/><SimpleCustomShaderPropertyController propertyName="fill" values="0.25"/></node>
        <node name="Two"><Image/><CustomMaterialAnimationController floatproperty1name="fillStart" floatProperty1="90"
                                                                    floatproperty2name="fillSweep" floatProperty2="45"/></node>
        </node></template>)",
                                                                                "test"));
    const auto image = [&](const char* name) { return all.Child(name)->Get<engine::Image>(); };
    // The template's value is on the graphic as soon as the copy is made. The change to 0.75 has
    // to be carried over later, without another call.
    EXPECT_EQ(image("One")->fill, 0.25f);
    all.Child("One")->Get<SimpleCustomShaderPropertyController>()->values = 0.75f;
    play.UntilCalm();
    const auto& raw = *all.Child("Raw")->Get<engine::RawImage>();
    EXPECT_EQ(raw.color, (engine::Color{1, 0, 0, 1}));
    // Only the x of the tiling is given, so y stays at 1.
    EXPECT_EQ(raw.partSize, engine::Vec2(0.5f, 1));
    EXPECT_EQ(raw.partAt, engine::Vec2(0.25f, 0));
    EXPECT_EQ(image("Many")->fill, 0.5f);
    EXPECT_EQ(image("Many")->fillStart, 0);
    EXPECT_EQ(image("One")->fill, 0.75f);
    EXPECT_EQ(image("Two")->fillStart, 90);
    EXPECT_EQ(image("Two")->fillSweep, 45);
}
