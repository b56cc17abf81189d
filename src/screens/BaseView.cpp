/*
 * Wraps a view into a frame that can be faded, made untouchable and told of its fate as one page.
 * SetupPageView builds the frame and copies the view's settings to it; when the frame starts, it
 * registers for the back key if it keeps a history. TellAppear and TellDissapear pass the news to
 * the handlers on the nodes below, from a list that is gathered once.
 */
#include "screens/BaseView.h"

#include "app/text/Format.h"
#include "engine/controls/EventSystem.h"
#include "engine/scene/World.h"
#include "screens/BackKeyManager.h"
#include "screens/Neighbours.h"

namespace N7::View {

COMPONENT(BaseView)
COMPONENT(PageView)
COMPONENT(PageFade)

engine::Tween PageFade::Animate(PageView& window) {
    // Set at once, so that the page does not show its old alpha before the tween begins.
    window.baseCanvasGroup->alpha = from;
    return engine::FadeTo(window.baseCanvasGroup, to, seconds);
}

// Builds an id from the names of node and parent, the class without its namespaces and the scene's
// index. A node Shop below Root with a BaseView in scene 2 gives "ShopRoot-BaseView-2", and with
// idx 3 "ShopRoot-BaseView-2 id-3".
std::string BaseView::GetDefaultId(int idx) const {
    const auto* type = engine::ComponentType::Of(*this);
    std::string_view className = type ? type->fullName : "BaseView";
    if (const size_t colons = className.rfind("::"); colons != std::string_view::npos)
        className.remove_prefix(colons + 2);
    const engine::Scene* scene = node->GetScene();
    const std::string parent = node->Parent() ? node->Parent()->name : "parent";
    const std::string id = Format("{0}{1}-{2}-{3}", node->name, parent, className, scene ? scene->index : -1);
    return idx == 0 ? id : id + " id-" + std::to_string(idx);
}

PageView* BaseView::SetupPageView() {
    // Must come before the frame is made: afterwards the node's parent is the frame, and the
    // default id would differ.
    if (windowId.Id.empty())
        windowId.Id = GetDefaultId(0);
    if (!pagingEnable)
        return pageView.get();
    // The frame takes the view's place among its siblings, so the drawing order stays, and also
    // its anchoring; the view is then stretched over the whole frame and keeps only its pivot.
    const int place = node->SiblingIndex();
    engine::Node& frame = engine::CreateNode("[parent]+" + node->name, node->Parent());
    frame.SetAnchoring(node->GetAnchoring());
    frame.SetSiblingIndex(place);
    node->SetParent(&frame);
    node->SetAnchoring({{0, 0}, {1, 1}, node->GetAnchoring().pivot, {}, {}});
    auto& view = frame.GetOrAdd<View::PageView>();
    view.pageId = windowId.Id;
    view.transitionType = transitionType;
    // Has to be set before the frame starts, because OnStart reads it just once.
    view.history = history;
    view.baseView = this;
    pageView = &view;
    return &view;
}

void PageView::OnCreate() {
    baseCanvasGroup = &node->GetOrAdd<engine::CanvasGroup>();
}

void PageView::OnStart() {
    if (history)
        AddHistory();
}

void PageView::AddHistory() {
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node,
        [this] {
            // An open dialog comes before the page, and with an empty stack the key is left to
            // others or to the screen's own way back.
            return Controller && !Controller->IsStackEmpty() && !Scene::Neighbours::Instance().HasDialog();
        },
        [this] { Controller->PopWindow(); });
}

const std::vector<engine::Ref<engine::Node>>& PageView::GetChildrens() {
    // A flag and not the empty list marks the walk as done, so a page with nothing below it is not
    // walked again.
    if (!std::exchange(cached, true))
        engine::Visit(*node, true, [&](engine::Node& below) {
            if (&below != node)
                cacheLibrary.emplace_back(&below);
            return false;
        });
    return cacheLibrary;
}

namespace {

// A page may go while its parts are told.
template <class Handler, class Call>
void TellAll(std::vector<engine::Ref<engine::Node>> nodes, Call call) {
    // The list is a copy of its own and outlasts the page; each node is tested just before its
    // turn, since an earlier handler may have removed it.
    for (const auto& node : nodes)
        if (node)
            for (Handler* handler : node->GetAll<Handler>())
                if (auto* component = dynamic_cast<engine::Component*>(handler); component->IsAlive())
                    engine::TellGuarded(*component, [&] { call(*handler); });
}

}  // namespace

void PageView::TellAppear(const std::any& data) {
    TellAll<IPageViewOnAppear>(GetChildrens(), [&](IPageViewOnAppear& part) { part.OnAppearWindow(data); });
}

void PageView::TellDissapear() {
    TellAll<IPageViewOnDissapear>(GetChildrens(),
                                  [](IPageViewOnDissapear& part) { part.OnDissapearWindow(); });
}

}  // namespace N7::View
