#pragma once

#include <optional>

#include "engine/scene/Routine.h"
#include "features/exchange/BonusCardsDialog.h"
#include "features/exchange/ExchangeBoothView.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::ExchangeBooth {

// The exchange. It lies over home, which hands itself over, or over an event's map, with a BoothOfEvent.
class ExchangeRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<ExchangeBoothView> exchangeBoothView;
    MEMBERS(ExchangeRootController, GlobalNavSceneRootController, required(exchangeBoothView))
    ACTIONS(Unload, OpenDetail)

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    void Unload();
    void OpenDetail();

private:
    void CloseAtHomeDoor();
    void CloseTopmost();  // the filter, or the exchange
    engine::Routine InitItem(int64_t wantedEvent);
    engine::Routine ReloadItem(ExchangeBooth booth);
    engine::Routine Exchange(Offer offer, ExchangeBooth booth);
    engine::Routine ShowPointBonus();
    engine::Routine ShowEventBonus(ExchangeBooth booth);

    std::function<void()> onExchanged, onClose;  // for the screen below
    bool isClosing = false;
    // Asked for once in a visit.
    std::optional<std::vector<BonusCardData>> point_bonus_cards;
    std::optional<std::vector<Data::EventBonusCardData>> event_bonus_cards;
};

}  // namespace N7::ExchangeBooth
