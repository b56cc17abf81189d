#pragma once

#include <memory>
#include <string>

#include "scenario/stage/IAudioManager.h"

namespace pemmit::Scenario::Common {

// The spoken line of one actor: Setup makes it ready, the next message plays it. A new one counts as played
// and finished. Make it with std::make_shared; the audio manager must outlive its use.
class VoiceData : public std::enable_shared_from_this<VoiceData> {
public:
    explicit VoiceData(IAudioManager* audio);

    // Stops what it plays at once. Also resets lip sync and StopOtherPlay: set those afterwards.
    void Setup(const std::string& name, float volume, float duration, bool loop);
    void SetLipSync(bool moves) { lipsync = moves; }
    void SetStopOtherPlay(bool stops) { stopOtherPlay = stops; }
    // For the backlog: playing the copy never disturbs the actor's own line.
    std::shared_ptr<VoiceData> Clone() const;

    void Play();
    void LoadAndPlay();
    void Stop() { Stop(duration); }
    void Stop(float fade);
    void StopAllVoice();

    const std::string& Name() const { return name; }
    bool Played() const { return played; }
    bool Playing() const { return playing; }
    bool Finished() const { return finished; }
    bool LipSync() const;
    float GetCurrentVolume() const;

private:
    Callback Ending(const std::string& voice);

    IAudioManager* audio;
    std::string name, playingName;
    float volume = 1;
    float duration = 0;
    bool loop = false;
    bool played = true;
    bool lipsync;
    bool stopOtherPlay = true;
    bool playing = false;
    bool finished = true;
    int take = 0;  // counts lines, so that the late end of one never ends the next
};

using VoicePtr = std::shared_ptr<VoiceData>;

}  // namespace pemmit::Scenario::Common
