/*
 * Registers three cue sheets at the start and plays music and voices from them.
 */
#include "debug/samples/SoundExample.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

COMPONENT(SoundExample)

void SoundExample::OnStart() {
    // If Initialize returns false, no sheets are added.
    if (!Conductor::Initialize())
        return;
    for (const std::string sheet : {"BGMcue", "SEcue", "VOICEcue"})
        Conductor::AddCueSheet(sheet + ".acb", "", sheet);
}

void SoundExample::FadeOverTo(const std::string& cue, int milliseconds) {
    // From silence the cue starts without a fade.
    Conductor::PlayBGM(cue, Conductor::IsPlayingBGM() ? milliseconds : 0);
}

void SoundExample::PlayVoice1() {
    Conductor::PlayVOICE("voice_01", [](const std::string& cue) { engine::LogInfo(cue + " playend."); });
}

void SoundExample::PlayVoice3() {
    Conductor::PlayVOICE("voice_02");
    // Starts half a second after the first voice.
    engine::After(0.5, this, [] { Conductor::PlayVOICE("voice_01"); });
}
