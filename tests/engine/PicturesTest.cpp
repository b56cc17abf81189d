/*
 * Checks how pictures get from their loaders to the screen: decoding and packing, loading by
 * workers, the way to the renderer, and being let go and fetched again. The fixture opens a tiny
 * screen and gives each picture its own red, so that one pixel read back tells which picture was
 * drawn. A test makes a sprite, shows it on the canvas, draws a frame and compares that red.
 * Loaders can be held back by a gate, which separates what a frame waits for from what it leaves
 * for later.
 */
#include <gtest/gtest.h>
#include <png.h>

#include <future>
#include <random>

#include "engine/draw/Canvas.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Preload.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "tests/Errors.h"

using namespace engine;

namespace {

// A tenth of the 1600 x 1080 units that fill the canvas, so ten units make one pixel here.
constexpr Vec2 ScreenSize{160, 108};

// Pictures that are told apart by their red.
class Pictures : public testing::Test {
protected:
    // The world is a member and thus exists before this body runs. It also outlives the
    // destructor's body, which closes the screen.
    Pictures() {
        Screen::Open(ScreenSize.x, ScreenSize.y, "test", true);
        Scenes::CreateEmpty("Test");
        canvas =
            &Instantiate(*Layout::ReadTemplate("<template><node name='A'><Canvas/></node></template>", "A"));
        Screen::DrawUnseen();
    }
    ~Pictures() override { Screen::Close(); }

    Sprite Make(int side, uint8_t red, const std::shared_future<void>& gate = {}) {
        const auto picture = std::make_shared<Picture>(Vec2(side, side), [=] {
            // Holds the loader until the test opens the gate. Without a gate the picture loads at
            // once.
            if (gate.valid())
                gate.wait();
            Pixels pixels(side, side);
            for (size_t i = 0; i < pixels.bytes.size(); i += 4)
                pixels.bytes[i] = red, pixels.bytes[i + 3] = 255;
            return pixels;
        });
        Picture::LoadAhead(picture);
        return Sprite(
            std::make_shared<Sprite::Data>(Sprite::Data{.size = picture->size, .picture = picture}));
    }

    Node& Show(const Sprite& sprite, Vec2 size) {
        Node& node = Instantiate(
            *Layout::ReadTemplate("<template><node name='B'><Image/></node></template>", "B"), canvas);
        node.Get<Image>()->sprite = sprite;
        node.SetSize(size);
        return node;
    }

    // Draws a frame as a window does, and looks at its middle row.
    static int RedInNextFrame(int x = 80) {
        // Draws into a texture and reads that back, because a window's content may be gone after
        // it was shown. World time does not move here, so tests that need it call World::Frame
        // themselves.
        Device& device = *Device::Current();
        SDL_Texture* const frame = device.Target("frame", ScreenSize);
        DrawList::Current().Draw(device, frame, false);
        device.Begin(frame, ScreenSize);
        return device.Read(ScreenSize).At(x, 54)[0];
    }

    static void WaitForWorkers() {
        // Spins until no picture is loading, so a gate has to be opened before this is called or
        // it never returns.
        while (ArePicturesLoading())
            std::this_thread::yield();
    }

    World world;
    Node* canvas;
};

// 8 x 130: the upper 100 rows are made of one byte, the others are zero. A palette has a clear and a red
// colour.
std::string PngOf(int kind, int depth, int interlace, uint8_t byte) {
    // The file grows in this string, which libpng hands back to the writing callback as its user
    // pointer.
    std::string file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    const auto append = [](png_structp png, png_bytep bytes, size_t count) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(bytes), count);
    };
    png_set_write_fn(png, &file, append, [](png_structp) {});
    png_set_IHDR(png, info, 8, 130, depth, kind, interlace, 0, 0);
    if (kind == PNG_COLOR_TYPE_PALETTE) {
        const png_color colors[] = {{0, 0, 0}, {255, 0, 0}};
        const png_byte alphas[] = {0, 128};
        png_set_PLTE(png, info, colors, 2);
        png_set_tRNS(png, info, alphas, 2, nullptr);
    }
    // 64 bytes suffice for the widest row among the cases: 8 pixels of 4 channels with 2 bytes
    // each. Rows with fewer bits use only the start of it.
    std::vector<png_byte> upper(64, byte), lower(64);
    // All upper rows point to the same bytes, and so do all lower ones.
    std::vector<png_bytep> rows(100, upper.data());
    rows.resize(130, lower.data());
    png_write_info(png, info);
    png_write_image(png, rows.data());
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return file;
}

}  // namespace

TEST(PackedPixels, ComeFromEveryKindOfPng) {
    using Bytes = std::vector<uint8_t>;
    // Results are 8 bits per channel with colour multiplied by alpha. The byte 0x55 is a row of
    // 2-bit greys of 1 out of 3, thus 85. A value of 128 under an alpha of 128 becomes 128 * 128 /
    // 255, about 64. The palette's red of 255 under 128 becomes 128.
    const std::tuple<int, int, uint8_t, Bytes> cases[] = {
        {PNG_COLOR_TYPE_PALETTE, 1, 255, {128, 0, 0, 128}},
        {PNG_COLOR_TYPE_GRAY, 2, 0x55, {85, 85, 85, 255}},
        {PNG_COLOR_TYPE_GRAY_ALPHA, 16, 128, {64, 64, 64, 128}},
        {PNG_COLOR_TYPE_RGB, 16, 200, {200, 200, 200, 255}},
        {PNG_COLOR_TYPE_RGBA, 8, 128, {64, 64, 64, 128}}};
    for (const auto& [kind, depth, byte, expected] : cases)
        for (const int interlace : {PNG_INTERLACE_NONE, PNG_INTERLACE_ADAM7}) {
            std::string file = PngOf(kind, depth, interlace, byte);
            const Pixels pixels = PackedPixels::Decode(file).Unpacked();
            ASSERT_EQ(pixels.height, 130);
            // From the last pixel of the upper part to the first of the lower one are just the
            // four bytes of one pixel. This needs rows that follow each other without a gap.
            EXPECT_EQ(Bytes(pixels.At(7, 99), pixels.At(0, 100)), expected) << kind << ", " << interlace;
            EXPECT_EQ(pixels.At(0, 100)[0], 0);
            // Spoils the first byte of the compressed data, right behind the name of its chunk.
            file[file.find("IDAT") + 4] ^= 0xff;
            EXPECT_THROW(PackedPixels::Decode(file), DataError);
        }
}

TEST(PackedPixels, ComeBackAsTheyWere) {
    // The default seed makes the same pixels in each run.
    std::mt19937 chance;
    for (const auto& [width, height] : {std::pair{1, 1}, {7, 32}, {40, 65}, {301, 200}}) {
        Pixels pixels(width, height);
        // Three different values give short repeats as well as changes, so that packing meets
        // both.
        std::ranges::generate(pixels.bytes, [&] { return static_cast<uint8_t>(chance() % 3); });
        EXPECT_EQ(PackedPixels(pixels).Unpacked().bytes, pixels.bytes) << width << " x " << height;
        // Halving the packed form must give the same bytes as halving the plain one, even for a
        // single pixel.
        EXPECT_EQ(PackedPixels(pixels).Halved().Halved().Unpacked().bytes, pixels.Halved().Halved().bytes);
    }
}

TEST_F(Pictures, AFrameWaitsOnlyForOneThatFillsTheScreen) {
    std::promise<void> opening;
    Show(Make(700, 10), {1600, 1080});
    Show(Make(700, 20, opening.get_future()), {300, 300});
    // The first picture covers the screen, so the frame waits for it. The second covers 30 pixels
    // and its gate is still shut, so a frame that waited for it too would never end.
    EXPECT_EQ(RedInNextFrame(), 10);
    opening.set_value();
    WaitForWorkers();
    EXPECT_EQ(RedInNextFrame(), 20);
}

TEST_F(Pictures, ShowWhatTheyHaveBeyondTheirPlaceWhereTheyAreSeenToItsEdge) {
    const Vec2 size{760, 1000};
    const auto picture = Picture::Around(size, {154, 66, 88, 0}, 1, [] {
        // The margins lie around the size: 154 + 760 + 88 = 1002 wide and 66 + 1000 + 0 = 1066
        // high. Red 90 marks the left margin and 200 all the rest.
        Pixels pixels(1002, 1066);
        for (int y = 0; y < pixels.height; ++y)
            for (int x = 0; x < pixels.width; ++x)
                pixels.At(x, y)[0] = x < 154 ? 90 : 200, pixels.At(x, y)[3] = 255;
        return pixels;
    });
    Node& node = Show(Sprite(std::make_shared<Sprite::Data>(Sprite::Data{.size = size, .picture = picture})),
                      {7600, 10000});
    node.SetAt({3800, 0});  // its left edge stands in the middle of the screen
    // One pixel is looked at 40 left of the edge, in the margin, and one 40 right of it, in the
    // picture proper.
    const auto row = [] { return std::pair(RedInNextFrame(40), RedInNextFrame(120)); };
    EXPECT_EQ(row(), std::pair(90, 200));
    node.Get<Image>()->kind = ImageKind::Filled;
    // Filled halfway to the right, the image still shows its left edge, and with it the margin
    // beyond.
    node.Get<Image>()->fillWay = FillWay::Right;
    node.Get<Image>()->fill = 0.5f;
    EXPECT_EQ(row(), std::pair(90, 200));
    // Filled from the other side, the visible half begins 380 pixels right of the middle, off the
    // screen. The left margin must vanish too, since its edge is no longer seen.
    node.Get<Image>()->fillWay = FillWay::Left;
    EXPECT_EQ(row(), std::pair(0, 0));
}

TEST_F(Pictures, WhatIsNotSeenDoesNotGoToTheRenderer) {
    const Sprite sprite = Make(700, 10);
    Node& node = Show(sprite, {300, 300});
    // 200 pixels right of the middle, where the screen ends after 80.
    node.SetAt({2000, 0});
    WaitForWorkers();
    RedInNextFrame();
    // The pixels are loaded, but the device has been given no texture for them.
    EXPECT_FALSE(sprite->picture->NearestOn(*Device::Current(), 1));
    node.SetAt({0, 0});
    EXPECT_EQ(RedInNextFrame(), 10);
}

TEST_F(Pictures, ThoseThatWereForgottenComeBack) {
    constexpr int count = 6, side = 1500;
    // Ten units per pixel of the picture, so that it is drawn at full size and not from a smaller
    // copy.
    constexpr Vec2 unshrunk{side * 10, side * 10};
    std::vector<Node*> nodes;
    for (int i = 0; i < count; ++i)
        (nodes.emplace_back(&Show(Make(side, 10 + i), unshrunk)))->SetActive(false);
    for (int turn = 0; turn < 2 * count; ++turn) {
        Node& node = *nodes[turn % count];
        // This holds in the second round as well: while the five others had their turns, the
        // texture of this one was dropped. Each picture covers the screen, so the frame below
        // waits until it is back.
        EXPECT_FALSE(node.Get<Image>()->sprite->picture->NearestOn(*Device::Current(), 1)) << turn;
        node.SetActive(true);
        EXPECT_EQ(RedInNextFrame(), 10 + turn % count);
        node.SetActive(false);
    }
}

// SDL's own software renderer, which nobody should get, stands for a driver that can't draw the game.
TEST_F(Pictures, AreSeenInAWindowWhoseDriverFailsAndWhoseCardForgets) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
    Screen::Open(ScreenSize.x, ScreenSize.y, "test");
    const Sprite sprite = Make(700, 10);
    Show(sprite, {1600, 1080});
    world.Frame(0.02);
    EXPECT_EQ(RedInNextFrame(), 10);
    // Written straight into the texture, behind the engine's back. Seeing 99 shows that the
    // texture is reused from frame to frame, and seeing 10 after Renew shows that it was filled
    // again from the picture. The null rectangle stands for the whole texture, so the noise must
    // be no smaller than that.
    const std::vector<uint8_t> noise(700 * 700 * 4, 99);
    SDL_UpdateTexture(sprite->picture->NearestOn(*Device::Current(), 1)->texture, nullptr, noise.data(),
                      700 * 4);
    EXPECT_EQ(RedInNextFrame(), 99);
    Screen::Renew();
    world.Frame(0.02);
    EXPECT_EQ(RedInNextFrame(), 10);
}

TEST_F(Pictures, AWindowShowsNoPageWithoutItsPicturesUnlessThatTakesLong) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    Screen::Open(ScreenSize.x, ScreenSize.y, "test");
    world.Frame(0.02);
    std::promise<void> gate;
    Show(Make(700, 10, gate.get_future()), {300, 300});
    using Clock = std::chrono::steady_clock;
    auto begun = Clock::now();
    Screen::WaitForMore();
    for (int frame = 0; frame < 3; ++frame) {
        world.Frame(0.02);
        // The old page has to stay while the picture is held back. The clock is there for slow
        // machines, on which the wait may rightly be over by now.
        EXPECT_TRUE(Screen::StandsStill() || Clock::now() > begun + std::chrono::milliseconds(100));
    }
    gate.set_value();
    WaitForWorkers();
    world.Frame(0.02);
    EXPECT_FALSE(Screen::StandsStill());

    begun = Clock::now();
    do {
        // Asks for more time before each frame, which must not put off the next page for ever. The
        // five seconds merely keep a failure from hanging.
        Screen::WaitForMore();
        world.Frame(0.02);
    } while (Screen::StandsStill() && Clock::now() < begun + std::chrono::seconds(5));
    EXPECT_FALSE(Screen::StandsStill());
}

TEST_F(Pictures, NumbersThatCannotBeDoNotStopTheFrame) {
    // With a picture of 10 x 10, tiling this area one by one would never come to an end.
    Node& node = Show(Make(10, 10), {1e12f, 1e12f});
    auto& image = *node.Get<Image>();
    image.kind = ImageKind::Tiled;
    RedInNextFrame();
    node.SetSize({1600, 3e6f});
    // Puts the upper end of the strip at the upper edge of the screen, 540 units above the middle.
    // Of its 3 million units of height, 1080 are seen.
    node.SetAt({0, -1.5e6f + 540});
    EXPECT_EQ(RedInNextFrame(), 10);
    node.SetSize({1600, 1080});
    node.SetAt({});
    image.kind = ImageKind::Filled;
    image.fillWay = FillWay::Clockwise;
    image.fillSweep = 1e38f;
    EXPECT_EQ(RedInNextFrame(120), 10);
}

TEST_F(Pictures, OneThatWasLongUnseenIsLetGoAndLoadedAgain) {
    const Sprite sprite = Make(700, 10);
    Node& node = Show(sprite, {300, 300});
    WaitForWorkers();
    ASSERT_EQ(RedInNextFrame(), 10);
    node.SetActive(false);
    // Each frame counts as a whole second, so more than two minutes pass here.
    for (int second = 0; second < 130; ++second)
        world.Frame(1);
    EXPECT_FALSE(sprite->picture->NearestOn(*Device::Current(), 1));
    node.SetActive(true);
    // The pixels went along with the texture. The image is too small on the screen for the frame
    // to wait, so nothing is drawn until the workers are done.
    EXPECT_EQ(RedInNextFrame(), 0);
    WaitForWorkers();
    EXPECT_EQ(RedInNextFrame(), 10);
}

TEST_F(Pictures, OneThatIsSeenDoesNotBlinkWhenItIsExchangedOrTheAtlasOverflows) {
    Node& node = Show(Make(500, 10), {3000, 300});
    WaitForWorkers();
    ASSERT_EQ(RedInNextFrame(), 10);

    // There is no waiting for the workers after this: the first frame in the loop must already
    // show the new red.
    node.Get<Image>()->sprite = Make(500, 20);
    std::vector<Sprite> crowd;  // more than a frame likes to bring, and all told more than the atlas holds
    const uint32_t generation = Device::Current()->Generation();
    // Goes on until the device starts a new generation. The crowd stands off the screen and has a
    // red of 0, so its pictures could not pass for the one that is watched.
    while (Device::Current()->Generation() == generation) {
        for (int i = 0; i < 8; ++i)
            Show(crowd.emplace_back(Make(400, 0)), {3000, 3000}).SetAt({9000, 0});
        ASSERT_EQ(RedInNextFrame(), 20) << crowd.size();
    }
}

TEST_F(Pictures, OneThatComesBackElsewhereInTheAtlasIsDrawnFromThere) {
    const Sprite neighbour = Make(500, 5);
    Preload(neighbour);
    neighbour->picture->On(*Device::Current(), 1);
    Node& node = Show(Make(500, 10), {5000, 5000});
    ASSERT_EQ(RedInNextFrame(), 10);
    node.SetActive(false);
    for (int second = 0; second < 130; ++second)
        world.Frame(1);
    const Sprite successor = Make(500, 20);
    // Goes to the device while the first picture is away, and may thus be given its former place.
    // A frame that still drew from there would show 20 instead of 10.
    successor->picture->On(*Device::Current(), 1);
    node.SetActive(true);
    EXPECT_EQ(RedInNextFrame(), 10);
}

TEST_F(Pictures, OneThatIsLargerThanItClaimsKeepsItsTexture) {
    // Claims 10 x 10 but delivers 700 x 700.
    const auto liar = std::make_shared<Picture>(Vec2(10, 10), [] { return Pixels(700, 700); });
    Device& device = *Device::Current();
    const Region region = liar->On(device, 1);
    for (int i = 0; i < 3; ++i)
        device.NextFrame();
    // Something big arrives after a few frames in which nobody asked for the region, and still
    // must not push it out.
    device.Add(Pixels(3000, 3000));
    EXPECT_TRUE(device.Holds(region));
}

TEST_F(Pictures, ALargeOneThatCannotBeReadLeavesTheRestOfTheFrame) {
    ExpectErrors("no PNG file");
    const auto damaged = std::make_shared<Picture>(Vec2(700, 700), [] { return PackedPixels::Decode("?"); });
    Picture::LoadAhead(damaged);
    // This one would fill the screen, so the frame waits for it. The wait has to end with the
    // failure too, and the picture in front is still drawn, in the next frame as well.
    Show(Sprite(std::make_shared<Sprite::Data>(Sprite::Data{.size = damaged->size, .picture = damaged})),
         {1600, 1080});
    Show(Make(100, 10), {300, 300});
    EXPECT_EQ(RedInNextFrame(), 10);
    EXPECT_EQ(RedInNextFrame(), 10);
}
