/*
 * Sets up a stage on which tests can act without a script: a pane made from its template, a loader
 * that finds pictures by name, and an audio manager whose voices end only when told to. The
 * constructor sets the scale, the loader and the inactive original before it creates the pane, and
 * Pass then drives the world in frames of 0.02 seconds.
 */
#pragma once

#include <map>

#include "engine/scene/Layout.h"
#include "scenario/files/DataLoader.h"
#include "scenario/files/N7DataLoader.h"
#include "scenario/stage/ScenarioPane.h"
#include "tests/FilledCache.h"

// Voices that last until they are stopped, all as loud as one says.
struct EndlessVoices : pemmit::Scenario::Common::IAudioManager {
    using Callback = pemmit::Scenario::Callback;
    using Name = const std::string&;

    void PlayVoice(Name name, float, float, bool, Ended ended) override {
        ++started;
        playing[name] = std::move(ended);
    }
    void UnRegistVoice(Name name) override {
        // The entry leaves the map before its callback runs, so a callback may play the same name
        // again. An unknown name does nothing.
        if (auto voice = playing.extract(name))
            voice.mapped()(voice.key());
    }
    void StopAllVoice() override {
        // Looks up the first voice anew each time, because a callback may change the map.
        while (!playing.empty())
            UnRegistVoice(std::string(playing.begin()->first));
    }
    // Only keeps the callback, so that a test can let the fade end as late as it likes.
    void StopVoice(Name, float, Callback ended) override { faded = std::move(ended); }
    void RegistVoice(Name, Callback registered) override { registered(); }
    float GetCurrentVoiceVolume(Name) override { return loudness; }

    void InitializeExt() override {}
    void PlayBGM(Name, float) override {}
    void StopBGM(float) override {}
    void PauseBGM(float) override {}
    void ResumeBGM(float) override {}
    void PlaySE(Name, float, float, bool, Ended) override {}
    void StopSE(Name, float) override {}
    void StopAllSE() override {}
    void RegistBGM(Name, Callback) override {}
    void RegistSE(Name, Callback) override {}
    void Cleanup() override {}

    std::map<std::string, Ended> playing;
    Callback faded;
    float loudness = 0.5f;
    int started = 0;
};

// One pane with the real actors and without a script. Pictures are named as among the built-in ones.
struct BareStage {
    using ScenarioPane = pemmit::Scenario::Common::ScenarioPane;

    struct Loader : N7::Scenario::N7DataLoader {
        engine::Sprite LoadSprite(const std::string& name, bool) override {
            return engine::Sprite::Find(name);
        }
        engine::Sprite LoadBG(const std::string& name, bool) override { return engine::Sprite::Find(name); }
        engine::Sprite LoadStill(const std::string& name, bool) override {
            return engine::Sprite::Find(name);
        }
    };

    BareStage() {
        pemmit::Scenario::ScenarioConfig::Instance()->CanvasScale = 0.01f;
        pemmit::Scenario::Common::DataLoader::SetLoader(std::make_shared<Loader>());
        engine::Node& original = engine::Instantiate(engine::LoadTemplate("Scenario/Pane"));
        original.SetActive(false);
        ScenarioPane::PaneOriginal() = original.Get<ScenarioPane>();
        pane = ScenarioPane::CreatePane("first", &audio);
        pane->SetActive(true);
    }

    void Pass(double seconds) {
        for (long frames = std::lround(seconds * 50); frames > 0; --frames)
            world.Frame(0.02);
    }

    // Declared first and thus destroyed last, since the pane in the world was given a pointer to
    // it.
    EndlessVoices audio;
    engine::World world;
    FilledCache cache;
    engine::Ref<ScenarioPane> pane;
};
