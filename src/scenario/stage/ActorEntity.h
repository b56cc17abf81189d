#pragma once

#include <deque>
#include <optional>

#include "scenario/stage/BaseEntity.h"
#include "scenario/stage/VoiceData.h"

namespace pemmit::Scenario::Entity {

// Somebody on the stage: has a voice, and others may move their lips with it.
class ActorEntity : public BaseEntity {
public:
    MEMBERS(ActorEntity, BaseEntity)

    struct LipSyncVolume {
        float volume;
        float time;  // seconds until it is mouthed
    };

    Common::VoicePtr Voice;  // every actor of a pane has its own

    // "閉じ" and "開き" hold the eyes; any other word lets them blink.
    virtual void SetEye(const std::string& motion) = 0;
    // Added to what the motions do. Without a duration they call back at once.
    virtual void SetAngle(float angleX, float angleY, float duration, Callback onFinish) = 0;
    virtual void SetBodyAngle(float targetX, float duration, Callback onFinish) = 0;

    // That actor mouths this one's voice so much later, until the line is finished. The first delay stays.
    void SetLipSyncRelation(ActorEntity* entity, float delay);
    void ClearLipSyncRelation() { lipsyncRelations.clear(); }
    void AddLipSyncVolume(LipSyncVolume volume) { lipsyncVolumes.push_back(volume); }

protected:
    // Once a frame: how far the own voice or a relayed one opens the mouth; nothing in silence.
    std::optional<float> FollowVoices();

private:
    struct LipSyncRelation {
        engine::Ref<ActorEntity> entity;
        float delay;
    };

    std::optional<float> CheckOtherLipSyncVolume();

    std::vector<LipSyncRelation> lipsyncRelations;
    std::deque<LipSyncVolume> lipsyncVolumes;
};

}  // namespace pemmit::Scenario::Entity
