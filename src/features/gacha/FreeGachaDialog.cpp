#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/scene/Node.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/figures/EffectCreator.h"
#include "ui/figures/SDCharacter.h"

namespace N7::Gacha {

// A waykeeper cheers for the free draw that a battle has brought.
class FreeGachaDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<engine::Node> character;
    MEMBERS(FreeGachaDialog, Component, required(character))

    void OnStart() override {
        EffectCreator::CreateSDCharacter(character.get())->SetHappy();
        Sound::Conductor::PlaySignal(Sound::SEList::system_se_005);
    }
};
COMPONENT(FreeGachaDialog)

}  // namespace N7::Gacha
