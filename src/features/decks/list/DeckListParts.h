#pragma once

#include "data/master/BaseMasterData.h"
#include "data/master/MasterEnumerations.h"
#include "engine/draw/Text.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/widgets/BaseImageChanger.h"

namespace N7::Data {
struct MasterPassiveSkillData;
}

namespace N7::Deck {

// Lit on the page of the party that the home screen shows.
class DeckFavoriteButton : public engine::Component {
public:
    engine::Ref<Utils::ImageSwapper> icon;
    MEMBERS(DeckFavoriteButton, Component, required(icon))

    void SetActive(bool active) { icon->SetIndex(active); }
    void Interactable(bool interactable);
};

// A leader's skill in short; a tap tells all of it.
class LeaderSkillItem : public engine::Component {
public:
    engine::Ref<engine::Text> skillName, skillDesc;
    engine::Ref<engine::Image> selfElement;
    std::vector<engine::Sprite> elementSprite;  // the three kinds of skills, then the elements from All on
    MEMBERS(LeaderSkillItem, Component, required(skillName, skillDesc, selfElement, elementSprite))
    ACTIONS(OnPressOpenSkillDetailDialog)

    // Hidden without a skill.
    void Show(Data::Row<Data::MasterPassiveSkillData> skill);
    void SetupElement(Data::Element elem) {
        selfElement->sprite = elementSprite.at(static_cast<size_t>(elem) + 3);
    }
    void OnPressOpenSkillDetailDialog();

private:
    std::string fullName;
};

// Asks what comes first in an automatic formation. Each choice is named by its number.
class ConfirmAutoFormationDialog : public engine::Component, public ModalBase {
public:
    MEMBERS(ConfirmAutoFormationDialog, Component)
};

}  // namespace N7::Deck
