/*
 * Plays a movie in the picture of a node that is part of a screen. Creator readies the target and
 * adds a Player to it; OnStart then adds the view and prepares the file, and each frame OnUpdate
 * checks whether AutoPlay may begin. MovieName is read only in OnStart, so it has to be set before
 * that. Size and Loop are read in Play.
 */
#include "app/movie/InterfaceMovie.h"

#include "app/Config.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/RawImage.h"

namespace N7::Movie {

using pemmit::Movie::PlaySize;
using Status = engine::MovieView::Status;

COMPONENT(Player)

namespace {

constexpr engine::Vec2 Resolution = Config::SystemConfig::Resolution;

void PutBackScreenBehind(engine::Node& target) {
    engine::Node& back = engine::CreateNode(Creator::BackScreenName, target.Parent());
    back.SetAnchoring({.size = Resolution});
    back.Add<engine::Image>().color = {0, 0, 0, 1};
    // Siblings are drawn in order, so the target goes last to lie in front of the black node.
    target.SetAsLastSibling();
}

}  // namespace

pemmit::Movie::PlayerBase& Creator::AddMovieComponent(engine::Node& target) {
    if (target.Parent())
        PutBackScreenBehind(target);
    if (!target.Get<engine::Graphic>())
        target.Add<engine::RawImage>();
    return target.Add<Player>();
}

void Player::OnStart() {
    if (!Target)
        return;
    view = &Target->Add<engine::MovieView>();
    view->SetFile(MovieName);
    view->Prepare();
}

void Player::OnUpdate() {
    if (!AutoPlay || !IsReady())
        return;
    engine::LogInfo("AutoPlay()");
    Play();
}

bool Player::IsReady() {
    return Is(Status::Ready);
}

void Player::Play() {
    // A call that comes too early is dropped and not remembered; callers wait for IsReady or set
    // AutoPlay.
    if (!IsReady())
        return;
    if (Size == PlaySize::FitMovie)
        FitMovieSize();
    else if (Size == PlaySize::ExpandByScreen)
        ExpandByScreen();
    else if (Size == PlaySize::ShrinkByScreen)
        ShrinkByScreen();
    view->loop = Loop;
    view->Play();
}

void Player::Stop() {
    if (Is(Status::Playing))
        view->Stop();
}

void Player::Pause() {
    if (Is(Status::Playing))
        view->Pause(true);
}

void Player::Resume() {
    if (Is(Status::Playing))
        view->Pause(false);
}

void Player::FitMovieSize() {
    if (KnowsSize())
        Target->SetSize(engine::Vec2(view->Info().width, view->Info().height));
}

void Player::ExpandByScreen() {
    if (!KnowsSize())
        return;
    const engine::MovieInfo info = view->Info();
    // Keeps the movie's proportions: if the reference width were 1000, a movie of 1920 by 1080
    // would become 1000 by 562.5.
    Target->SetSize({Resolution.x, Resolution.x / info.dispWidth * info.dispHeight});
    engine::Node* back = nullptr;
    // Relies on the visit ending at the first true, since another node would set back to null
    // again. The node is destroyed only after the visit, not while the nodes are being walked
    // through.
    engine::VisitAll(false, [&](engine::Node& each) {
        back = each.name == Creator::BackScreenName ? &each : nullptr;
        return back != nullptr;
    });
    if (back)
        engine::Destroy(back);
}

void Player::ShrinkByScreen() {
    if (!KnowsSize())
        return;
    const engine::MovieInfo info = view->Info();
    Target->SetSize({Resolution.y / info.dispHeight * info.dispWidth, Resolution.y});
}

}  // namespace N7::Movie
