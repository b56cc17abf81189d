#include "assets/Conductor.h"

#include <algorithm>
#include <array>

#include "app/storage/PathUtil.h"
#include "app/touch/TouchEffect.h"
#include "assets/CueSheets.h"
#include "data/player/UserSetting.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace N7::Sound {
namespace {

// Brings the loudness of speech, a twentieth to a half of what a sound can have, to 1 to 10.
constexpr float speechScale = 20;

engine::Global<CueSheets> sheets;

struct Volume {
    float base = 1;        // of its category
    float setting = 0.5f;  // the player's

    float Heard() const { return base * setting; }
};

struct Player {
    engine::Sound sound;
    std::string name;

    void Clear() {
        sound.Stop();
        name.clear();
    }
};

template <size_t Count>
class Pool {
public:
    explicit Pool(const char* kind) : kind(kind) {}

    int Play(const std::string& name, bool loop, const Conductor::PlayEnd& ended) {
        const int place = FreePlace();
        if (place < 0) {
            engine::LogWarning(std::string(kind) + " stack is empty.");
            return -1;
        }
        players[place].name = name;
        if (const auto clip = sheets->Short(name)) {
            auto onEnd = ended ? [ended, name] { ended(name); } : std::function<void()>();
            players[place].sound = engine::Sound::Play(
                clip, {.volume = volume.Heard(), .loop = loop, .onEnd = std::move(onEnd)});
        }
        return place;
    }
    // Whoever waits for a sound that did not begin hears of its end in the next frame. Until then it keeps
    // its place, and can be stopped like any other.
    int PlayOrEnd(const std::string& name, const Conductor::PlayEnd& ended) {
        const int place = Play(name, false, ended);
        if (ended && (place < 0 || !players[place].sound.IsPlaying()))
            unheard.push_back({name, place, engine::Time::frame, ended});
        return place;
    }
    void EndUnheard() {
        while (!unheard.empty() && unheard.front().frame < engine::Time::frame) {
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
    void Stop(int place) {
        if (place < 0 || place >= static_cast<int>(Count))
            return;
        std::erase_if(unheard, [&](const Unheard& each) { return each.place == place; });
        players[place].Clear();
    }
    void Stop(std::string_view name) {
        if (name.empty())
            return;
        std::erase_if(unheard, [&](const Unheard& each) { return each.name == name; });
        Stop(static_cast<int>(std::ranges::find(players, name, &Player::name) - players.begin()));
    }
    float Level(std::string_view name) const {
        for (const Player& player : players)
            if (player.name == name && player.sound.IsPlaying())
                return player.sound.Level();
        return 0;
    }
    void Set(float Volume::*part, float wanted) {
        volume.*part = std::clamp(wanted, 0.0f, 1.0f);
        for (auto& player : players)
            player.sound.SetVolume(volume.Heard());
    }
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

    int FreePlace() const {
        for (int place = 0; place < static_cast<int>(Count); ++place)
            if (!players[place].sound.IsPlaying() && std::ranges::count(unheard, place, &Unheard::place) == 0)
                return place;
        return -1;
    }

    const char* kind;
    std::array<Player, Count> players;
    std::vector<Unheard> unheard;
    Volume volume;
};

class Music {
public:
    void Play(const std::string& name, double fade) {
        if (sound.IsPlaying() && item == name)
            return;
        const double fadeIn = sound.IsPlaying() ? fade : 0;
        Stop(fade);
        item = name;
        if (const auto clip = sheets->Music(name))
            sound = engine::Sound::Play(clip, {.volume = volume.Heard(), .loop = true, .fadeIn = fadeIn});
    }
    void Stop(double fade) {
        item.clear();
        sound.Stop(fade);
        pauses = 0;
        presence = goal = 1;
    }
    void Pause(double fade) {
        if (!item.empty() && sound.IsPlaying() && pauses++ == 0)
            GlideTo(0, fade);
    }
    void Resume(double fade) {
        if (pauses > 0 && --pauses == 0)
            GlideTo(1, fade);
    }
    bool IsPlaying() const { return sound.IsPlaying(); }
    float Loudness() const { return sound.Loudness(); }
    void Set(float Volume::*part, float wanted) {
        volume.*part = std::clamp(wanted, 0.0f, 1.0f);
        Apply();
    }
    void Advance() {
        if (presence == goal)
            return;
        const auto step = static_cast<float>(engine::Time::realDelta / glideSeconds);
        presence = std::clamp(goal, presence - step, presence + step);
        Apply();
    }

private:
    void GlideTo(float wanted, double seconds) {
        goal = wanted;
        glideSeconds = seconds;
        if (seconds <= 0)
            presence = goal;
        Apply();
    }
    void Apply() {
        sound.SetVolume(volume.Heard() * presence);
        sound.Pause(presence == 0 && goal == 0);
    }

    engine::Sound sound;
    std::string item;
    Volume volume;
    int pauses = 0;
    float presence = 1, goal = 1;  // 0: faded out for a pause
    double glideSeconds = 0;
};

struct PlayerControl {
    Music bgm;
    Pool<6> se{"SE"};
    Pool<4> voice{"VOICE"};
    bool initialized = false;
};

engine::Global<PlayerControl> control;

const engine::EachWorld eachFrame(engine::Stage::Results, [] {
    control->bgm.Advance();
    control->voice.EndUnheard();
});

}  // namespace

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
    control->bgm.Play(bgmName, crossFadeTime / 1000.0);
}
void Conductor::StopBGM(int fadeOutTime) {
    control->bgm.Stop(fadeOutTime / 1000.0);
}
void Conductor::PauseBGM(int fadeOutTime) {
    control->bgm.Pause(fadeOutTime / 1000.0);
}
void Conductor::ResumeBGM(int fadeInTime) {
    control->bgm.Resume(fadeInTime / 1000.0);
}
bool Conductor::IsPlayingBGM() {
    return control->bgm.IsPlaying();
}
float Conductor::BgmLoudness() {
    return control->bgm.Loudness();
}

int Conductor::PlaySE(const std::string& seName, PlayEnd playEndCallback) {
    return PlaySE(seName, false, std::move(playEndCallback));
}
int Conductor::PlaySE(const std::string& seName, bool loop, PlayEnd playEndCallback) {
    return control->se.Play(seName, loop, playEndCallback);
}
int Conductor::PlaySample(const std::string& seName, float volume) {
    const int place = control->se.Play(seName, false, {});
    control->se.SetVolumeOf(place, volume);
    return place;
}
void Conductor::StopAllSE() {
    control->se.StopAll();
}
void Conductor::StopSE(int index) {
    control->se.Stop(index);
}
void Conductor::StopSE(std::string_view name) {
    control->se.Stop(name);
}

int Conductor::PlayVOICE(const std::string& voiceName, PlayEnd playEndCallback) {
    return control->voice.PlayOrEnd(voiceName, playEndCallback);
}
void Conductor::StopAllVOICE() {
    control->voice.StopAll();
}
void Conductor::StopVOICE(int index) {
    control->voice.Stop(index);
}
void Conductor::StopVOICE(std::string_view name) {
    control->voice.Stop(name);
}
float Conductor::VoiceLevel(std::string_view voiceName) {
    return control->voice.Level(voiceName) * speechScale;
}

void Conductor::SetBgmVolume(float volume) {
    control->bgm.Set(&Volume::setting, volume);
}
void Conductor::SetSeVolume(float volume) {
    control->se.Set(&Volume::setting, volume);
}
void Conductor::SetVoiceVolume(float volume) {
    control->voice.Set(&Volume::setting, volume);
}

void Conductor::SetCategoryVolume(Category category, float volume) {
    switch (category) {
        case Category::BGM:
            return control->bgm.Set(&Volume::base, volume);
        case Category::SE:
            return control->se.Set(&Volume::base, volume);
        case Category::VOICE:
            return control->voice.Set(&Volume::base, volume);
    }
}

}  // namespace N7::Sound
