/*
 * Shows a web page as a column of nodes copied from template originals. Load clears the panel and
 * requests the page; Show turns the reply into blocks, Add makes a piece of each and may request
 * its picture, and FitLines sizes the pieces to the content's width. Pictures arrive later and
 * mark that width as stale, so that OnLateUpdate fits the pieces again. A clicked link goes to
 * Follow, which tells apart messages, game links, pages of the same site and the rest.
 */
#include "app/device/WebPanel.h"

#include "app/device/Platform.h"
#include "app/device/UrlSchemeAction.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

COMPONENT(WebPiece)
COMPONENT(WebPanel)

namespace {

constexpr size_t LongestPage = 2 << 20, LargestPicture = 8 << 20;

// Scheme, host and port.
std::string_view SiteOf(std::string_view address) {
    // The search starts behind the scheme's "://", or its slashes would end the site at once. An
    // address without path, query or fragment is its own site.
    return address.substr(0, address.find_first_of("/?#", address.find("://") + 3));
}

}  // namespace

void WebPiece::Fill(const PageText::Block& block) {
    // The bullet depends on whether the original has a slot for a picture, not on whether a
    // picture has arrived.
    if (words)
        words->text = (block.kind == PageText::Kind::Item && !picture ? "・" : "") + block.text;
    if (date)
        date->text = block.date;
    if (lead)
        lead->text = block.lead;
}

void WebPiece::ShowPicture(engine::Sprite sprite) {
    picture->sprite = std::move(sprite);
    picture->node->SetActive(true);
}

void WebPiece::Fit(float width) {
    // The new width goes in first, since the height that the words need is measured at the width
    // of their node. With a least height of 40, a words node 30 high and text that needs 50, the
    // piece becomes 40 + 20 = 60 high.
    node->SetSize({width, least.y});
    float height = least.y;
    if (words)
        height += std::max(0.f, words->PreferredHeight(words->node->Size().x) - words->node->Size().y);
    // This replaces the height found for the words: a picture of 400 by 200 on a page 300 wide
    // makes the piece 150 high.
    if (widePicture && picture->sprite)
        height = width * picture->sprite.Size().y / picture->sprite.Size().x;
    node->SetSize({width, height});
}

WebPanel& WebPanel::CreateBelow(engine::Node& parent) {
    return *engine::Instantiate(engine::LoadTemplate("Layouts/Prefabs/Common/WebPanel"), &parent)
                .Get<WebPanel>();
}

void WebPanel::Load(const std::string& wanted, bool transparent, bool namesIt) {
    // Replies still under way belong to the previous page and must not land in the new one.
    AbortCalls();
    address = wanted;
    background->SetActive(!transparent);
    showsTitle = !namesIt;
    loading->SetActive(true);
    failed->SetActive(false);
    // Relies on Destroy taking the node out of Children at once; otherwise the loop would not end.
    while (!content->Children().empty())
        engine::Destroy(content->Children().front());
    content->SetAt({content->At().x, 0});
    // Other schemes are not requested. The empty reply takes the usual way through Show, which
    // brings up the failure sign for a status other than 200.
    if (!address.starts_with("http://") && !address.starts_with("https://"))
        return Show({});
    call =
        engine::Http::Send({.url = address, .maxReply = LongestPage},
                           engine::WhenAlive(this, [this](const engine::HttpReply& reply) { Show(reply); }));
}

void WebPanel::LoadArticle(const std::string& wanted) {
    // The ground is read back from the background's present state. As namesIt falls back to false,
    // an article shows its title even when the page before it did not.
    Load(wanted, !background->IsActive());
}

void WebPanel::Show(const engine::HttpReply& reply) {
    call.reset();
    loading->SetActive(false);
    failed->SetActive(reply.status != 200);
    if (reply.status != 200)
        return engine::LogWarning("the page " + address +
                                  " cannot be shown: " + std::to_string(reply.status));
    const PageText page = PageText::Read(reply.body, address);
    // A heading equal to the title counts as the title. It keeps Show from adding a second one,
    // and it is dropped when the board already names the page.
    const auto isTitle = [&](const PageText::Block& block) {
        return block.kind == PageText::Kind::Heading && block.text == page.title;
    };
    if (showsTitle && !page.title.empty() && std::ranges::none_of(page.blocks, isTitle))
        Add({PageText::Kind::Heading, page.title, ""});
    for (const auto& block : page.blocks)
        if (showsTitle || !isTitle(block))
            Add(block);
    FitLines();
}

void WebPanel::Add(const PageText::Block& block) {
    // Indexed by the block's kind, so the order has to follow PageText::Kind. Only links and items
    // with a picture use other originals.
    const engine::Ref<engine::Node> originals[] = {heading, paragraph, item, link, picture};
    const bool isPictured = !block.picture.empty();
    const auto& original = isPictured && block.kind == PageText::Kind::Link ? news
                           : isPictured && block.kind == PageText::Kind::Item
                               ? prize
                               : originals[static_cast<int>(block.kind)];
    engine::Node& copy = engine::Instantiate(*original, content.get());
    copy.SetActive(true);
    WebPiece& piece = *copy.Get<WebPiece>();
    piece.Fill(block);
    if (isPictured && piece.picture)
        LoadPicture(piece, block.picture);
    // The lambda keeps its own copy of the address, as the parsed page is gone once Show returns.
    if (auto* button = copy.Get<engine::Button>())
        button->Clicked().Subscribe(&copy, [this, to = block.address] { Follow(to); });
}

// Those of other sites are left out: no stranger learns who reads the page.
void WebPanel::LoadPicture(WebPiece& piece, const std::string& from) {
    if (SiteOf(from) != SiteOf(address))
        return;
    // The piece is held by a Ref and tested when the reply comes, because the panel can outlive
    // its pieces.
    const auto show = [this, piece = engine::Ref<WebPiece>(&piece), from](const engine::HttpReply& reply) {
        if (!piece || reply.status != 200)
            return;
        try {
            piece->ShowPicture(engine::Sprite::FromFile(reply.body));
            // No longer matches the content's width, so the next OnLateUpdate fits every piece
            // again, now with the picture's proportions.
            fittedWidth = 0;
        } catch (const engine::DataError& error) {
            engine::LogWarning("the picture " + from + " cannot be shown: " + error.what());
        }
    };
    pictureCalls.push_back(
        engine::Http::Send({.url = from, .maxReply = LargestPicture}, engine::WhenAlive(this, show)));
}

// Takes a copy: the link goes with its page.
void WebPanel::Follow(std::string to) {
    // Messages and game links are sorted out before sites are compared. A close message goes to
    // onMessage like the others when no onCloseRequest is set.
    if (const auto message = PageText::Message::Of(to)) {
        if (message->path == "close" && onCloseRequest)
            onCloseRequest();
        else if (onMessage)
            onMessage(*message);
    } else if (to.starts_with("verdane:")) {
        // Only stores the link; it is followed when UrlSchemeAction::Perse is called.
        UrlSchemeAction::Receive(to);
    } else if (SiteOf(to) == SiteOf(address)) {
        LoadArticle(to);
    } else {
        Platform::Current().OpenLink(to);
    }
}

void WebPanel::FitLines() {
    fittedWidth = content->Size().x;
    for (engine::Node* piece : content->Children())
        piece->Get<WebPiece>()->Fit(fittedWidth);
}

void WebPanel::OnLateUpdate() {
    if (content->Size().x != fittedWidth)
        FitLines();
}

void WebPanel::SetInsets(float top, float left, float bottom, float right) {
    const engine::Node& parent = *node->Parent();
    // Heights count from the bottom of the screen. On a screen of 1000 by 800, insets of 100 at
    // the top, 50 left, 20 at the bottom and 50 right give the corners (50, 20) and (950, 700).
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

void WebPanel::AbortCalls() {
    if (call)
        call->Abort();
    // The member is emptied before the first Abort, so nothing that an Abort sets off can change
    // the list being walked through.
    for (engine::HttpCall& one : std::exchange(pictureCalls, {}))
        one.Abort();
}

void WebPanel::OnDestroy() {
    AbortCalls();
}
