#pragma once

#include <optional>

#include "engine/scene/Routine.h"
#include "features/exchange/BonusCardsDialog.h"
#include "features/exchange/ExchangeBoothView.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::ExchangeBooth {

// The exchange. It lies over home, or over an event's map, with a BoothOfEvent.
class ExchangeRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<ExchangeBoothView> exchangeBoothView;
    MEMBERS(ExchangeRootController, GlobalNavSceneRootController, required(exchangeBoothView))
    ACTIONS(Unload, OpenDetail)

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override { return BoothInSight(); }
    bool LiesOverOthers() const override { return true; }
    void Unload();
    void OpenDetail();

private:
    // A booth, by its tab, or by its event: others may come and go.
    struct Sight {
        TabType tab = TabType::EXCHANGE_BOOTH;
        int64_t special_chapter_id = 0;
    };
    Sight BoothInSight() const;

    void CloseTopmost();  // the filter, or the exchange
    engine::Routine InitItem(Sight wanted);
    engine::Routine ReloadItem(ExchangeBooth booth);
    engine::Routine Exchange(Offer offer, ExchangeBooth booth);
    engine::Routine ShowPointBonus();
    engine::Routine ShowEventBonus(ExchangeBooth booth);

    // Asked for once in a visit.
    std::optional<std::vector<BonusCardData>> point_bonus_cards;
    std::optional<std::vector<Data::EventBonusCardData>> event_bonus_cards;
};

}  // namespace N7::ExchangeBooth
