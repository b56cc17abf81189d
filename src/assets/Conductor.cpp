/*
 * Plays music, effects and voices by cue name and reports starts, ends, cuts and refusals to an
 * event callback. Conductor's methods turn milliseconds into seconds and pass the calls on to one
 * shared control: a Music object for the single tune, and two stacks with a fixed number of places
 * for effects and voices. While the BGM category volume is 0, new sounds are only noted. A handler
 * that runs with the frames starts them once the volume is raised, moves the music's pause fade on
 * and reports the ends of voices that never sounded.
 */
#include "assets/Conductor.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/storage/PathUtil.h"
#include "app/touch/TouchEffect.h"
#include "assets/CueSheets.h"
#include "assets/EffectLoudness.h"
#include "data/player/UserSetting.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace N7::Sound {
namespace {

// Brings the loudness of speech, a twentieth to a half of what a sound can have, to 1 to 10.
constexpr float speechScale = 20;
constexpr double yieldingFade = 0.05;  // seconds

engine::Global<CueSheets> sheets;
engine::Global<std::function<void(const std::string&)>> eventCallback;

// Gives texts such as SE/click/start. The callback is copied first, so that it may be replaced
// while it runs.
void TellEvent(const std::string& kind, const std::string& cue, const char* event) {
    if (const auto tell = *eventCallback)
        tell(kind + "/" + cue + "/" + event);
}

std::function<void()> TellingOfCut(const char* kind, const std::string& cue) {
    return [=] { TellEvent(kind, cue, "cut"); };
}

// Whether sounds that are asked for must wait.
bool IsHeld();

struct Volume {
    float base = 1;        // of its category
    float setting = 0.5f;  // the player's

    float Heard() const { return base * setting; }
};

// A place counts as taken while its sound plays or a held start waits. The name stays after a
// sound has ended by itself, until the place is cleared or used again.
struct StackItem {
    engine::Sound sound;
    std::string name;
    std::function<void()> heldStart;
    bool isAwaited = false;

    void Clear(double fade = 0) {
        sound.Stop(fade);
        name.clear();
        heldStart = {};
    }
};

// Whether one who waits for a sound that did not begin hears of its end, in the next frame. Until then it
// keeps its place, and can be stopped like any other.
enum class Silence { NeverEnds, Ends };

template <size_t Count>
class PlayerStack {
public:
    PlayerStack(const char* kind, Silence silence) : kind(kind), silence(silence) {}

    // Returns the place, by which the sound can be stopped, or -1 when none is free. Held sounds
    // and cues without a clip get a place too.
    int Play(const std::string& name, bool loop, const Conductor::PlayEnd& ended, double fade = 0) {
        const int place = GetFreeSource();
        if (place < 0) {
            engine::LogWarning(std::string(kind) + " stack is empty.");
            TellEvent(kind, name, "refused");
            // A refused sound has the place -1, which Stop by place turns away; its pending end
            // can be dropped by name or with StopAll.
            StaySilent(name, place, ended);
            return place;
        }
        players[place].name = name;
        players[place].isAwaited = bool(ended);
        // Start reads the volume when it runs, so a held sound begins with the volume of that
        // later moment.
        if (IsHeld())
            players[place].heldStart = [=, this] { Start(place, name, loop, ended, fade); };
        else
            Start(place, name, loop, ended, fade);
        return place;
    }
    // When no place is free, gives up the sound with the least time left: of 3, 0.4 and 1 seconds,
    // the one with 0.4. Sounds without a finite end, held ones and those whose end somebody awaits
    // are spared, so it may free nothing.
    void MakeRoom() {
        if (GetFreeSource() >= 0)
            return;
        StackItem* last = nullptr;
        for (StackItem& player : players)
            if (player.sound.IsPlaying() && !player.isAwaited && std::isfinite(player.sound.Left()) &&
                (!last || player.sound.Left() < last->sound.Left()))
                last = &player;
        if (!last)
            return;
        last->Clear(yieldingFade);
        last->sound = {};  // which fades on by itself
    }
    void StartHeld() {
        for (StackItem& player : players)
            if (const auto start = std::exchange(player.heldStart, {}))
                start();
    }
    void EndUnheard() {
        // Entries are in the order of their frames, so the first one not yet due ends the loop:
        // one noted in frame 10 is told in frame 11 at the earliest. An entry that a callback adds
        // has the current frame and waits.
        while (!unheard.empty() && unheard.front().frame < engine::Time::frame) {
            // Taken off the list before the call, since the callback may play or stop sounds and
            // so change the list.
            const Unheard first = std::move(unheard.front());
            unheard.erase(unheard.begin());
            try {
                first.ended(first.name);
            } catch (const std::exception& error) {
                engine::LogError("end of " + first.name + ": " + error.what());
            }
        }
    }
    void StopAll() {
        unheard.clear();
        for (auto& player : players)
            player.Clear();
    }
    void Stop(int place, double fade = 0) {
        if (place < 0 || place >= static_cast<int>(Count))
            return;
        std::erase_if(unheard, [&](const Unheard& each) { return each.place == place; });
        players[place].Clear(fade);
    }
    void Stop(std::string_view name, double fade = 0) {
        // Cleared places have an empty name, which would match.
        if (name.empty())
            return;
        std::erase_if(unheard, [&](const Unheard& each) { return each.name == name; });
        // An unknown name gives the index one past the last place, which Stop by place ignores.
        Stop(static_cast<int>(std::ranges::find(players, name, &StackItem::name) - players.begin()), fade);
    }
    float Level(std::string_view name) const {
        for (const StackItem& player : players)
            if (player.name == name && player.sound.IsPlaying())
                return player.sound.Level();
        return 0;
    }
    float Loudness() const {
        float loudest = 0;
        for (const StackItem& player : players)
            loudest = std::max(loudest, player.sound.Loudness());
        return loudest;
    }
    // The pointer to member picks the category's part or the player's. The result goes to all
    // places, even those that SetVolumeOf had set apart.
    void Set(float Volume::*part, float wanted) {
        volume.*part = std::clamp(wanted, 0.0f, 1.0f);
        for (auto& player : players)
            player.sound.SetVolume(volume.Heard());
    }
    // The given setting stands in for the player's, still under the category: 0.5 with a base of
    // 0.8 is heard as 0.4. The -1 of a refused Play is ignored.
    void SetVolumeOf(int place, float setting) {
        if (place >= 0)
            players[place].sound.SetVolume(volume.base * std::clamp(setting, 0.0f, 1.0f));
    }

private:
    struct Unheard {
        std::string name;
        int place;
        int64_t frame;
        Conductor::PlayEnd ended;
    };

    // A place whose silent sound still awaits its end stays taken, so that stopping it by number
    // can't hit a newer sound.
    int GetFreeSource() const {
        for (int place = 0; place < static_cast<int>(Count); ++place)
            if (!players[place].sound.IsPlaying() && !players[place].heldStart &&
                std::ranges::count(unheard, place, &Unheard::place) == 0)
                return place;
        return -1;
    }
    void Start(int place, const std::string& name, bool loop, const Conductor::PlayEnd& ended, double fade) {
        const auto clip = sheets->Short(name);
        if (!clip)
            return StaySilent(name, place, ended);
        const auto onEnd = [kind = kind, name, ended] {
            TellEvent(kind, name, "end");
            if (ended)
                ended(name);
        };
        players[place].sound = engine::Sound::Play(clip, {.volume = volume.Heard(),
                                                          .loop = loop,
                                                          .fadeIn = fade,
                                                          .onEnd = onEnd,
                                                          .onCut = TellingOfCut(kind, name)});
        TellEvent(kind, name, "start");
    }
    // With Silence::NeverEnds nothing is noted, so the callback isn't called and the place is free
    // again at once.
    void StaySilent(const std::string& name, int place, const Conductor::PlayEnd& ended) {
        if (ended && silence == Silence::Ends)
            unheard.push_back({name, place, engine::Time::frame, ended});
    }

    const char* kind;
    Silence silence;
    std::array<StackItem, Count> players;
    std::vector<Unheard> unheard;
    Volume volume;
};

class Music {
public:
    void Play(const std::string& name, double fade) {
        if (sound.IsPlaying() && bgmItem == name)
            return;
        // Asked before Stop, which may end the old tune. With no tune to fade out, the new one
        // starts without a fade.
        const double fadeIn = sound.IsPlaying() ? fade : 0;
        Stop(fade);
        bgmItem = name;
        isHeld = IsMuted();
        if (!isHeld)
            Start(fadeIn);
    }
    void StartHeld() {
        if (std::exchange(isHeld, false))
            Start(0);
    }
    void Stop(double fade) {
        isHeld = false;
        bgmItem.clear();
        sound.Stop(fade);
        // Without this reset the next tune would begin with the pause count and the faded volume
        // of the last one.
        bgmPauseCounter = 0;
        presence = goal = 1;
    }
    void Pause(double fade) {
        // The count is tested last, so it rises only while a tune plays. After two pauses the
        // first Resume lowers it from 2 to 1, and only the second brings the music back.
        if (!bgmItem.empty() && sound.IsPlaying() && bgmPauseCounter++ == 0)
            GlideTo(0, fade);
    }
    void Resume(double fade) {
        if (bgmPauseCounter > 0 && --bgmPauseCounter == 0)
            GlideTo(1, fade);
    }
    bool IsPlaying() const { return sound.IsPlaying(); }
    bool IsMuted() const { return volume.base == 0; }  // by the mix, not by the player
    float Loudness() const { return sound.Loudness(); }
    void Set(float Volume::*part, float wanted) {
        volume.*part = std::clamp(wanted, 0.0f, 1.0f);
        Apply();
    }
    void Advance() {
        if (presence == goal)
            return;
        // A frame of 0.1 seconds in a glide of 0.5 moves presence by 0.2. The clamp lands exactly
        // on the goal, so the comparison above can end the glide. glideSeconds is above 0 here,
        // since GlideTo otherwise jumps to the goal.
        const auto step = static_cast<float>(engine::Time::realDelta / glideSeconds);
        presence = std::clamp(goal, presence - step, presence + step);
        Apply();
    }

private:
    void Start(double fadeIn) {
        const auto clip = sheets->Music(bgmItem);
        if (!clip)
            return;
        sound = engine::Sound::Play(clip, {.volume = volume.Heard(),
                                           .loop = true,
                                           .fadeIn = fadeIn,
                                           .onCut = TellingOfCut("BGM", bgmItem)});
        TellEvent("BGM", bgmItem, "start");
    }
    // The seconds are for the whole way between 0 and 1: turned round at 0.5, a glide of 1 second
    // takes half a second.
    void GlideTo(float wanted, double seconds) {
        goal = wanted;
        glideSeconds = seconds;
        if (seconds <= 0)
            presence = goal;
        Apply();
    }
    void Apply() {
        sound.SetVolume(volume.Heard() * presence);
        // Paused only when the fade-out is over. A resume sets the goal to 1, so the sound runs
        // again even while presence is still 0.
        sound.Pause(presence == 0 && goal == 0);
    }

    engine::Sound sound;
    std::string bgmItem;
    Volume volume;
    bool isHeld = false;
    int bgmPauseCounter = 0;
    float presence = 1, goal = 1;  // 0: faded out for a pause
    double glideSeconds = 0;
};

struct PlayerControl {
    Music bgmStack;
    PlayerStack<6> seStack{"SE", Silence::NeverEnds};
    PlayerStack<4> voiceStack{"VOICE", Silence::Ends};
    bool initialized = false;
};

engine::Global<PlayerControl> control;

// The music's category decides for effects and voices as well. The player's setting doesn't count,
// so music turned down to 0 there holds nothing back.
bool IsHeld() {
    return control->bgmStack.IsMuted();
}

const engine::EachWorld eachFrame(engine::Stage::Results, [] {
    if (!IsHeld()) {
        control->bgmStack.StartHeld();
        control->seStack.StartHeld();
        control->voiceStack.StartHeld();
    }
    control->bgmStack.Advance();
    control->voiceStack.EndUnheard();
});

}  // namespace

// The first call loads the stored volumes and hooks up the touch sounds; later ones just run the
// callback and return false.
bool Conductor::Initialize(const std::function<void()>& callback) {
    const bool first = !std::exchange(control->initialized, true);
    if (first) {
        auto setting = UserSetting::LoadPref();
        if (!setting.Inited)
            setting.MakeDefault();
        SetBgmVolume(setting.BgmVolume);
        SetSeVolume(setting.SeVolume);
        SetVoiceVolume(setting.VoiceVolume);
        TouchEffect::PlaySE = [](const std::string& cue) { PlaySE(cue); };
    }
    if (callback)
        callback();
    return first;
}

void Conductor::AddCueSheet(const std::string& acbName, const std::string& /*awbName*/,
                            const std::string& sheetName) {
    const std::string file = acbName.ends_with(".acb") ? acbName : acbName + ".acb";
    // A name without a slash belongs to the streaming directory: voice becomes voice.acb there,
    // while cache/voice is used as the path cache/voice.acb.
    const bool isShipped = file.find('/') == file.npos;
    sheets->Add(sheetName, isShipped ? Utils::PathUtil::ToStreamingDirectoryPath(file) : file);
}
void Conductor::RemoveCueSheet(const std::string& sheetName) {
    sheets->Remove(sheetName);
}
bool Conductor::HasCueSheet(const std::string& sheetName) {
    return sheets->Has(sheetName);
}
std::vector<std::string> Conductor::CuesOf(const std::string& sheetName) {
    return sheets->CuesOf(sheetName);
}

void Conductor::PlayBGM(const std::string& bgmName, int crossFadeTime) {
    control->bgmStack.Play(bgmName, crossFadeTime / 1000.0);
}
void Conductor::StopBGM(int fadeOutTime) {
    control->bgmStack.Stop(fadeOutTime / 1000.0);
}
void Conductor::PauseBGM(int fadeOutTime) {
    control->bgmStack.Pause(fadeOutTime / 1000.0);
}
void Conductor::ResumeBGM(int fadeInTime) {
    control->bgmStack.Resume(fadeInTime / 1000.0);
}
bool Conductor::IsPlayingBGM() {
    return control->bgmStack.IsPlaying();
}
float Conductor::BgmLoudness() {
    return control->bgmStack.Loudness();
}

int Conductor::PlaySE(const std::string& seName, PlayEnd playEndCallback) {
    return PlaySE(seName, false, std::move(playEndCallback));
}
int Conductor::PlaySE(const std::string& seName, bool loop, PlayEnd playEndCallback, int fadeInTime) {
    return control->seStack.Play(seName, loop, playEndCallback, fadeInTime / 1000.0);
}
int Conductor::PlaySample(const std::string& seName, float volume) {
    const int place = control->seStack.Play(seName, false, {});
    control->seStack.SetVolumeOf(place, volume);
    return place;
}
void Conductor::MakeRoomForSE() {
    control->seStack.MakeRoom();
}
// Room is made first, because PlaySE refuses a sound when all six places are taken. It may still
// be refused if none can give way.
void Conductor::PlaySignal(const std::string& seName) {
    MakeRoomForSE();
    PlaySE(seName);
}
void Conductor::StopAllSE() {
    control->seStack.StopAll();
}
void Conductor::StopSE(int index) {
    control->seStack.Stop(index);
}
void Conductor::StopSE(std::string_view name, int fadeOutTime) {
    control->seStack.Stop(name, fadeOutTime / 1000.0);
}

float EffectLoudness() {
    return control->seStack.Loudness();
}

int Conductor::PlayVOICE(const std::string& voiceName, PlayEnd playEndCallback) {
    return control->voiceStack.Play(voiceName, false, playEndCallback);
}
void Conductor::MakeRoomForVOICE() {
    control->voiceStack.MakeRoom();
}
void Conductor::StopAllVOICE() {
    control->voiceStack.StopAll();
}
void Conductor::StopVOICE(int index) {
    control->voiceStack.Stop(index);
}
void Conductor::StopVOICE(std::string_view name) {
    control->voiceStack.Stop(name);
}
float Conductor::VoiceLevel(std::string_view voiceName) {
    return control->voiceStack.Level(voiceName) * speechScale;
}

void Conductor::SetBgmVolume(float volume) {
    control->bgmStack.Set(&Volume::setting, volume);
}
void Conductor::SetSeVolume(float volume) {
    control->seStack.Set(&Volume::setting, volume);
}
void Conductor::SetVoiceVolume(float volume) {
    control->voiceStack.Set(&Volume::setting, volume);
}

// A BGM volume of 0 makes new sounds of all three categories wait, while those already begun go
// on. Once it is raised, the frame handler starts the waiting ones.
void Conductor::SetCategoryVolume(Category category, float volume) {
    switch (category) {
        case Category::BGM:
            return control->bgmStack.Set(&Volume::base, volume);
        case Category::SE:
            return control->seStack.Set(&Volume::base, volume);
        case Category::VOICE:
            return control->voiceStack.Set(&Volume::base, volume);
    }
}

}  // namespace N7::Sound

// An empty function turns the reports off.
void N7::Config::SoundConfig::SetEventCallback(std::function<void(const std::string&)> callbackFunc) {
    *Sound::eventCallback = std::move(callbackFunc);
}
