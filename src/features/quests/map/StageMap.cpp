/*
 * Lays the pages of a chapter side by side, links their stages into trees by NextId, and draws
 * from those trees the road on which the figure stands or walks. Show builds the pages first and
 * the trees second, since Find searches the pages for the target of a link. Arrange then places
 * the pages and takes the road and the figure from the new positions, and OnLateUpdate repeats it
 * when the width changes. The nodes of all trees lie in mapNodes and point to each other.
 */
#include "features/quests/map/StageMap.h"

#include "engine/scene/World.h"

using namespace N7::Data;

COMPONENT(StageMap)

namespace {

constexpr float SecondsOfAWalk = 0.5f;

}  // namespace

void StageMap::Show(const Episodes& episodes, int difficulty, int64_t layoutId, const Tap& tap) {
    Clear();
    for (const auto& episode : episodes) {
        MapContentItem* page = Instantiate(mapContentTemplate, mapContentTemplate->node->Parent());
        page->node->SetActive(true);
        page->Setup(*episode, difficulty, layoutId,
                    [tap, episode](const StageData& stage) { tap(stage, episode->Data); });
        stagePage.emplace_back(page);
    }
    // All pages must stand by now, as a link may lead from one page to a stage on another.
    for (const auto& page : stagePage)
        if (!page->Stages().empty())
            nodeHead.push_back(ConstructNode(*page->Stages().front(), nullptr));
    characterObject->SetAsLastSibling();
    Arrange();
}

// charaPos survives, so that Show puts the figure back on its stage if the new pages have it.
void StageMap::Clear() {
    for (const auto& page : std::exchange(stagePage, {}))
        Destroy(page->node);
    nodeHead.clear();
    mapNodes.clear();
    lineRenderer->stretches.clear();
    characterObject->SetActive(false);
}

// Each page is as wide as the screen, which may change.
void StageMap::OnLateUpdate() {
    if (!stagePage.empty() && node->Size().x != pageWidth)
        Arrange();
}

void StageMap::Arrange() {
    // With a width of 100, three pages have their centres at 50, 150 and 250.
    pageWidth = node->Size().x;
    float left = 0;
    for (const auto& page : stagePage) {
        page->node->SetAt({left + pageWidth / 2, 0});
        left += pageWidth;
    }
    // A hair wider, so that even a single page tells when it is pulled.
    pageScroll->GetContent()->SetSize({left + 0.5f, node->Size().y});
    lineRenderer->stretches.clear();
    for (const MapNode* head : nodeHead)
        DrawQuestLine(*head, nullptr);
    MoveChara(charaPos);
}

const StageMap::MapNode* StageMap::ConstructNode(QuestComponent& item, const MapNode* parent) {
    // A list keeps its elements in place while the recursion adds more, so references and pointers
    // to nodes hold.
    MapNode& made = mapNodes.emplace_back();
    made.item = &item;
    if (parent)
        made.nextNode.push_back(parent);
    QuestComponent* next = Find(item.NextId());
    // The tree ends at a link that leads back. Those above are not finished: they know only their parents.
    for (const MapNode* above = &made; above; above = above->nextNode.empty() ? nullptr : above->nextNode[0])
        if (above->item.get() == next)
            return &made;
    if (next)
        made.nextNode.push_back(ConstructNode(*next, &made));
    return &made;
}

// Stages are compared, not nodes: a tree that runs on into the next page has its own node for that
// page's first stage.
bool StageMap::IsStartingPoint(const MapNode& stage) const {
    return std::ranges::any_of(nodeHead, [&](const MapNode* head) { return head->item == stage.item; });
}

// Up to where the next tree begins, so that no stretch is paved twice.
void StageMap::DrawQuestLine(const MapNode& from, const MapNode* parent) {
    for (const MapNode* next : from.nextNode) {
        // The parent is among the neighbours too, and going back to it would pave the road twice.
        if (next == parent)
            continue;
        const QuestComponent& to = *next->item;
        lineRenderer->stretches.push_back({from.item->Position(), to.Position(), !to.IsLocked()});
        if (!IsStartingPoint(*next))
            DrawQuestLine(*next, &from);
    }
}

const MapContentItem* StageMap::Page(int page) const {
    return page >= 0 && page < std::ssize(stagePage) ? stagePage[page].get() : nullptr;
}

QuestComponent* StageMap::Find(int64_t stageId) const {
    for (const auto& page : stagePage)
        for (const auto& stage : page->Stages())
            if (stage->Id() == stageId)
                return stage.get();
    return nullptr;
}

std::optional<int> StageMap::PageOf(int64_t stageId) const {
    const QuestComponent* stage = Find(stageId);
    for (int page = 0; stage && page < std::ssize(stagePage); ++page)
        if (stage->node->IsBelow(stagePage[page]->node))
            return page;
    return {};
}

int64_t StageMap::NewestStage() const {
    int64_t newest = -1;
    for (const auto& page : stagePage)
        for (const auto& stage : page->Stages())
            if (newest < 0 || !stage->IsLocked())
                newest = stage->Id();
    return newest;
}

void StageMap::MoveChara(int64_t target) {
    // A walk still running would move the figure off again at its next step.
    walk.Kill();
    charaPos = target;
    const QuestComponent* stage = Find(target);
    characterObject->SetActive(stage != nullptr);
    if (stage)
        characterObject->SetAt(stage->Position());
}

void StageMap::WalkTo(int64_t target) {
    // Read before MoveChara, which jumps to the target and makes it charaPos at once; a change of
    // width during the walk therefore ends it at the target.
    const engine::Vec2 from = characterObject->At();
    MoveChara(target);
    const engine::Vec2 to = characterObject->At();
    characterObject->SetAt(from);
    walk = engine::Animate(this, SecondsOfAWalk, [this, from, to](float part) {
               characterObject->SetAt(MapRoad::PointOn(from, to, part));
           }).With(engine::Ease::Linear);
}
