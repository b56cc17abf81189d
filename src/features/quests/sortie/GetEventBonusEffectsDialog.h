#pragma once

#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/Routine.h"
#include "ui/dialogs/ModalComponent.h"

namespace N7::ExchangeBooth {
struct GetEventBonusEffectsEntity;
}

namespace N7::Deck {

// How many more of an event's three items a party brings home: the template Sortie/BonusPanel.
class GetEventBonusEffectsDialog : public engine::Component, public ModalBase {
public:
    using Effects = ExchangeBooth::GetEventBonusEffectsEntity;

    engine::Ref<engine::Text> bonusText;
    engine::Ref<engine::Text> itemText_A, itemText_B, itemText_C;  // each with its icon below one parent
    engine::Ref<engine::Image> itemIcon_A, itemIcon_B, itemIcon_C;
    MEMBERS(GetEventBonusEffectsDialog, Component,
            required(bonusText, itemText_A, itemText_B, itemText_C, itemIcon_A, itemIcon_B, itemIcon_C))

    // Of all parties, in the event of the chosen stage. A failure ends the routine that awaits it.
    static engine::Routine Load(Effects& effects);

    // What the reply lacks is hidden.
    void SetData(const Effects& getEventBonusEffectsEntity, int64_t deckId);
};

}  // namespace N7::Deck
