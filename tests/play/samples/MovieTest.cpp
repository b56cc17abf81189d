/*
 * Tests movies from the stream up to the player on a screen. The first tests open a MovieStream on
 * whole, cut and bent files and paint single frames of it. The later ones run the sample scenes or
 * a player added by hand, let time pass and compare the frame number with it. The movie has 96
 * pictures, 24 a second, so it lasts 4 seconds, and the expected numbers follow from that. Where
 * time is measured, a few pictures of tolerance are left.
 */
#include <gmock/gmock.h>

#include "app/movie/InterfaceMovie.h"
#include "engine/base/Content.h"
#include "engine/draw/Device.h"
#include "engine/draw/Image.h"
#include "engine/draw/RawImage.h"
#include "engine/io/Ogg.h"
#include "play/Sight.h"
#include "tests/play/Play.h"
#include "tests/play/samples/Logged.h"

using engine::FindNode;
using engine::MovieStream;
using engine::MovieView;
using engine::Vec2;
using pemmit::Movie::PlaySize;
using Status = MovieView::Status;

namespace {

// The buffer takes its size from the stream, so Paint fills it exactly. Any frame may be asked for
// in any order, also an earlier one.
engine::Pixels PictureOf(MovieStream& movie, int frame) {
    engine::Pixels pixels(movie.Info().width, movie.Info().height);
    movie.Frame(frame).Paint(pixels.bytes.data(), pixels.width, pixels.height);
    return pixels;
}

// The player is set up but not started: the caller sets AutoPlay or calls Play. The cast to a
// reference throws if the creator makes another kind of player.
N7::Movie::Player& AddPlayer(engine::Node& target, const std::string& name = "movie") {
    auto& player = dynamic_cast<N7::Movie::Player&>(N7::Movie::Creator().AddMovieComponent(target));
    player.Target = &target;
    player.MovieName = name;
    return player;
}

}  // namespace

TEST(Movies, ComeBackWithTheirColoursTheirMotionAndTheirSound) {
    Play play;
    MovieStream movie(engine::Content::Read("movies/movie.ogv"));
    EXPECT_EQ(movie.Info().Seconds(), 4);
    const engine::Pixels first = PictureOf(movie, 0);
    // After frame 40 the first one must come out the same to the byte, so going back leaves
    // nothing of later pictures behind.
    EXPECT_NE(PictureOf(movie, 40).bytes, first.bytes);
    EXPECT_EQ(PictureOf(movie, 0).bytes, first.bytes);

    // Its upper left corner is bare sky, which lies a little higher and further left than the movie.
    const auto sky = engine::Pixels::Decode(engine::Content::Read("art/bg/title.png"));
    // All four channels are compared, with a tolerance of 10 because the movie's coding loses a
    // little. The fractions carry the shift of the picture over to whatever size the image has.
    for (int i = 0; i < 4; ++i)
        EXPECT_NEAR(first.At(0, 0)[i], sky.At(sky.width * 60 / 1040, sky.height * 75 / 650)[i], 10) << i;

    // The sound isn't coded anew: it has to equal the jingle's file byte for byte.
    EXPECT_EQ(movie.Soundtrack(), engine::Content::Read("sounds/jingle/jingle_battle_win.ogg"));
}

TEST(Movies, SurviveDamage) {
    Play play;
    const std::string file = engine::Content::Read("movies/movie.ogv");
    // Nothing at all, a file that breaks off early and one with sound but no picture are all
    // refused on opening.
    EXPECT_THROW(MovieStream(""), engine::DataError);
    EXPECT_THROW(MovieStream(file.substr(0, 1000)), engine::DataError);
    EXPECT_THROW(MovieStream(engine::Content::Read("sounds/jingle/jingle_battle_win.ogg")),
                 engine::DataError);
    // Each hole takes out 30,000 bytes, and at most 200,000 are kept after it. For the first hole
    // these are the bytes 0 to 9,999 and 40,000 to 239,999.
    for (const size_t hole : {size_t{10'000}, file.size() / 3}) {
        MovieStream movie(file.substr(0, hole) + file.substr(hole + 30'000, 200'000));
        EXPECT_LT(movie.Info().frames, 96);
        EXPECT_EQ(PictureOf(movie, 0).At(0, 0)[3], 255);
        // Fewer than 96 frames are left, so 95 lies beyond the last one, and still there must be
        // an opaque picture.
        EXPECT_EQ(PictureOf(movie, 95).At(0, 0)[3], 255);
    }
}

TEST(Movies, BentBitsLeaveThePictureBefore) {
    Play play;
    const std::string file = engine::Content::Read("movies/movie.ogv");
    for (int place = 0; place < 200; ++place) {
        std::string bent;
        int page = 0;
        // Only the first 20 pages are kept, which keeps 200 rounds short. The first 4 stay whole;
        // each of the others gets one bent bit.
        engine::ForEachOggPage(file, [&](ogg_page& each) {
            if (++page > 20)
                return;
            if (page > 4) {
                // The place picks both the byte and the bit: place 10 flips bit 2 of byte 70, or
                // of an earlier byte where the page is shorter, as the remainder wraps around.
                each.body[place * 7 % each.body_len] ^= 1 << place % 8;
                // The checksum is made to fit again. Otherwise the page would be dropped as
                // damaged, and the bent bit would never reach the decoder.
                ogg_page_checksum_set(&each);
            }
            bent += engine::BytesOf(each);
        });
        // A refusal with DataError is a fair outcome. Any other exception leaves the test and
        // fails it.
        try {
            MovieStream movie(bent);
            for (int frame = 0; frame < movie.Info().frames; ++frame)
                EXPECT_EQ(PictureOf(movie, frame).At(0, 0)[3], 255);
        } catch (const engine::DataError&) {
        }
    }
}

TEST(Movies, TheSampleLoopsInPlaceAboveItsBackScreen) {
    Play play;
    play.Open("MovieExample");
    play.Wait(3.5);  // at 24 pictures a second
    engine::Node& target = *play::FindAny("Stage/Movie");
    const MovieView& view = *target.Get<MovieView>();
    EXPECT_EQ(target.Size(), Vec2(960, 540));
    // The back screen is the sibling just before the movie, and so is drawn behind it.
    EXPECT_EQ(target.Parent()->Children()[target.SiblingIndex() - 1]->name, "MovieBackScreen");
    EXPECT_NEAR(view.FrameNumber(), 83, 3);
    const engine::Sprite before = target.Get<engine::RawImage>()->sprite;
    play.Wait(1);  // over its end
    // 4.5 seconds make 108 pictures; less the 96 of one round this is about 12.
    EXPECT_NEAR(view.FrameNumber(), 11, 3);
    EXPECT_NE(target.Get<engine::RawImage>()->sprite, before);
}

TEST(Movies, AtFullScreenTheyEndAtATouchOrAtTheirEnd) {
    Play play;
    play.Open("MovieSample");
    play.Tap("Body/Play");
    play.Wait(2);  // at 24 pictures a second
    EXPECT_GT(play::FindAny("FullScreenMovie/Picture")->Get<MovieView>()->FrameNumber(), 40);
    play.Tap(800, 540);
    EXPECT_FALSE(play::FindAny("FullScreenMovie"));

    play.Tap("Body/Play");
    // Still open after 3.5 seconds and gone within one more, so the movie closes by itself at its
    // end of 4.
    play.Linger(3.5);
    EXPECT_TRUE(play::FindAny("FullScreenMovie"));
    play.UntilGone("FullScreenMovie", 1);

    // Asking for readiness here only logs that it isn't implemented. A movie that doesn't exist
    // logs its path and must not leave the full screen behind.
    Logged log;
    auto& player = *FindNode("/Player")->Get<pemmit::Movie::Player>();
    EXPECT_FALSE(player.IsReady());
    player.MovieName = "nothing";
    player.Play();
    play.UntilGone("FullScreenMovie", 1);
    EXPECT_THAT(log.Take(), testing::ElementsAre("Not implemented function. [MoviePlayerBase.IsReady]",
                                                 testing::HasSubstr("movies/nothing.ogv")));
}

TEST(Movies, APlayerWaitsToBeToldAndObeysOnlyInTurn) {
    Play play;
    play.Open("LoadingScene");
    engine::Node& target = engine::CreateNode("Movie");
    auto& image = target.Add<engine::Image>();
    auto& player = AddPlayer(target);
    // Adding the player alone changes nothing on the screen; the back screen and the picture come
    // only with Play.
    EXPECT_FALSE(target.Get<engine::RawImage>());
    EXPECT_FALSE(FindNode("/MovieBackScreen"));
    player.Play();
    play.Wait(1);  // a second of it is played
    const MovieView& view = *target.Get<MovieView>();
    player.Pause();
    player.Stop();
    ASSERT_TRUE(player.IsReady());
    // The Image was added without a sprite, so the one it has now came from the player.
    EXPECT_TRUE(image.sprite);

    // Play after Stop begins again from the start: one second later the frame is 24, not 48. The
    // second that passes during the pause doesn't count.
    player.Play();
    play.Wait(1);  // at 24 pictures a second
    player.Pause();
    play.Linger(1);
    EXPECT_NEAR(view.FrameNumber(), 24, 1);
    player.Resume();
    play.Wait(1);  // 24 more
    player.Stop();
    play.Linger(1);
    EXPECT_NEAR(view.FrameNumber(), 48, 1);
    EXPECT_EQ(view.GetStatus(), Status::Stopped);
}

TEST(Movies, TakeTheSizeOfTheirRule) {
    Play play;
    // The node is 300 by 200 in all three cases. ObjectSize leaves it so; the two screen rules
    // replace its size with one of 16 to 9. ExpandByScreen is the one that goes without a back
    // screen.
    for (const auto& [rule, size, keepsBack] : {std::tuple{PlaySize::ObjectSize, Vec2{300, 200}, true},
                                                {PlaySize::ExpandByScreen, {1600, 900}, false},
                                                {PlaySize::ShrinkByScreen, {1920, 1080}, true}}) {
        play.Open("LoadingScene");
        engine::Node& target = engine::CreateNode("Movie", FindNode("/Canvas"));
        target.SetAnchoring({.size = {300, 200}});
        auto& player = AddPlayer(target);
        player.Size = rule;
        // No one calls Play here: AutoPlay is set before the first frame runs, and the player
        // starts by itself.
        player.AutoPlay = true;
        play.UntilCalm();
        EXPECT_LT((target.Size() - size).Length(), 0.01f);
        EXPECT_EQ(play::FindAny("Canvas/MovieBackScreen") != nullptr, keepsBack);
    }
}
