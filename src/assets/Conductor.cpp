#include "assets/Conductor.h"

#include <algorithm>
#include <array>
#include <future>

#include "app/storage/PathUtil.h"
#include "app/touch/TouchEffect.h"
#include "data/player/UserSetting.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

namespace N7::Sound {
namespace {

using Clip = std::shared_ptr<engine::SoundClip>;

// Decoded cues stay: those of the interface are short, and few pieces of music are heard.
engine::Global<std::map<std::string, Clip>> known;

// Sounds that were downloaded go before those that came with the game.
std::string ReadCue(const std::string& name) {
    const std::string downloaded = Utils::PathUtil::ToPersistentDataPathDirectoryPath("snd/" + name + ".ogg");
    if (Utils::PathUtil::IsSafeName(name) && std::filesystem::exists(downloaded))
        return engine::Files::Read(downloaded);
    return engine::Content::Read("sounds/" + name + ".ogg");
}

Clip DecodeCue(const std::string& name) {
    try {
        return engine::SoundClip::Decode(ReadCue(name));
    } catch (const std::exception& error) {
        engine::LogWarning("cue " + name + ": " + error.what());
        return {};
    }
}

Clip LoadCue(const std::string& name) {
    if (const auto found = known->find(name); found != known->end())
        return found->second;
    return (*known)[name] = DecodeCue(name);
}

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

    int Play(const std::string& name, bool loop, Conductor::PlayEnd ended) {
        const auto free =
            std::find_if(players.begin(), players.end(), [](auto& p) { return !p.sound.IsPlaying(); });
        if (free == players.end()) {
            engine::LogWarning(std::string(kind) + " stack is empty.");
            return -1;
        }
        free->name = name;
        if (const Clip clip = LoadCue(name)) {
            auto onEnd = ended ? [ended, name] { ended(name); } : std::function<void()>();
            free->sound =
                engine::Sound::Play(clip, {.volume = volume, .loop = loop, .onEnd = std::move(onEnd)});
        }
        return static_cast<int>(free - players.begin());
    }
    void StopAll() {
        for (auto& player : players)
            player.Clear();
    }
    void Stop(int index) {
        if (index >= 0 && index < static_cast<int>(Count))
            players[index].Clear();
    }
    void Stop(std::string_view name) {
        if (Player* player = Find(name))
            player->Clear();
    }
    Player* Find(std::string_view name) {
        const auto found =
            std::find_if(players.begin(), players.end(), [&](auto& p) { return p.name == name; });
        return found == players.end() || name.empty() ? nullptr : &*found;
    }
    void SetVolume(float wanted) {
        volume = std::clamp(wanted, 0.0f, 1.0f);
        for (auto& player : players)
            player.sound.SetVolume(volume);
    }
    void SetVolume(int index, float wanted) {
        if (index >= 0)
            players[index].sound.SetVolume(std::clamp(wanted, 0.0f, 1.0f));
    }

private:
    const char* kind;
    std::array<Player, Count> players;
    float volume = 0.5f;
};

class Music {
public:
    void Play(const std::string& name, double fade) {
        if (IsPlaying() && item == name)
            return;
        fadeIn = sound.IsPlaying() ? fade : 0;
        sound.Stop(fade);
        item = name;
        // Minutes of music take a while to decode, and the game must not stand still for it.
        coming = known->contains(name) ? std::future<Clip>()
                                       : std::async(std::launch::async, [name] { return DecodeCue(name); });
        if (!coming.valid())
            Begin();
    }
    void BeginWhenReady() {
        if (coming.valid() && coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
            (*known)[item] = coming.get();
            Begin();
        }
    }
    void Stop(double fade) {
        item.clear();
        coming = {};
        sound.Stop(fade);
    }
    void Pause(double fade) {
        if (coming.valid())
            coming.wait();
        BeginWhenReady();
        if (!sound.IsPlaying() || pauses++ > 0)
            return;
        Glide(1, 0, fade).OnComplete([this, now = sound]() mutable {
            now.Pause(true);
            paused = true;
        });
    }
    void Resume(double fade) {
        if (!sound.IsPlaying() || !paused || --pauses > 0)
            return;
        paused = false;
        sound.Pause(false);
        Glide(0, 1, fade);
    }
    bool IsPlaying() const { return sound.IsPlaying() || coming.valid(); }
    void SetVolume(float wanted) {
        volume = std::clamp(wanted, 0.0f, 1.0f);
        sound.SetVolume(volume);
    }

private:
    void Begin() {
        if (const Clip clip = (*known)[item])
            sound = engine::Sound::Play(clip, {.volume = volume, .loop = true, .fadeIn = fadeIn});
    }
    engine::Tween Glide(float from, float to, double seconds) {
        return engine::Animate(nullptr, from, to, static_cast<float>(seconds),
                               [this, now = sound](float part) mutable { now.SetVolume(volume * part); })
            .With(engine::Ease::Linear)
            .InRealTime();
    }

    engine::Sound sound;
    std::future<Clip> coming;
    std::string item;
    double fadeIn = 0;
    float volume = 0.5f;
    int pauses = 0;
    bool paused = false;
};

struct PlayerControl {
    Music bgm;
    Pool<6> se{"SE"};
    Pool<4> voice{"VOICE"};
    std::vector<std::string> voiceCues;  // heard since the last change of screens
    bool initialized = false;
};

engine::Global<PlayerControl> control;

const engine::EachWorld musicArrives(engine::Stage::Results, [] { control->bgm.BeginWhenReady(); });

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

int Conductor::PlaySE(const std::string& seName, PlayEnd playEndCallback) {
    return PlaySE(seName, false, std::move(playEndCallback));
}
int Conductor::PlaySE(const std::string& seName, bool loop, PlayEnd playEndCallback) {
    return control->se.Play(seName, loop, std::move(playEndCallback));
}
int Conductor::PlaySample(const std::string& seName, float volume) {
    const int place = control->se.Play(seName, false, {});
    control->se.SetVolume(place, volume);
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
    control->voiceCues.push_back(voiceName);
    return control->voice.Play(voiceName, false, std::move(playEndCallback));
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
    const Player* player = control->voice.Find(voiceName);
    return player ? player->sound.Level() : 0;
}

void Conductor::ForgetVoices() {
    for (const auto& name : std::exchange(control->voiceCues, {}))
        known->erase(name);
}

void Conductor::SetBgmVolume(float volume) {
    control->bgm.SetVolume(volume);
}
void Conductor::SetSeVolume(float volume) {
    control->se.SetVolume(volume);
}
void Conductor::SetVoiceVolume(float volume) {
    control->voice.SetVolume(volume);
}

}  // namespace N7::Sound
