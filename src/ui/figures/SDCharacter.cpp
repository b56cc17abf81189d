#include "ui/figures/SDCharacter.h"

#include "app/text/Format.h"
#include "engine/scene/Node.h"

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
    const bool cheers = param && (param->isGlad || param->triggerName == "happy");
    characterImage->sprite =
        engine::Sprite::Find("chara/" + SDCharacterName::GetCharacterShortName(SdcharaImageID) +
                             (cheers ? "/small_happy" : "/small_idle"));
    auto* motion = node->Get<engine::Animator>();
    if (!param || !motion)
        return;
    motion->SetTrigger(param->triggerName);
    motion->SetBool("glad", param->isGlad);
}
