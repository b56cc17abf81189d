#include "features/common/PlayerCards.h"

#include "data/api/Cards.h"
#include "data/player/DataStore.h"
#include "screens/SceneRootController.h"

namespace N7::Card {

using Data::DataStore;
using Data::EventBonusCardsEntity;
using Data::EventBonusCharacterCardsEntity;
using Entities::AccessoryListEntity;
using Entities::CardsEntity;
using Scene::SceneRootController;

namespace {

// The next call of a chain, which goes on while the screen is there.
template <class Entity>
void Ask(SceneRootController& screen, typename Entity::Success then) {
    Entity::Get(
        engine::WhenAlive(&screen, std::move(then)),
        engine::WhenAlive(&screen, [&screen](const auto& error) { screen.ApiErrorCallback(error); }),
        engine::WhenAlive(&screen, [&screen](const auto& retry) { screen.ApiTimeoutCallback(retry); }));
}

}  // namespace

void PlayerCards::Load(SceneRootController& screen, std::function<void()> then) {
    Ask<CardsEntity>(screen, [=, &screen](const CardsEntity& cards) {
        Ask<EventBonusCardsEntity>(screen, [=, &screen](const EventBonusCardsEntity& bonusCards) {
            Ask<EventBonusCharacterCardsEntity>(
                screen, [=, &screen](const EventBonusCharacterCardsEntity& bonusCharacters) {
                    DataStore::UpdateCardData(cards, &bonusCards, &bonusCharacters);
                    Ask<AccessoryListEntity>(screen, [=](const AccessoryListEntity& accessories) {
                        DataStore::UpdateAccessoryData(accessories);
                        if (then)
                            then();
                    });
                });
        });
    });
}

}  // namespace N7::Card
