/*
 * Instantiates effect templates by path, among them an SD character with a given or a random id.
 * The typed Create in the header calls the untyped one and hands a copy that lacks the wanted
 * component to Discard.
 */
#include "ui/figures/EffectCreator.h"

#include "data/rules/RandomUtil.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace N7 {

engine::Node* EffectCreator::Create(const std::string& path, engine::Node* parent, bool worldPositionStays) {
    const engine::Node& original = engine::LoadTemplate(path);
    if (!worldPositionStays)
        return &engine::Instantiate(original, parent);
    // Made without a parent first, so the copy already has its place in the world when SetParent
    // is told to keep it.
    engine::Node& copy = engine::Instantiate(original);
    copy.SetParent(parent, true);
    return &copy;
}

SDCharacterController* EffectCreator::CreateSDCharacter(int64_t charaId, engine::Node* parent) {
    auto* figure = Create<SDCharacterController>("Effects/Prefabs/Edit_Home_SDCharacter_001", parent);
    figure->SdcharaImageID = charaId;
    return figure;
}

SDCharacterController* EffectCreator::CreateSDCharacter(engine::Node* parent) {
    return CreateSDCharacter(Utils::RandomUtil::BaseCharacterID(), parent);
}

void EffectCreator::Discard(engine::Node& copy, const std::string& path) {
    engine::LogError("the effect " + path + " lacks the component that was asked for");
    engine::Destroy(&copy);
}

}  // namespace N7
