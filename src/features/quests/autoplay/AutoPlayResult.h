#pragma once

#include <vector>

#include "features/quests/result/ItemPanel.h"
#include "features/quests/result/TeamPanel.h"
#include "ui/dialogs/ModalComponent.h"

namespace N7::AutoPlay {

namespace Panels = Battle::BattleResult::UI;

// What the pages tell.
struct ResultParam {
    std::string chapterName, episodeName;
    Battle::BattleResult::BattleResultParameter BattleResultParam;
    bool hasCombining = false;  // duplicates have raised cards, which is still to be shown
};

// A page of the tickets' result.
class AutoPlayResultBase : public engine::Component {
public:
    MEMBERS(AutoPlayResultBase, Component)

    virtual void OnInitialize(const ResultParam& param) = 0;
    virtual void OnShow() = 0;
    virtual void OnFinalize() {}
};

class AutoPlayResultGetCardExp : public AutoPlayResultBase {
public:
    engine::Ref<Panels::AutoPlayResultTeamPanelController> teamResultCtr;
    MEMBERS(AutoPlayResultGetCardExp, AutoPlayResultBase, required(teamResultCtr))

    void OnInitialize(const ResultParam& param) override;
    void OnShow() override { teamResultCtr->Play(); }
    void OnFinalize() override { teamResultCtr->End(); }
};

class AutoPlayResultGetReward : public AutoPlayResultBase {
public:
    engine::Ref<Panels::BattleResultItemPanelController> itemResultCtr;
    MEMBERS(AutoPlayResultGetReward, AutoPlayResultBase, required(itemResultCtr))

    void OnInitialize(const ResultParam& param) override;
    void OnShow() override;
    void OnFinalize() override { itemResultCtr->End(); }
};

// Opens the boxes that the page before it has set up.
class AutoPlayResultGetItem : public AutoPlayResultBase {
public:
    float WaitNext = 1.2f;
    engine::Ref<Panels::BattleResultItemPanelController> itemResultCtr;
    engine::Ref<engine::Text> itemNumText;
    engine::Ref<engine::Button> nextButton;
    MEMBERS(AutoPlayResultGetItem, AutoPlayResultBase, WaitNext,
            required(itemResultCtr, itemNumText, nextButton))

    void OnInitialize(const ResultParam& param) override;
    void OnShow() override { Start(OpenBoxes()); }
    void ShowOpened();

private:
    engine::Routine OpenBoxes();

    bool hasCombining = false;
};

// What tickets have brought, page by page. It closes with a yes after the last one, and with a no on that
// page when it makes way for the combining, which lies below dialogs.
class AutoPlayResult : public engine::Component, public ModalBase {
public:
    enum class ResultState { CardExp, Reward, Item, End };

    std::vector<engine::Ref<AutoPlayResultBase>> viewList;  // by state
    engine::Ref<engine::Text> stageNumberText, stageText;
    engine::Ref<engine::Button> nextButton;
    MEMBERS(AutoPlayResult, Component, required(viewList, stageNumberText, stageText, nextButton))

    void Initialize(const ResultParam& param);
    void ReturnToItems();  // after Initialize: the last page, as it was left
    void NextState();

    void OnStart() override;

private:
    AutoPlayResultBase& Page() const { return *viewList.at(static_cast<size_t>(resultState)); }
    void ShowOnlyPage();

    ResultState resultState = ResultState::CardExp;
};

}  // namespace N7::AutoPlay
