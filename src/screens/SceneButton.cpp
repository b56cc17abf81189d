#include "screens/SceneButton.h"

#include "app/text/TextData.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/ScreenServices.h"
#include "engine/controls/Button.h"
#include "engine/scene/World.h"
#include "screens/SceneTransfer.h"

namespace N7::Scene {

using Sound::Conductor;
using Sound::SEList;

COMPONENT(SceneButton)

void SceneButton::OnStart() {
    if (sceneName.empty())
        sceneName = ScenePathList::GetScenePath(sortcuts);
    node->GetOrAdd<engine::Button>().Clicked().Subscribe(this, [this] { OnClick(); });
}

void SceneButton::OnClick() {
    if (SceneTransfer::SceneIsTransferring())
        return;
    if (sortcuts == ScenePathList::ShortCuts::Back || sceneName.empty()) {
        Conductor::PlaySE(SEList::system_se_cancel_button);
        SceneTransfer::Back();
    } else {
        Conductor::PlaySE(SEList::system_se_footer_button);
        const bool liesOver = sortcuts == ScenePathList::ShortCuts::Shop;
        if (IsOpen(sceneName))
            SceneTransfer::LoadSceneAdditive(sceneName, {}, data.empty() ? std::any() : std::any(data),
                                             !liesOver, liesOver);
    }
}

bool SceneButton::IsOpen(const std::string& scene) {
    if (engine::Scenes::IndexOf(scene) >= 0)
        return true;
    Utils::ScreenServices::Current().showDialog({
        .layout = "Layouts/Prefabs/Modal/GenericMsgBoxOk",
        .title = Utils::TextData::Get(Utils::TextData::IDs::Notice).text,
        .label = "準備中です",
        .urgent = false,
        .particles = false,
    });
    return false;
}

}  // namespace N7::Scene
