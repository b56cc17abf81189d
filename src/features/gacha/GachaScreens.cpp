/*
 * Rebuilds the screen history as home, then the draws, then the last screen if it is another one,
 * and gives figures an endless float.
 */
#include "features/gacha/GachaScreens.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Gacha {

using Scene::ScenePathList;
using Scene::SceneTransfer;

void LeadBackThroughGachaTop() {
    // Doors open it by its bare name.
    const auto isGachaTop = [](const Scene::History& screen) {
        return engine::Scenes::IndexOf(screen.scenePath) == engine::Scenes::IndexOf(ScenePathList::Gacha);
    };
    auto& history = SceneTransfer::Histories();
    std::vector<Scene::History> way{{engine::LoadMode::Single, ScenePathList::Home},
                                    {engine::LoadMode::Additive, ScenePathList::Gacha}};
    // With the product that was shown there.
    if (const auto top = std::ranges::find_if(history.rbegin(), history.rend(), isGachaTop);
        top != history.rend()) {
        way.back().data = top->data;
        way.back().place = top->place;
    }
    // A last entry that is already the draws would only repeat the second step, so it is not added
    // again; another last entry stays on top as an additive step.
    if (!history.empty() && !isGachaTop(history.back())) {
        way.push_back(history.back());
        way.back().mode = engine::LoadMode::Additive;
    }
    history = std::move(way);
}

void Float(engine::Node& figure) {
    // The goal is fixed once, 20 above the height at the call.
    engine::SlideYTo(&figure, figure.At().y + 20, 1.2f)
        .With(engine::Ease::InOutQuad)
        .Looped(-1, engine::Loop::PingPong);
}

}  // namespace N7::Gacha
