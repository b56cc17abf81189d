#include "screens/SceneButton.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/controls/Button.h"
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
        SceneTransfer::LoadSceneAdditive(sceneName, {}, data.empty() ? std::any() : std::any(data), !liesOver,
                                         liesOver);
    }
}

}  // namespace N7::Scene
