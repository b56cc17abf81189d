#include "app/device/WebPanel.h"

#include "app/device/Platform.h"
#include "app/device/UrlSchemeAction.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

COMPONENT(WebPanel)

namespace {

constexpr size_t LongestPage = 2 << 20;

// Scheme, host and port.
std::string_view SiteOf(std::string_view address) {
    return address.substr(0, address.find_first_of("/?#", address.find("://") + 3));
}

}  // namespace

WebPanel& WebPanel::CreateBelow(engine::Node& parent) {
    return *engine::Instantiate(engine::LoadTemplate("Layouts/Prefabs/Common/WebPanel"), &parent)
                .Get<WebPanel>();
}

void WebPanel::Load(const std::string& wanted, bool transparent) {
    if (call)
        call->Abort();
    address = wanted;
    background->SetActive(!transparent);
    showsTitle = !transparent;
    loading->SetActive(true);
    failed->SetActive(false);
    while (!content->Children().empty())
        engine::Destroy(content->Children().front());
    content->SetAt({content->At().x, 0});
    if (!address.starts_with("http://") && !address.starts_with("https://"))
        return Show({});
    call =
        engine::Http::Send({.url = address, .maxReply = LongestPage},
                           engine::WhenAlive(this, [this](const engine::HttpReply& reply) { Show(reply); }));
}

void WebPanel::LoadArticle(const std::string& wanted) {
    Load(wanted, !background->IsActive());
    showsTitle = true;
}

void WebPanel::Show(const engine::HttpReply& reply) {
    call.reset();
    loading->SetActive(false);
    failed->SetActive(reply.status != 200);
    if (reply.status != 200)
        return engine::LogWarning("the page " + address +
                                  " cannot be shown: " + std::to_string(reply.status));
    const PageText page = PageText::Read(reply.body, address);
    if (showsTitle && !page.title.empty())
        Add({PageText::Kind::Heading, page.title, ""});
    for (const auto& block : page.blocks)
        if (block.kind != PageText::Kind::Heading || block.text != page.title)
            Add(block);
    FitLines();
}

void WebPanel::Add(const PageText::Block& block) {
    const engine::Ref<engine::Node> originals[] = {heading, paragraph, item, link};
    engine::Node& copy = engine::Instantiate(*originals[static_cast<int>(block.kind)], content.get());
    copy.SetActive(true);
    copy.GetInChildren<engine::Text>(true)->text =
        (block.kind == PageText::Kind::Item ? "・" : "") + block.text;
    if (auto* button = copy.Get<engine::Button>())
        button->Clicked().Subscribe(&copy, [this, to = block.address] { Follow(to); });
}

// Takes a copy: the link goes with its page.
void WebPanel::Follow(std::string to) {
    if (const auto message = PageText::Message::Of(to)) {
        if (message->path == "close" && onCloseRequest)
            onCloseRequest();
        else if (onMessage)
            onMessage(*message);
    } else if (to.starts_with("verdane:")) {
        UrlSchemeAction::Receive(to);
    } else if (SiteOf(to) == SiteOf(address)) {
        LoadArticle(to);
    } else {
        Platform::Current().OpenLink(to);
    }
}

// Each piece becomes as high as its words need in the width there is.
void WebPanel::FitLines() {
    fittedWidth = content->Size().x;
    for (engine::Node* piece : content->Children())
        piece->SetSize({fittedWidth, piece->GetInChildren<engine::Text>(true)->PreferredHeight(fittedWidth)});
}

void WebPanel::OnLateUpdate() {
    if (content->Size().x != fittedWidth)
        FitLines();
}

void WebPanel::SetInsets(float top, float left, float bottom, float right) {
    const engine::Node& parent = *node->Parent();
    const engine::Vec2 screen = engine::Screen::Size();
    const engine::Vec2 lower = engine::ScreenToLocal(parent, {left, bottom});
    const engine::Vec2 upper = engine::ScreenToLocal(parent, {screen.x - right, screen.y - top});
    engine::Anchoring place;
    place.at = (lower + upper) / 2 - parent.LocalRect().Center();
    place.size = upper - lower;
    node->SetAnchoring(place);
}

void WebPanel::OpenInBrowser() {
    Platform::Current().OpenLink(address);
}

void WebPanel::OnDestroy() {
    if (call)
        call->Abort();
}
