/*
 * Leads from one page to another when its button is clicked, and on the way may hand the target a
 * web address. DoAction settles the pages, OpenUrl completes the address and gives it to the
 * browser or the target page, and the screen then switches unless the browser was used.
 */
#include "screens/PageViewButton.h"

#include "app/device/Platform.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Title.h"
#include "data/player/UserGameData.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/io/Http.h"
#include "screens/BaseView.h"
#include "screens/SceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::View {

COMPONENT(PageViewButton)

void PageViewButton::OnStart() {
    node->GetOrAdd<engine::Button>().Clicked().Subscribe(this, [this] { DoAction(); });
}

void PageViewButton::DoAction() {
    // Sounds even when there is no target and nothing else follows.
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
    if (!targetPage)
        return;
    auto* const screen = Scene::SceneTransfer::GetSceneRootController(node->GetScene());
    // Without an own page the switch is still made, with null as the page it comes from.
    const auto* const self = selfPage ? selfPage->Get<BaseView>() : nullptr;
    const auto* const target = targetPage->Get<BaseView>();
    if (!target) {
        engine::LogWarning("To Page [" + targetPage->name + ":] dont have PageView component");
        return;
    }
    // Both may be set; the address of the label is then handed over second.
    if (!targetURL.empty())
        OpenUrl(targetURL, "");
    if (!targetUrlLabel.empty())
        OpenUrl(Entities::ArticleEntity::GetURL(targetUrlLabel), targetUrlLabel);
    // With the browser the player stays on the page he is on.
    if (!openBrowser && screen)
        screen->SwitchWindow(target->windowId.Id, self ? self->pageView.get() : nullptr);
}

void PageViewButton::OpenUrl(std::string url, std::string_view label) {
    if (url.empty())
        return;
    // Joined with & if the address already has a query: "page?x=1" becomes "page?x=1&uid=...", and
    // "page" becomes "page?uid=...". The code is encoded so that its characters cannot break the
    // query.
    if (addUserIdToUrl && LocalData::UserGameData::Instance().IsLoaded())
        url += (url.find('?') == std::string::npos ? "?uid=" : "&uid=") +
               engine::EncodeUrl(LocalData::UserGameData::Instance().UserCode);
    if (openBrowser) {
        Platform::Current().OpenLink(url);
    } else if (auto* page = targetPage->Get<IWebPage>()) {
        using IDs = Utils::TextData::IDs;
        page->SetPage(url, label == Entities::ArticleEntity::ArticleInfo::Terms ? IDs::Menu_Support_TermOfUse
                                                                                : IDs::Help);
    }
}

}  // namespace N7::View
