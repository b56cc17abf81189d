/*
 * Sees to it that header and footer are there before a screen's own loading goes on. With a header
 * present it goes on at once; otherwise the first screen starts both loads, and those that come
 * meanwhile wait on the same subject. The same base notices a new game day, and the cut-in screen
 * adds a panel that slides in and out.
 */
#include "screens/GlobalNavSceneRootController.h"

#include "app/text/TextIds.h"
#include "data/api/APICallBack.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Tween.h"
#include "screens/GameDay.h"
#include "screens/Neighbours.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

using N7::Scene::Neighbours;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Utils::TextData;

namespace {

// Screens that start together wait for one header and footer.
engine::Global<std::optional<engine::Subject<>>> loading;

}  // namespace

void GlobalNavSceneRootController::OnLoaded(const std::any& data) {
    SetEventSystem(false);
    auto& neighbours = Neighbours::Instance();
    if (neighbours.header) {
        neighbours.header->Show(true);
        SceneRootController::OnLoaded(data);
        return;
    }
    // An empty optional means that no load is running; whoever fills it has to start one.
    const bool first = !*loading;
    if (first)
        loading->emplace();
    (*loading)->Subscribe(this, [this, data, &neighbours] {
        SceneRootController::OnLoaded(data);
        // If the header did not come, the screen has still been loaded and works without it.
        if (!neighbours.header)
            return;
        neighbours.header->Root().SetWorldCamera();
        // Taken out before the call, so it runs only once and may set a new one.
        if (const auto then = std::exchange(onLoadedHeader, {}))
            then();
        if (neighbours.footer)
            neighbours.footer->Root().SetWorldCamera();
    });
    if (!first)
        return;
    const auto header = SceneTransfer::LoadSceneAdditiveRx(nullptr, ScenePathList::Header, {}, false, true);
    const auto footer =
        SceneTransfer::LoadSceneAdditiveRx(neighbours.footer.get(), ScenePathList::Footer, {}, false, true);
    // Waits for both scenes, so no screen goes on with the header alone while the footer is still
    // loading.
    Zip(header, footer).Subscribe(nullptr, [](engine::Scene* loaded, engine::Scene*) {
        if (loaded)
            engine::Scenes::SetActive(loaded);
        // Taken out first: a screen that starts from now on finds the header, or tries again.
        const auto waiting = std::exchange(*loading, {});
        waiting->Send();
    });
}

bool GlobalNavSceneRootController::CheckUpdateDate() {
    // The old time must be read before the next line renews it; the other way round, now would be
    // compared with now and no change ever found. As it is renewed in any case, the next call on
    // the same day returns true.
    const bool isNewDay = N7::Scene::GameDay::HasChanged();
    UserManager::IData().UpdateTimeStamp = DateTime::Now();
    // A tutee logs in anew at the end of the tutorial, and could not answer below the pointer.
    if (!isNewDay || N7::Utils::ScreenServices::Current().IsTutee())
        return true;
    N7::Utils::ScreenServices::Current().showDialog({
        .layout = "Layouts/Prefabs/Modal/GenericMsgBoxOk",
        .title = TextData::Get(TextData::IDs::ChangedDate).text,
        .label = TextData::Get(TextData::IDs::Return_Title_2).text,
        .onOk = N7::Utils::APICallBack::AssertToTitle,
        .urgent = false,
    });
    return false;
}

namespace N7::Scene {

COMPONENT(CutinSceneRootController)

void CutinSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    const engine::Vec3 rest = panel->Position();
    // Starts at x 100 and slides within half a second to the x it had in the layout; y and z stay.
    panel->SetPosition({100, rest.y, rest.z});
    MoveXTo(panel, rest.x, 0.5f);
}

void CutinSceneRootController::OnUnload(TRANSITION_TYPE kind) {
    // The real unloading waits until the panel is out, or it would vanish at once; if the screen
    // goes earlier, the callback is dropped.
    MoveXTo(panel, 1000, 0.5f).OnComplete(engine::WhenAlive(this, [this, kind] {
        SceneRootController::OnUnload(kind);
    }));
}

}  // namespace N7::Scene
