#pragma once

#include "features/daily/LoginBonusCharacter.h"
#include "features/daily/LoginBonusSlot.h"
#include "ui/widgets/SlotPlacement.h"

class LoginBonusView;

// What one kind of stamp card does besides. The slots are there when it is asked.
class SpecializeInstruction : public engine::Component {
public:
    MEMBERS(SpecializeInstruction, Component)
    virtual void SetupInstruction(LoginBonusView& baseItem) = 0;
};

// A stamp card: its days stand at markers, or in a grid when it has none.
class LoginBonusView : public engine::Component {
public:
    std::vector<engine::Ref<SlotPlacement>> slotPlacement;
    engine::Ref<engine::Node> slotContainer;
    engine::Ref<LoginBonusCharacter> characterItem;
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Image> background;
    std::vector<engine::Ref<SpecializeInstruction>> specializeInstructionList;
    MEMBERS(LoginBonusView, Component, slotPlacement, slotContainer, required(characterItem), title,
            background, specializeInstructionList)

    virtual void SetupData(const N7::Data::LoginBonusData& logindata, LoginBonusSlot& original);
    const std::vector<engine::Ref<LoginBonusSlot>>& Slots() const { return slotItems; }

    void OnCreate() override;

private:
    using Items = std::vector<N7::Data::LoginBonusData::BonusItem>;

    void PlaceInGrid(const Items& items, LoginBonusSlot& original);
    void PlaceAtMarkers(const Items& items, LoginBonusSlot& original);
    LoginBonusSlot& AddSlot(const Items& items, int day, LoginBonusSlot& original, engine::Node& parent);
    void NextProcess();

    std::vector<engine::Ref<LoginBonusSlot>> slotItems;
    size_t nextItemId = 0;  // the slot after today's
    engine::Tween nextTimer;
};

// A newcomer's card, whose second row is there only when it is needed.
class StartDashLoginBonusView : public LoginBonusView {
public:
    engine::Ref<engine::Node> lowerLayout;
    MEMBERS(StartDashLoginBonusView, LoginBonusView, required(lowerLayout))

    void SetupData(const N7::Data::LoginBonusData& logindata, LoginBonusSlot& original) override;
};
