/*
 * Follows a campaign link that was handed to the app. TakeEntry reads the link's two arguments,
 * Follow announces the move and posts them, and the reply names the target: a web address if there
 * is one, else a scene.
 */
#include "features/home/CampaignLink.h"

#include "app/device/Platform.h"
#include "app/device/UrlSchemeAction.h"
#include "data/api/APICallBack.h"
#include "data/api/Ask.h"
#include "data/api/Home.h"
#include "engine/base/Log.h"
#include "features/common/Destination.h"
#include "screens/ScenePathList.h"
#include "ui/dialogs/Dialog.h"

namespace N7::Home {

using Entities::CampaignEntity;

namespace {

// Gives an entry only for type "c" with at least two arguments; further ones are ignored. An empty
// type means that there is no link, so it is not logged.
std::optional<CampaignEntity::Request> TakeEntry() {
    std::optional<CampaignEntity::Request> entry;
    UrlSchemeAction::Perse([&](const std::string& type, const std::vector<std::string>& args) {
        if (type.empty())
            return;
        if (type != "c")
            engine::LogWarning("invalid scheme type : " + type);
        else if (args.size() < 2)
            engine::LogWarning(args.empty() ? "args empty" : "args less then 2");
        else
            entry = {args[0], args[1]};
    });
    return entry;
}

// Nobody knows whether an entry counted that was never answered, so it is not sent again.
void Tell(const Utils::APICallBack::ErrorInfo& error) {
    if (error.responseCode == 0)
        Utils::APICallBack::Timeout({});
    else
        Utils::APICallBack::Error(error);
}

}  // namespace

engine::Routine CampaignLink::Follow() {
    const auto entry = TakeEntry();
    if (!entry)
        co_return;
    co_await Notice("キャンペーン", "キャンペーンサイトへ移動します。")->SetDontDissmissOnTap(true);
    // Made only after the notice has been answered, and held until the routine ends, whichever
    // return it takes.
    const Busy busy;
    // Try hands a failure back in the reply instead of ending the routine, so that Tell can choose
    // the message.
    const auto reply = co_await AskPost<CampaignEntity>(*entry).Quietly().Try();
    if (!reply)
        co_return Tell(reply.error);
    const auto& campaign = reply->campaign;
    if (!campaign.transition_url.empty())
        co_return OpenWebAddress(campaign.transition_url);
    Scene::Destination::Open(Scene::ScenePathList::GetSceneInfo(campaign.transition_screen_kind));
}

void OpenWebAddress(const std::string& address) {
    // Addresses that do not begin with one of these two prefixes are dropped without a message.
    if (address.starts_with("http://") || address.starts_with("https://"))
        Platform::Current().OpenLink(address);
}

}  // namespace N7::Home
