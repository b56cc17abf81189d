#pragma once

#include "features/common/CardDetailParts.h"
#include "features/common/CardThumbnail.h"
#include "features/common/PaymentInfoView.h"
#include "features/growth/enhancement/CardInfoView.h"
#include "features/growth/enhancement/EnhancementModels.h"
#include "features/growth/enhancement/ItemSelector.h"
#include "ui/dialogs/ModalObject.h"
#include "ui/widgets/BasePage.h"

namespace N7::Card {
class CardEnhancementSceneRootController;
}

namespace N7::Card::Enhancement {

class ResultPage;

// The player says how many bowls, sees what they will do and cost, and orders them. Its data is a Model.
class ItemSettingPage : public BasePage {
public:
    using Model = SettingModel;

    engine::Ref<CardThumbnail> card;
    engine::Ref<CardNameDisplay> cardName;
    engine::Ref<CardInfoView> cardInfo;
    engine::Ref<ItemSelector> itemSelector;
    engine::Ref<PaymentInfoView> paymentInfo;
    engine::Ref<engine::Button> submit;
    engine::Template confirmTemplate, resultModal;
    int canUseNum = 0;  // the count must be above it
    MEMBERS(ItemSettingPage, BasePage,
            required(card, cardName, cardInfo, itemSelector, paymentInfo, submit, confirmTemplate,
                     resultModal),
            canUseNum)
    ACTIONS(Submit)

    void Submit() { Start(AskAndOrder()); }
    void ShowResult(const ResultModel& result);
    void SetTutorial();

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

private:
    CardEnhancementSceneRootController& Controller() const;
    int Cost() const;
    void ShowCard();
    void ShowItem();
    void TakeCurrentRecords();
    void Renew();
    void OnUpdateItemNum();
    // Limits the count, and gives the level that it leads to.
    Data::Row<Data::MasterCardLevelData> ValidUseItem();
    engine::Routine AskAndOrder();
    void StartProcess(int quantity);
    void SetupResult(ResultPage& page, const ResultModel& result);
    void TransFamilityDetail(const ResultModel& result);

    Model model;
    Modal resultDialog;
};

}  // namespace N7::Card::Enhancement
