/*
 * Plays a movie on the image of its node. Prepare only sets a status; the next OnUpdate opens the
 * file and shows the first frame, and Play works once that has made it Ready. From then on each
 * update advances the position and shows the frame that belongs to it, until the movie ends or
 * begins again.
 */
#include "engine/draw/MovieView.h"

#include <filesystem>

#include "engine/base/Content.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"
#include "engine/draw/RawImage.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// Its colours are worked out only if it comes to be drawn.
Sprite SpriteOf(MovieFrame frame, const MovieInfo& info) {
    const Vec2 size(info.width, info.height);
    const auto picture = std::make_shared<Picture>(size, [frame = std::move(frame), info] {
        Pixels pixels(info.width, info.height);
        frame.Paint(pixels.bytes.data(), info.width, info.height);
        return pixels;
    });
    return Sprite(std::make_shared<Sprite::Data>(Sprite::Data{.size = size, .picture = picture}));
}

}  // namespace

COMPONENT(MovieView)

void MovieView::SetFile(const std::string& name) {
    Stop();
    // The given extension is replaced: "intro.mp4" becomes "movies/intro.ogv".
    file = "movies/" + std::filesystem::path(name).replace_extension(".ogv").string();
}

void MovieView::Prepare() {
    Stop();
    status = Status::Preparing;
}

void MovieView::Play() {
    // After the end, too, Prepare has to come first.
    if (status != Status::Ready)
        return;
    status = Status::Playing;
    BeginPass();
}

void MovieView::Pause(bool pause) {
    if (status != Status::Playing)
        return;
    isPaused = pause;
    sound.Pause(pause);
}

void MovieView::Stop() {
    status = Status::Stopped;
    isPaused = false;
    sound.Stop();
}

void MovieView::OnUpdate() {
    try {
        if (status == Status::Preparing)
            Open();
        else if (status == Status::Playing && !isPaused)
            Advance();
    } catch (const DataError& error) {
        Stop();
        // Must follow Stop, which sets the status to Stopped.
        status = Status::Error;
        LogError(file + ": " + error.what());
    }
}

void MovieView::Open() {
    movie = std::make_shared<MovieStream>(Content::Read(file));
    soundtrack = movie->Soundtrack().empty() ? nullptr : SoundClip::Stream(movie->Soundtrack());
    // Otherwise Show could take frame 0 of the new movie for the one already shown.
    shown = -1;
    Show(0);
    status = Status::Ready;
}

void MovieView::Advance() {
    const MovieInfo& info = movie->Info();
    position += Time::realDelta;
    // At 30 frames a second, 1.5 seconds give frame 45; frames in between are skipped when updates
    // come slowly.
    if (position < info.Seconds())
        return Show(static_cast<int>(position * info.framesPerSecond));
    sound.Stop();
    if (loop)
        BeginPass();
    else
        status = Status::Ended;
}

// Pictures and sound begin together in each pass, so that they can't drift apart.
void MovieView::BeginPass() {
    position = 0;
    Show(0);
    if (soundtrack)
        sound = Sound::Play(soundtrack);
}

void MovieView::Show(int frame) {
    // Several updates can fall on one frame, which then needs no new sprite.
    if (std::exchange(shown, frame) == frame)
        return;
    const Sprite sprite = SpriteOf(movie->Frame(frame), movie->Info());
    // A RawImage takes precedence; without either component nothing is shown.
    if (auto* raw = node->Get<RawImage>())
        raw->sprite = sprite;
    else if (auto* image = node->Get<Image>())
        image->sprite = sprite;
}

}  // namespace engine
