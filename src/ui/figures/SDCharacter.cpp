/*
 * Finds the picture name of a character and, at the start, shows its puppet and passes a stored
 * cheer on to the animator. SetHappy only stores the trigger, so it must run before OnStart.
 */
#include "ui/figures/SDCharacter.h"

#include "app/text/Format.h"
#include "engine/scene/Node.h"
#include "ui/figures/Puppet.h"

COMPONENT(SDCharacterController)

std::string SDCharacterName::GetCharacterShortName(int64_t id) {
    const std::string name = ToText(id, "00");
    return engine::Sprite::Find("chara/" + name + "/small_idle") ? name : "01";
}

void SDCharacterController::SetHappy() {
    if (!param)
        param = decltype(param)::value_type{};
    param->triggerName = "happy";
}

void SDCharacterController::OnStart() {
    // Show comes first because it gives the animator its animation set.
    characterImage->node->Get<Puppet>()->Show(SdcharaImageID);
    if (!param)
        return;
    auto* motion = characterImage->node->Get<engine::Animator>();
    motion->SetTrigger(param->triggerName);
    motion->SetBool("glad", param->isGlad);
}
