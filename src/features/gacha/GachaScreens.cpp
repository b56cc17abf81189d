#include "features/gacha/GachaScreens.h"

#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Gacha {

using Scene::ScenePathList;
using Scene::SceneTransfer;

void LeadBackThroughGachaTop() {
    const std::string next = SceneTransfer::LatestScenePath();
    SceneTransfer::ClearHistory();
    SceneTransfer::PushHistory(ScenePathList::Home, engine::LoadMode::Single);
    SceneTransfer::PushHistory(ScenePathList::Gacha, engine::LoadMode::Additive);
    // Doors open it by its bare name.
    if (engine::Scenes::IndexOf(next) != engine::Scenes::IndexOf(ScenePathList::Gacha))
        SceneTransfer::PushHistory(next, engine::LoadMode::Additive);
}

void Float(engine::Node& figure) {
    engine::SlideYTo(&figure, figure.At().y + 20, 1.2f)
        .With(engine::Ease::InOutQuad)
        .Looped(-1, engine::Loop::PingPong);
}

}  // namespace N7::Gacha
