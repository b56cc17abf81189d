#pragma once

#include "app/time/DateTime.h"
#include "data/api/BillingPoints.h"
#include "data/api/Gacha.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Gacha::Top {

class ContainerManager;

// The screen of draws. Its data names the first page: a product's id, as number or text, or "friend" or
// "limited".
class GachaTopController : public GlobalNavSceneRootController {
public:
    engine::Ref<ContainerManager> rootContainer;
    MEMBERS(GachaTopController, GlobalNavSceneRootController, required(rootContainer))

    static GachaTopController& Of(const engine::Node& part);

    const std::vector<GachaProductData>& Gachas() const { return gachas; }
    const Entities::IABItemStatsEntity& IABItemStats() const { return points; }

    // What is on offer may have changed since: a new day brings free draws.
    bool IsOutdated() const;
    // All read balance and products anew.
    void ProcessGetGacha(Kind kind);
    void ProcessGetGacha(int64_t gachaid);
    // Shows the same product again, or the first of its kind when it is no longer on offer.
    void ProcessGetGacha(const GachaProductData& shown);
    void ProcessTransactionCreate(int64_t gachaid, const Lineup& data);

    void SetupTutorial();
    void SetupModalButton(engine::Node& button);

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override;  // the product that is shown
    void StartTutorial(const Tutorial::TutorialSendData&) override;

private:
    using Results = GachaTransactionUpdateEntity::Results;

    engine::Routine Setup(std::string wanted);
    engine::Routine CommonProcess(std::function<int()> firstPage);
    std::optional<int> PageOf(int64_t gachaid) const;
    int PageOf(Kind kind) const;
    engine::Routine Draw(int64_t gachaid, Lineup lineup);
    void OnCompleteGachaDraw(const Results& results, int64_t gachaid, const Lineup& lineup);
    engine::Routine BeginShow(GachaResultData drawn);
    bool SkipsShow(const GachaResultData& drawn, const Lineup& lineup) const;
    void ShowUI();

    std::vector<GachaProductData> gachas;
    DateTime listedAt;
    Entities::IABItemStatsEntity points;
    bool tutorialButtonFlg = false;
    bool hasDrawn = false;  // the screen is about to go
};

}  // namespace N7::Gacha::Top
