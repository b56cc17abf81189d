#pragma once

#include <optional>
#include <vector>

#include "data/rules/DeckConstants.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Deck {

// The screen on which parties are formed. The sortie hands it the stage's row of MasterBattleLimitEntries.
class DeckRootController : public GlobalNavSceneRootController {
public:
    MEMBERS(DeckRootController, GlobalNavSceneRootController)

    // Null when the node stands on another screen.
    static DeckRootController* Of(const engine::Node& part);

    // The characters that the stage allows; none: the screen was not opened for a stage with a limit.
    const std::optional<std::vector<int32_t>>& EnableCharaIds() const { return enableCharaIds; }

    // The party in sight, and the pair that is being changed, as the pages tell it.
    struct Sight {
        struct Pair {
            DeckConstants::EditType type;
            int64_t id;
            DeckConstants::SlotType place = DeckConstants::SUPPORTER;  // of those that its panel changes
        };
        int64_t deckId = 0;
        std::optional<Pair> edited;
    } inSight;

    // Steps of the tutorial.
    void UpdateStateLoaded();
    void UpdateStateSupportSetting();
    void ShowUI(engine::Node& control);

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override { return inSight; }

private:
    std::optional<std::vector<int32_t>> enableCharaIds;
};

}  // namespace N7::Deck
