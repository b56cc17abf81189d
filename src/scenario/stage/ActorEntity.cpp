#include "scenario/stage/ActorEntity.h"

#include "engine/base/Time.h"

namespace pemmit::Scenario::Entity {

void ActorEntity::SetLipSyncRelation(ActorEntity* entity, float delay) {
    for (const LipSyncRelation& relation : lipsyncRelations)
        if (relation.entity == entity)
            return;
    lipsyncRelations.push_back({entity, delay});
}

// Takes the oldest relayed volume that has waited long enough.
std::optional<float> ActorEntity::CheckOtherLipSyncVolume() {
    for (LipSyncVolume& waiting : lipsyncVolumes)
        waiting.time -= engine::Time::delta;
    const auto due = std::find_if(lipsyncVolumes.begin(), lipsyncVolumes.end(),
                                  [](const LipSyncVolume& waiting) { return waiting.time <= 0; });
    if (due == lipsyncVolumes.end())
        return std::nullopt;
    const float volume = due->volume;
    lipsyncVolumes.erase(due);
    return volume;
}

std::optional<float> ActorEntity::FollowVoices() {
    std::optional<float> mouth = CheckOtherLipSyncVolume();
    if (const float own = Voice->GetCurrentVolume(); own > 0 && Voice->LipSync()) {
        mouth = own;
        // One who is not on the stage would only pile them up and mouth them when it is long too late.
        for (const auto& [follower, delay] : lipsyncRelations)
            if (follower && follower->IsActive())
                follower->AddLipSyncVolume({own, delay});
    }
    if (Voice->Finished())
        ClearLipSyncRelation();
    return mouth;
}

}  // namespace pemmit::Scenario::Entity
