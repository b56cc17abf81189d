/*
 * Plays a movie on a node made for it and removes that node afterwards. Play only starts the
 * preparation; OnUpdate then polls the view's status, begins when it is ready and closes at the
 * end or on an error.
 */
#include "app/movie/FullScreenMovie.h"

#include "engine/draw/Screen.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using Status = engine::MovieView::Status;

COMPONENT(FullScreenMovie)

void FullScreenMovie::Play(const std::string& name) {
    const auto* movie =
        engine::Instantiate(engine::LoadTemplate("Common/FullScreenMovie")).Get<FullScreenMovie>();
    movie->node->name = "FullScreenMovie";
    movie->view->SetFile(name);
    movie->view->Prepare();
}

void FullScreenMovie::Close() {
    engine::Destroy(node);
}

void FullScreenMovie::OnUpdate() {
    if (view->GetStatus() == Status::Ready)
        Begin();
    else if (view->GetStatus() == Status::Ended || view->GetStatus() == Status::Error)
        Close();
}

void FullScreenMovie::Begin() {
    const engine::MovieInfo info = view->Info();
    // A node 1280 units wide on a screen of 2560 pixels gives 0.5, so a movie 1920 pixels wide
    // takes 960 units.
    const float unitsPerPixel = node->Size().x / engine::Screen::Size().x;
    view->node->SetSize(engine::Vec2(info.dispWidth, info.dispHeight) * unitsPerPixel);
    view->Play();
}
