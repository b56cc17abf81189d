#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "ui/dialogs/ModalComponent.h"

namespace N7::Entities {
struct QuestResult;
}

namespace N7::AutoPlay {

// A page of the tickets' result.
class AutoPlayResultBase : public engine::Component {
public:
    engine::Ref<engine::Node> content;
    engine::Template entry;  // of which it makes one below `content` for each thing that it tells
    MEMBERS(AutoPlayResultBase, Component, required(content, entry))

    virtual void OnInitialize(const Entities::QuestResult& result) = 0;
    // The entries spring up one after the other; those beyond the first screenful are simply there.
    void OnShow();
};

class AutoPlayResultGetCardExp : public AutoPlayResultBase {
public:
    MEMBERS(AutoPlayResultGetCardExp, AutoPlayResultBase)
    void OnInitialize(const Entities::QuestResult& result) override;
};

class AutoPlayResultGetReward : public AutoPlayResultBase {
public:
    MEMBERS(AutoPlayResultGetReward, AutoPlayResultBase)
    void OnInitialize(const Entities::QuestResult& result) override;
};

class AutoPlayResultGetItem : public AutoPlayResultBase {
public:
    engine::Ref<engine::Text> itemNumText;
    MEMBERS(AutoPlayResultGetItem, AutoPlayResultBase, required(itemNumText))
    void OnInitialize(const Entities::QuestResult& result) override;
};

// One thing that has grown or was found.
class AutoPlayResultEntry : public engine::Component {
public:
    engine::Ref<engine::Node> thumbnail, levelUp;
    engine::Ref<engine::Text> title, value, gain;
    MEMBERS(AutoPlayResultEntry, Component, thumbnail, levelUp, title, value, gain)
};

// What tickets have brought, page by page. It closes after the last one.
class AutoPlayResult : public engine::Component, public ModalBase {
public:
    std::vector<engine::Ref<AutoPlayResultBase>> viewList;
    engine::Ref<engine::Text> stageNumberText, stageText;  // chapter and episode
    MEMBERS(AutoPlayResult, Component, required(viewList, stageNumberText, stageText))
    ACTIONS(NextState)

    void Initialize(const Entities::QuestResult& result);
    void NextState();

private:
    void Setup();

    size_t page = 0;
};

}  // namespace N7::AutoPlay
