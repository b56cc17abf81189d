#pragma once

#include "data/player/StoryData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "features/quests/map/StageLinks.h"
#include "ui/widgets/BaseImageChanger.h"

// A stage on the map.
class QuestComponent : public engine::Component {
public:
    engine::Ref<engine::Button> background;
    engine::Ref<N7::Utils::ImageSwapper> starItem;
    engine::Ref<engine::Image> scenarioItem, attackRestrictionsWarning;
    engine::Ref<engine::Node> stageDifficultyBase, pointer;
    engine::Ref<engine::Text> stageDifficultyText, title;
    engine::Ref<engine::Node> lockIcon, skipIcon;  // tickets can't be used yet, or can
    MEMBERS(QuestComponent, Component,
            required(background, starItem, scenarioItem, attackRestrictionsWarning, stageDifficultyBase,
                     pointer, stageDifficultyText, title, lockIcon, skipIcon))

    static QuestComponent& CreateItem(engine::Node& parent);
    // `next`: the stage to which the road leads on; 0 for none.
    void SetupWithData(const N7::Data::StageData& stage, int64_t next, int64_t layoutId, bool isNew);

    int64_t Id() const { return id; }
    int64_t NextId() const { return nextId; }
    bool IsLocked() const { return !background->interactable; }
    // From the left end of all pages, and from their middle.
    engine::Vec2 Position() const { return node->At() + node->Parent()->At(); }

private:
    int64_t id = 0, nextId = 0;
};
