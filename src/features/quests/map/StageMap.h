#pragma once

#include <list>

#include "features/quests/map/MapContentItem.h"
#include "features/quests/map/MapRoad.h"
#include "ui/lists/PageScroll.h"

// The pages of a chapter side by side, the road through them, and the figure on it.
class StageMap : public engine::Component {
public:
    using Episodes = std::vector<engine::Shared<N7::Data::EpisodeNode>>;
    using Tap = std::function<void(const N7::Data::StageData&, const N7::Data::EpisodeData&)>;

    engine::Ref<PageScroll> pageScroll;
    engine::Ref<MapContentItem> mapContentTemplate;
    engine::Ref<MapRoad> lineRenderer;
    engine::Ref<engine::Node> characterObject;
    MEMBERS(StageMap, Component, required(pageScroll, mapContentTemplate, lineRenderer, characterObject))

    // Builds all pages anew.
    void Show(const Episodes& episodes, int difficulty, int64_t layoutId, const Tap& tap);
    void Clear();

    const MapContentItem* Page(int page) const;  // null when there is none
    std::optional<int> PageOf(int64_t stageId) const;
    // The last stage that is open, else the first one; -1 on an empty map.
    int64_t NewestStage() const;

    void MoveChara(int64_t target);
    void WalkTo(int64_t target);

    void OnLateUpdate() override;

private:
    // A stage with its neighbours on the road: first the one that leads to it, if any, then those it leads
    // to.
    struct MapNode {
        engine::Ref<QuestComponent> item;
        std::vector<const MapNode*> nextNode;
    };

    const MapNode* ConstructNode(QuestComponent& item, const MapNode* parent);
    bool IsStartingPoint(const MapNode& stage) const;
    QuestComponent* Find(int64_t stageId) const;
    void Arrange();
    void DrawQuestLine(const MapNode& from, const MapNode* parent);

    std::vector<engine::Ref<MapContentItem>> stagePage;
    std::list<MapNode> mapNodes;
    std::vector<const MapNode*> nodeHead;  // a tree from the first stage of each page
    int64_t charaPos = 0;
    float pageWidth = 0;
    engine::Tween walk;
};
