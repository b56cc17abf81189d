/*
 * Tries the home screen's picture widgets on a canvas of the opened home scene. The widget tests
 * build their widget from a few lines of layout, give it still pictures of the player's first
 * deck, then press its buttons or let play time pass. Home must be open before a widget is made,
 * so the fixture's constructor opens it first.
 */
#include <gtest/gtest.h>

#include "assets/GameResourceManager.h"
#include "data/player/DataStore.h"
#include "engine/scene/World.h"
#include "features/home/HomeImages.h"
#include "play/Sight.h"
#include "tests/play/Home.h"

using namespace N7::Home;

namespace {

class HomeImages : public testing::Test {
protected:
    HomeImages() {
        play.OpenHome();
        const auto deck = N7::Data::DataStore::DeckData()->begin()->second;
        auto& stocker = Make<HomeImageStocker>("<HomeImageStocker/>");
        stocker.SetDeckData(*deck);
        pictures = stocker.StillImages;
    }
    // The component is looked up on the node Made itself, so T must stand at the top level of
    // inside and not within a child node.
    template <class T>
    static T& Make(const std::string& inside) {
        const auto original = engine::Layout::ReadTemplate(
            R"(<template><node name="Made" size="400 300">)" + inside + "</node></template>", "made");
        return *engine::Instantiate(*original, play::FindAny("Canvas/Sliding")).Get<T>();
    }

    SettledPlay play;
    std::vector<engine::Sprite> pictures;  // of the party
};

}  // namespace

TEST_F(HomeImages, TheSwitchGoesRoundTheOtherPicturesOfASlide) {
    ASSERT_EQ(pictures.size(), 3u);
    auto& show = Make<StillImageChanger>(R"(
        <Image/><Button/>
        <StillImageChanger targetImage="." switchButton="." toggleContainer="Dots" toggle="Controls/Dot"/>
        <node name="Dots"><ToggleGroup/></node>)");
    // Slide 0 can show pictures 0 and 2, slide 1 only picture 1. Three presses from picture 0
    // therefore give 2, 0, 2.
    show.imageDict = {{0, {pictures[0], pictures[2]}}, {1, {pictures[1]}}};
    show.SetData({pictures[0], pictures[1]});
    show.ValueChange(0);
    for (const int next : {2, 0, 2}) {
        show.switchButton->Press();
        EXPECT_EQ(show.targetImage->sprite, pictures[next]);
    }
    play.Wait(10.1);  // its time for a picture is over
    EXPECT_EQ(show.targetImage->sprite, pictures[1]);
    EXPECT_FALSE(show.switchButton->interactable);
}

TEST_F(HomeImages, PicturesReadAheadAreThereWhenTheyAreAskedFor) {
    constexpr int64_t card = 200030;
    auto& resources = *N7::GameResourceManager::Instance();
    // Opening home may already have read icons. They are dropped so that Loaded below does not
    // answer for an earlier read.
    resources.UnloadAllAssetBundles();
    constexpr int64_t nobodys = 1;  // no line in the log
    resources.Start(resources.ReadAhead({{N7::Art::CardIcon, card}, {N7::Art::CardIcon, nobodys}}));
    play.Wait(0.1);
    EXPECT_TRUE(resources.Downloader().Loaded("card/icon_200030"));
    EXPECT_TRUE(resources.GetCardIcon(card));
}

TEST_F(HomeImages, TheCarouselTurnsByItselfAndWaitsForADrag) {
    auto& carousel = Make<ImageScroll>(R"(
        <ScrollView content="Content" horizontal="true" vertical="false"/><PageScroll/>
        <ImageScroll nextButton="Next" prevButton="Previous" pageScroll="." charaImageTemplate="Content/Picture"/>
        <node name="Content" anchor="left stretch" size="0 0"><Row/><FitContent height="false"/>
          <node name="Picture" active="false" size="400 300"><Image/></node></node>
        <node name="Next"><Button/></node><node name="Previous"><Button/></node>)");
    const auto page = [&] { return *carousel.pageScroll->CurrentPage(); };
    play.UntilCalm();  // it has started
    carousel.SetImages(pictures);
    // The first turn has to fall between 5.4 and 5.8 seconds after SetImages: page 0 here, page 1
    // after 0.4 more.
    play.Linger(5.4);
    EXPECT_EQ(page(), 0);
    for (const int next : {1, 2, 0}) {
        play.Wait(next == 1 ? 0.4 : 5.6);  // each page has its time
        EXPECT_EQ(page(), next);
    }
    // Going back from page 0 wraps round to the last of the three.
    carousel.prevButton->Press();
    play.Wait(0.7);  // a turn, well before the next one
    EXPECT_EQ(page(), 2);

    carousel.OnBeginDrag({});
    // Longer than a page's time, so without the drag it would have turned.
    play.Linger(8);
    EXPECT_EQ(page(), 2);
    carousel.OnEndDrag({});
    play.Wait(5.8);  // a page's time begins anew
    EXPECT_EQ(page(), 0);

    carousel.SetImages({pictures[0]});
    play.Linger(8);
    EXPECT_FALSE(carousel.nextButton->node->IsActive());
}
