/*
 * Lets the player choose a number of tickets on a slider, within what the tickets held and the
 * stamina allow. Initialize must run first, as it stores the Param that NumUse and TicketMasterId
 * read. NumUse then tells the choice.
 */
#pragma once

#include "data/player/ItemData.h"
#include "engine/controls/Slider.h"
#include "features/quests/sortie/GetEventBonusEffectsDialog.h"

namespace N7::AutoPlay {

// Asks how many tickets to use, and tells what they will cost.
class AutoPlayTicketDialog : public engine::Component, public ModalBase {
public:
    using Effects = Deck::GetEventBonusEffectsDialog::Effects;
    struct Param {
        // Must not be null, since MostTickets and TicketMasterId dereference it.
        engine::Shared<Data::AutoClearTicketData> TicketData;
        int StageStamina = 0, UserStamina = 0;
        bool IsWeekdayStamina = false;

        // Zero when there is no ticket or too little stamina for one use; the OK button is then
        // disabled.
        int MostTickets() const;
    };

    engine::Ref<engine::Slider> itemSelector;
    engine::Ref<engine::Node> thumbnail;
    engine::Ref<engine::Text> ticketName, heldCount, useCount;
    engine::Ref<engine::Text> staminaBeforeCount, staminaAfterCount, staminaUseCount;
    engine::Ref<Deck::GetEventBonusEffectsDialog> eventBonusObj;  // the dialog is shorter without it
    engine::Ref<engine::Control> okButton;
    engine::Ref<engine::Image> staminaIcon;
    // Replaces the icon's sprite only if IsWeekdayStamina is set.
    engine::Sprite weekdayStaminaSprite;
    MEMBERS(AutoPlayTicketDialog, Component,
            required(itemSelector, thumbnail, ticketName, heldCount, useCount, staminaBeforeCount,
                     staminaAfterCount, staminaUseCount, eventBonusObj, okButton, staminaIcon),
            weekdayStaminaSprite)
    ACTIONS(Add)

    // Null effects: no event.
    void Initialize(const Param& param, int64_t deckId, const Effects* getBonusEffects);
    // A negative count lowers the choice: from 3, Add(-1) asks the slider for 2.
    void Add(int count) { itemSelector->SetValue(itemSelector->Get() + static_cast<float>(count)); }

    int NumUse() const;
    int64_t TicketMasterId() const { return viewParam.TicketData->master_id; }

private:
    void OnUpdateItemNum();

    // A copy, so the caller's Param may go after Initialize.
    Param viewParam;
};

}  // namespace N7::AutoPlay
