#pragma once

#include <optional>

#include "data/api/IApiFailures.h"
#include "data/api/Presents.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/presents/PresentBoxNodeView.h"
#include "ui/dialogs/DoubleTabDialog.h"
#include "ui/dialogs/ModalObject.h"

class HomeSceneRootController;

namespace N7::Present {

// The present box, a dialog over home: what waits on the left tab, what was received on the right one. The
// presents are fetched at each opening; the history once, and then kept up to date here. Its node stands
// below that of home.
class PresentBoxDialogController : public engine::Component, public IApiFailures {
public:
    static constexpr size_t LimitCount = 20;  // with so many, more may wait behind the list

    engine::Ref<PresentBoxNodeView> presentBoxNode;  // the original of the rows
    MEMBERS(PresentBoxDialogController, Component, required(presentBoxNode))

    void Init();  // opens it

    // Of the lists: the box closes, and home tells the player.
    void ApiErrorCallback(const ErrorInfo& error) override;
    void ApiTimeoutCallback(const std::function<void()>& retry) override;

private:
    HomeSceneRootController& Home() const;
    void SetUp(ModalComponents& parts);
    void Close();

    // The lists load in this component's routines, one at a time.
    engine::Routine LoadFirst();
    void OnTab(PresentType tab);
    void SetLabels(PresentType tab);
    engine::Routine ReloadPresent(bool useCache);
    engine::Routine ReloadHistory();
    engine::Routine LoadHistory();
    void SetPresentNode(const Presents& gifts);
    Presents RemoveMaxItem(Presents presents);

    // Receipts run in the dialog's routines: a failed one leaves the box open.
    engine::Routine ProcessRequest(PresentData present, engine::Ref<engine::Button> pressed);
    engine::Routine TellOfEnd();
    engine::Routine ReceiveAll();
    void ReadAllAgain();
    void AfterReceipt(const Presents& received);
    void StoreData(const Presents& received);
    void StoreCard(const engine::Shared<Data::CardData>& card);
    void UpdateCache(const Presents& received);
    void AppearRecieves(const Presents& received);
    void ShowCombination();

    Modal presentModal;
    engine::Ref<UI::DoubleTabDialog> doubleTabDialog;
    PresentType shownTab = PresentType::Normal;
    std::optional<Presents> giftsCache, historyCache;
    bool isLimit = false;
    Presents notReceiveList;  // held back: the player has no room for them
    CardAutoCombineController::Compositions combiData;
};

}  // namespace N7::Present
