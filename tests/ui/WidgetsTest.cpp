/*
 * Tests small widgets by building them from layout text, acting on them through their own methods
 * or by taps, and reading the result from the plain image, text or node beside them. Widgets that
 * animate or wait need frames or time to pass before a check, so many checks follow a wait. Some
 * state is shared by the whole process, namely the time scale and the neighbouring footer, and a
 * test that changes it sets it back or clears it before it ends. Two small components stand in for
 * a source of text values and for a footer.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/text/TextIds.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Screen.h"
#include "screens/Neighbours.h"
#include "tests/TempFolder.h"
#include "tests/Waiting.h"
#include "tests/engine/Touch.h"
#include "ui/widgets/BaseImageChanger.h"
#include "ui/widgets/BaseProgressBar.h"
#include "ui/widgets/ButtonHelpers.h"
#include "ui/widgets/ChangePolygonCollider.h"
#include "ui/widgets/CountDisplayView.h"
#include "ui/widgets/ExText.h"
#include "ui/widgets/Gauges.h"
#include "ui/widgets/InputLimits.h"
#include "ui/widgets/N7Toggle.h"
#include "ui/widgets/OutOfView.h"
#include "ui/widgets/SpriteAnimator.h"
#include "ui/widgets/ToucheLayerSet.h"
#include "ui/widgets/WindowResizer.h"

using namespace N7::View;
using namespace N7::Utils;
using engine::Sprite;
using N7::UI::ExText;
using testing::ElementsAre;
using testing::Pair;

using IDs = TextData::IDs;

namespace {

// Two values that change while the game runs.
struct SampleParam : engine::Component, N7::UI::ParamCallback {
    MEMBERS(SampleParam, Component)
    engine::Subject<std::string> values;
    // The subject is handed out as the stream, so a test sends a value simply through the public
    // member.
    engine::Stream<std::string> Param() override { return values; }
};
COMPONENT(SampleParam)

}  // namespace

// --- Bars

TEST(ProgressBar, RunsThroughEveryBarOnTheWay) {
    // The whole part of a value counts full bars and the fraction fills the current one. Each pair
    // in steps is where one bar starts and where it stops.
    struct Case {
        float from, to;
        bool skips;
        std::vector<std::pair<float, float>> steps;
    };
    // From 0.4 to 2.3 the first bar is finished, the second runs whole and the third stops at 0.3.
    // Falling runs the other way: 2.5 to 0.5 empties the half bar, then a whole one, then drops
    // from 1 to 0.5. With skips, 0.5 to 10.5 gives five steps instead of eleven: the two ends and
    // three whole bars between.
    const Case cases[] = {{0.4f, 2.3f, false, {{0.4f, 1}, {0, 1}, {0, 0.3f}}},
                          {0.4f, 1, false, {{0.4f, 1}}},
                          {0.8f, 0.3f, false, {{0.8f, 0.3f}}},
                          {1, 0.3f, false, {{1, 0.3f}}},
                          {2.5f, 0.5f, false, {{0.5f, 0}, {1, 0}, {1, 0.5f}}},
                          {0.5f, 0.5f, false, {{0.5f, 0.5f}}},
                          {0, 0, false, {{0, 0}}},
                          {0.5f, 10.5f, true, {{0.5f, 1}, {0, 1}, {0, 1}, {0, 1}, {0, 0.5f}}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.from) + " to " + std::to_string(c.to));
        const auto steps = BaseProgressBar::StepsBetween(c.from, c.to, c.skips, 1000);
        ASSERT_TRUE(steps);
        ASSERT_EQ(steps->size(), c.steps.size());
        for (size_t i = 0; i < steps->size(); ++i) {
            // Fractions such as 2.3 less 2 are not exact in floats, hence the tolerance.
            EXPECT_NEAR((*steps)[i].from, c.steps[i].first, 1e-6f);
            EXPECT_NEAR((*steps)[i].to, c.steps[i].second, 1e-6f);
        }
    }
    // 999 whole bars and a half make exactly the 1000 steps allowed. One bar more would need 1001,
    // and then there is no result at all.
    EXPECT_EQ(BaseProgressBar::StepsBetween(0, 999.5f, false, 1000)->size(), 1000u);
    EXPECT_FALSE(BaseProgressBar::StepsBetween(0, 1000.5f, false, 1000));
}

TEST(ProgressBar, ShowsBarsAndTellsOfFullOnes) {
    TouchScreen screen(
        "<node name='Fill' size='300 20'><Image/><FillProgressBar fill='.'/></node>"
        "<node name='Scale' size='300 20'><ScaleProgressBar fill='.'/></node>");
    auto& filled = screen.Get<FillProgressBar>("Fill");
    const auto shownFill = [&] { return screen.Get<engine::Image>("Fill").fill; };
    const auto shownScale = [&] { return screen.At("Scale").Size().x / 300; };

    // The columns are the value, the fill and the scale. The two bars differ at and just above a
    // whole number: at 2 the fill is empty while the scale is full, and at 2.04 the scale still
    // shows full. From 2.5 they agree again.
    const std::tuple<float, float, float> cases[] = {
        {0, 0, 0}, {0.3f, 0.3f, 0.3f}, {2, 0, 1}, {2.04f, 0.04f, 1}, {2.5f, 0.5f, 0.5f}};
    for (const auto& [value, fill, scale] : cases) {
        filled.SetValue(value);
        screen.Get<ScaleProgressBar>("Scale").SetValue(value);
        EXPECT_NEAR(shownFill(), fill, 1e-5f) << value;
        EXPECT_NEAR(shownScale(), scale, 1e-5f) << value;
    }

    std::vector<std::pair<int, int>> full;
    filled.OnFinishFillBarAsObservable().Subscribe(
        &filled, [&](int step, int count) { full.emplace_back(step, count); });
    // With game time stopped, the bar must still run to its end. The scale is global, so the last
    // line of the test puts it back for the tests after it.
    engine::Time::scale = 0;
    filled.SetValue(0.4f);
    filled.Progress(2.3f, 0.3f, false, false);
    UntilCalm();
    // The run from 0.4 to 2.3 has three steps, told by index with their count. The last is told
    // too, though it stops at 0.3.
    EXPECT_THAT(full, ElementsAre(Pair(0, 3), Pair(1, 3), Pair(2, 3)));
    EXPECT_NEAR(shownFill(), 0.3f, 1e-5f);

    filled.Progress(0, 10, 15, 60.0f);
    screen.Frames(5);  // it has only begun
    filled.StopAnimation();
    EXPECT_EQ(shownFill(), 1) << "the current value was over the end";
    // With all amounts zero there is no share to divide out; the bar must come to rest at 0.
    filled.Progress(0, 0, 0, 0.1f);
    UntilCalm();
    EXPECT_EQ(shownFill(), 0);
    engine::Time::scale = 1;
}

TEST(Gauges, ShowTheirShareAndWords) {
    TouchScreen screen(
        "<node name='Bar' size='300 20'><Image/><Text/><BarGauge barProgress='.' text='.' "
        "maxValue='0'/></node>"
        "<node name='Stamina' size='300 20'><Image/><Text/><StaminaBar fill='.' text='.'/></node>");
    // The layout gives a maximum of 0, for which there is no share to show. The wait proves that
    // the gauge leaves fill and text alone, not merely that it is late.
    Linger(1.4);
    EXPECT_EQ(screen.Get<engine::Image>("Bar").fill, 1);  // as the layout left it
    EXPECT_EQ(screen.Get<engine::Text>("Bar").text, "");
    screen.Get<BarGauge>("Bar").SetMaxValue(4);
    screen.Get<BarGauge>("Bar").SetValue(3);

    auto& stamina = screen.Get<StaminaBar>("Stamina");
    stamina.Show(120, 100);
    EXPECT_EQ(screen.Get<engine::Text>("Stamina").text, "120/100");
    WaitUntil([&] { return screen.Get<engine::Text>("Bar").text == "3/4"; }, 1.4);
    UntilCalm();
    // The amount above the maximum gets its colour only after a while; right after the call the
    // text was still plain.
    EXPECT_EQ(screen.Get<engine::Text>("Stamina").text, "<color=#E95295>120</color>/100");
    EXPECT_FLOAT_EQ(screen.Get<engine::Image>("Bar").fill, 0.75f);
    EXPECT_EQ(screen.Get<engine::Text>("Bar").text, "3/4");
}

// --- Words

TEST(ExText, FillsItsPlaceholders) {
    // "{0}/{1}" in every table: found by its words, since texts are edited.
    IDs two = IDs::Empty;
    // The loop does not stop at a match, so the last one found is used. Any would do, since the
    // expected words are made from the same id.
    for (const auto& [id, param] : TextData::Instance().paramDictionary)
        if (param.text.find("{0}") != std::string::npos && param.text.find("{1}") != std::string::npos &&
            param.text.find("{2}") == std::string::npos)
            two = id;
    ASSERT_NE(two, IDs::Empty);
    const std::string id = engine::WriteText(two);
    const auto filled = [&](const char* a, const char* b) {
        return TextData::Format(two, std::string(a), std::string(b));
    };

    TouchScreen screen("<node name='Params' size='9 9'><ExText textDataId='" + id +
                       "' formatParams='Yes No'/></node><node name='Live' size='9 9'><SampleParam/>"
                       "<ExText text='before' textDataId='" +
                       id +
                       "' formatVariable='. SampleParam, Other SampleParam'/>"
                       "<node name='Other'><SampleParam/></node></node>");
    auto& text = screen.Get<ExText>("Params");
    EXPECT_EQ(text.text, TextData::Format(two, IDs::Yes, IDs::No));
    text.SetTextDataId(two);
    // Setting an id shows the raw text, placeholders included; the earlier parameters are not
    // filled in again.
    EXPECT_EQ(text.text, TextData::Get(two).text);
    EXPECT_EQ(text.Format(3, "x"), filled("3", "x"));

    auto& live = screen.Get<ExText>("Live");
    EXPECT_EQ(live.text, "before");
    screen.Get<SampleParam>("Live/Other").values.Send("5");
    // The order in formatVariable decides the slot: Other is named second and fills {1}. The first
    // value to arrive replaces the old text, with {0} left empty until its own source speaks.
    EXPECT_EQ(live.text, filled("", "5"));
    screen.Get<SampleParam>("Live").values.Send("4");
    EXPECT_EQ(live.text, filled("4", "5"));
}

TEST(InputLimits, CutLinesAndCharacters) {
    TouchScreen screen(
        "<node name='One' size='90 40'><InputField lines='true'/><TextLineLimit/></node>"
        "<node name='Three' size='90 40'><InputField lines='true'/><TextLineLimit lineLimit='3'/></node>"
        "<node name='Short' size='90 40'><Image/><InputField/><InputFieldLimit characterLimit='3'/></node>");
    screen.Get<engine::InputField>("One").SetText("ab\ncd\nef");
    // Without a lineLimit one line is kept.
    EXPECT_EQ(screen.Get<engine::InputField>("One").GetText(), "ab");
    screen.Get<engine::InputField>("Three").SetText("a\n\nb\nc");
    // An empty line counts: a, the blank and b are the three.
    EXPECT_EQ(screen.Get<engine::InputField>("Three").GetText(), "a\n\nb");

    auto& field = screen.Get<engine::InputField>("Short");
    field.Open();
    field.SetText("花🌸祭りの夜");
    EXPECT_EQ(field.GetText(), "花🌸祭りの夜") << "only at the end";
    field.Close();
    // The limit counts characters, not bytes: the three that stay take ten bytes in UTF-8, four of
    // them for the blossom.
    EXPECT_EQ(field.GetText(), "花🌸祭");
}

// --- Toggles and pictures

TEST(N7Toggle, TitleStandsOutWhileOn) {
    TouchScreen screen(
        "<node name='A' size='90 40'><Image/><Toggle/><N7Toggle PageNo='1' title='Title' Callback='Title "
        "ImageSwapper.Flip'/><node name='Title' size='9 9'><Text text='one'/><CircleOutline/><ImageSwapper/>"
        "</node></node><node name='B' size='90 40'><Toggle on='true'/><N7Toggle PageNo='2' title='Title'/>"
        "<node name='Title' size='9 9'><Text text=''/></node></node>");
    auto& a = screen.Get<N7Toggle>("A");
    const auto& title = screen.Get<engine::Text>("A/Title");
    EXPECT_EQ(title.outline, 0);
    // Title is a reference and changes with the widget, so the colour while off has to be copied.
    const auto off = title.color;
    screen.Tap("A");
    EXPECT_TRUE(a.IsOn());
    EXPECT_EQ(title.outline, 4);
    EXPECT_NE(title.color, off);

    auto& b = screen.Get<N7Toggle>("B");
    // B starts on, like A by now. Turning it off makes the two differ, so the swap can be seen in
    // both.
    b.SetOn(false);
    a.Swap(b);
    EXPECT_EQ(a.PageNo, 2);
    EXPECT_FALSE(a.IsOn());
    EXPECT_TRUE(b.IsOn());
    EXPECT_EQ(a.TitleText(), "one") << "an empty title does not move";
    EXPECT_EQ(b.TitleText(), "one");
}

TEST(BaseImageChanger, GoesOnByItselfAndByItsToggles) {
    TouchScreen screen(
        "<node name='Picture' size='90 40'><Image/><BaseImageChanger targetImage='.' "
        "toggleContainer='/Canvas/"
        "Dots' toggle='Controls/Radio' interval='1'/></node>"
        "<node name='Dots' at='0 200' size='500 60'><Row/><ToggleGroup/></node>");
    auto& changer = screen.Get<BaseImageChanger>("Picture");
    const std::vector<Sprite> all = {Sprite::Find("ui/coin"), Sprite::Find("ui/gem"),
                                     Sprite::Find("ui/star")};
    const auto& shown = screen.Get<engine::Image>("Picture").sprite;

    changer.SetData({all[0]});
    // A single picture gives nothing to turn through: it is not shown and gets no toggles.
    EXPECT_FALSE(shown);
    EXPECT_TRUE(screen.At("Dots").Children().empty());

    changer.SetData(all);
    for (const int expected : {0, 1, 2, 0}) {
        EXPECT_EQ(shown, all[static_cast<size_t>(expected)]);
        // The fourth round shows the return from the last picture to the first. Its frames also
        // run, so the loop ends with picture 1 on show.
        screen.Frames(51);  // its interval
    }
    screen.Frames(40);  // most of the next one
    // Picture 1 is on show, so this is a real change back to 0. Had the old wait gone on, its
    // small remainder would have run out within the 0.6 below and moved the picture.
    screen.At("Dots").Children()[0]->Get<engine::Toggle>()->SetOn(true);
    Linger(0.6);
    EXPECT_EQ(shown, all[0]) << "the wait began anew";
}

TEST(ImageSwapper, StaysInItsSet) {
    TouchScreen screen(
        "<node name='Face' size='90 40'><Image/><ImageSwapper spriteContainer='ui/coin ui/gem "
        "ui/star'/></node>");
    auto& swapper = screen.Get<ImageSwapper>("Face");
    std::vector<int> told;
    swapper.AsObservable().Subscribe(&swapper, [&](int index) { told.push_back(index); });
    swapper.SetIndex(5);
    swapper.SetIndex(-1);
    swapper.SetIndex(2);
    EXPECT_EQ(screen.Get<engine::Image>("Face").sprite, Sprite::Find("ui/star"));
    swapper.Flip();
    swapper.interactable = false;
    swapper.Flip();
    // Neither 5 nor -1 is ever told as it stands. Star is the last of three, so the first Flip
    // goes round to 0, and the second tells nothing because interactable is off.
    EXPECT_THAT(told, ElementsAre(0, 2, 0));
}

TEST(SpriteAnimator, ShowsOnePictureAfterTheOther) {
    TouchScreen screen(
        "<node name='Face' size='90 40'><Image/><SpriteAnimator spriteAnimation='ui/coin ui/gem "
        "ui/star'/></node>");
    auto& animator = screen.Get<SpriteAnimator>("Face");
    const auto& image = screen.Get<engine::Image>("Face");
    std::vector<std::string> names;
    animator.StartAnimation();
    // A second start must not disturb the sequence; the list below would show a picture out of
    // turn.
    animator.StartAnimation();
    for (int frame = 0; frame < 18; ++frame) {
        screen.Frames(1);
        if (image.sprite && (names.empty() || names.back() != image.sprite->name))
            names.push_back(image.sprite->name);
    }
    // Repeats are dropped while collecting, so these are the changes seen in 18 frames, including
    // the return to the first picture.
    EXPECT_THAT(names, ElementsAre("ui/coin", "ui/gem", "ui/star", "ui/coin"));
    // The node takes the size of the picture in place of the 90 by 40 from its layout.
    EXPECT_EQ(screen.At("Face").Size(), image.sprite.Size());
    animator.EndAnimation();
    Linger(0.4);
    EXPECT_EQ(image.sprite->name, "ui/coin");
}

TEST(ChangePolygonCollider, FollowsWhatIsOpaqueInThePictureShown) {
    int loads = 0;
    const auto drawn = [&](bool (*isOpaque)(int x, int y)) {
        // The pixels come from a callback that counts its calls, which lets the test see how often
        // a picture is read.
        auto picture = std::make_shared<engine::Picture>(engine::Vec2(100, 100), [&loads, isOpaque] {
            ++loads;
            engine::Pixels pixels(100, 100);
            // Walks the picture row by row and writes only the fourth channel, the alpha, from
            // which the collider takes its shape.
            for (int i = 0; i < 100 * 100; ++i)
                pixels.At(i % 100, i / 100)[3] = isOpaque(i % 100, i / 100) ? 255 : 0;
            return pixels;
        });
        return Sprite(std::make_shared<Sprite::Data>(Sprite::Data{.size = {100, 100}, .picture = picture}));
    };
    const Sprite lowerLeft = drawn([](int x, int y) { return x < y; });
    const Sprite rightHalf = drawn([](int x, int) { return x >= 50; });

    engine::World world;
    engine::Node& node = engine::CreateNode("Figure");
    auto& renderer = node.Add<engine::SpriteRenderer>();
    node.Add<ChangePolygonCollider>();
    const auto sidesWith = [&](const Sprite& sprite) {
        renderer.sprite = sprite;
        // The collider follows the sprite during a frame, so one has to pass before the areas are
        // asked for. The two points lie left and right of the centre.
        world.Frame(0.02);
        return std::string(engine::AreasAt({-0.3f, -0.1f}).empty() ? "" : "left") +
               (engine::AreasAt({0.3f, -0.1f}).empty() ? "" : "right");
    };
    EXPECT_EQ(sidesWith(lowerLeft), "left");
    EXPECT_EQ(sidesWith(rightHalf), "right");
    EXPECT_EQ(sidesWith({}), "");
    renderer.flipX = true;
    // Mirroring the renderer must mirror the collider as well, so the left shape is now met on the
    // right.
    EXPECT_EQ(sidesWith(lowerLeft), "right");
    // Three calls showed a picture but only two read pixels: the second showing of lowerLeft, even
    // mirrored, reuses the first reading.
    EXPECT_EQ(loads, 2);
}

TEST(RemoveRenderTexture, FreesThePictureOfItsCamera) {
    TouchScreen screen(
        "<node name='Film'><Camera target='flowers'/><RemoveRenderTexture/></node>"
        "<node name='Show' size='200 200'><RawImage target='flowers'/></node>");
    engine::Screen::Open(1600, 1080, "test", true);
    const TempFolder folder;
    const auto isKept = [&] {
        // A frame passes and a picture is saved before the device is asked, so the answer
        // describes the state after drawing.
        screen.Frames(1);
        EXPECT_TRUE(engine::Screen::SavePicture((folder.path / "screen.png").string()));
        return engine::Device::Current()->FindTarget("flowers") != nullptr;
    };
    EXPECT_TRUE(isKept());
    engine::Destroy(&screen.At("Film"));
    // The RawImage still names the target, yet that must not keep it once the camera's node is
    // gone.
    EXPECT_FALSE(isKept());
}

// --- Places

namespace {

struct SampleFooter : engine::Component, N7::Scene::IFooter {
    MEMBERS(SampleFooter, Component)
    void SetButtonInteractable(std::string_view) override {}
    float Height() const override { return 150; }
    // Resizing needs just the height, so a call to this would be a mistake and fails loudly.
    N7::Scene::SceneRootController& Root() override { throw std::logic_error("a footer without a screen"); }
};
COMPONENT(SampleFooter)

}  // namespace

TEST(WindowResizer, LeavesRoomForTheBarsAlsoWhenTheyAreGone) {
    TouchScreen screen(
        "<node name='Footer' size='9 9'><SampleFooter/></node><node name='Page' fill='0' active='false'>"
        "<WindowResizer/></node><node name='Next' fill='0' active='false'><WindowResizer/></node>");
    auto& footer = N7::Scene::Neighbours::Instance().footer;
    footer = &screen.Get<SampleFooter>("Footer");
    for (const char* page : {"Page", "Next"}) {
        screen.At(page).SetActive(true);
        screen.Frames(1);
        // 930 is the screen height of 1080 less the 150 of the footer. The centre at 615 makes the
        // page span 150 to 1080.
        EXPECT_EQ(screen.At(page).Size().y, 930) << page;
        EXPECT_EQ(TouchScreen::PointOf(screen.At(page)).y, 1080 - 930 / 2) << page;
        // The second page opens with no footer and must still leave the same room. Clearing the
        // pointer also keeps the shared instance from pointing at a footer that dies with this
        // screen.
        footer = nullptr;
    }
}

TEST(YesNoButtonAttacher, PutsNoFirstAndNeedsNoCallback) {
    TouchScreen screen(
        "<node name='Yes' active='false' size='200 100'><Image/><Button/></node>"
        "<node name='No' active='false' size='200 100'><Image/><Button/></node>"
        "<node name='Row' active='false' size='600 100'><Row/>"
        "<YesNoButtonAttacher yesButton='../Yes' noButton='../No'/></node>");
    int agreed = 0;
    // Set while the row is still inactive, before the buttons are brought in. The No button gets
    // no callback, and tapping it below must simply do nothing here.
    screen.Get<YesNoButtonAttacher>("Row").CallBackTapYesButton = [&] { ++agreed; };
    screen.At("Row").SetActive(true);
    screen.Frames(2);
    const auto buttons = screen.At("Row").Children();
    ASSERT_EQ(buttons.size(), 2u);
    screen.Tap(screen.PointOf(*buttons[0]));
    EXPECT_EQ(agreed, 0);
    screen.Tap(screen.PointOf(*buttons[1]));
    EXPECT_EQ(agreed, 1);
}
