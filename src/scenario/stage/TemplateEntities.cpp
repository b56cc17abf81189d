/*
 * Setup looks up a template by name, and SetShow puts one more copy of it under anim for each
 * show, passing it to Prepare so that a subclass can adjust it before onFinish is called.
 */
#include "scenario/stage/TemplateEntities.h"

#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "scenario/stage/EffectParts.h"

namespace pemmit::Scenario::Entity {

COMPONENT(AnimationTemplateEntity)
COMPONENT(TransAnimationEntity)
COMPONENT(BgEffectTemplateEntity)

void TemplateEntity::Setup(const std::string& name) {
    if (name.empty())
        return engine::LogError("PrefabName[] is invalid.");
    templateObject = engine::FindTemplate(name);
    if (!templateObject)
        return engine::LogError("NotFound Prefab. [" + name + "]");
    // Reached only with a template in hand: after a failed lookup the former Name stays, but
    // templateObject is null and shows add no copy.
    Name = name;
}

void TemplateEntity::SetShow(bool flg, float, Callback onFinish) {
    if (flg)
        node->SetActive(true);
    if (flg && templateObject) {
        engine::Node& copy = engine::Instantiate(*templateObject, anim.get());
        copy.SetPosition(anim->Position().XY());
        Prepare(copy);
    }
    // Comes within this call, whether or not a copy was made.
    Call(onFinish);
}

void TransAnimationEntity::Prepare(engine::Node& copy) {
    if (auto* controller = copy.GetInChildren<Effect::CharacterTransformController>(true))
        controller->Setup(characterId);
}

}  // namespace pemmit::Scenario::Entity
