/*
 * Turns the sound words of a script into calls on the story's audio manager. Music and effects are
 * started, registered or stopped without holding the process. The words voice and voice_play do
 * hold it: GiveVoice stops the process, has the voice registered, sets it up on the actor in the
 * callback and only then lets the story go on. SoundWords lists the names under which the
 * interpreter can add these commands.
 */
#include "scenario/words/Vocabulary.h"

// Music, effects and voices.

namespace pemmit::Scenario::Command {
namespace {

using Entity::ActorEntity;

class SoundCommand : public ScenarioBaseCommand {
protected:
    // An alias is resolved here, so the audio manager is given the resource's own name.
    std::string SoundIn(const ArgsStack& args) const { return GetResourceName(args.RawString(0, "")); }

    // Holds the process until the actor has the voice of the second field; `then` comes before it goes on.
    void GiveVoice(Process& process, const ArgsStack& args,
                   std::function<void(Common::VoiceData&)> then) const {
        // These fields are read before DoWaitProcess stops the process: if reading throws, nothing
        // is left standing still.
        const std::string name = args.RawString(1, "");
        const bool lipSync = args.Bool(2, true);
        const engine::Ref<ActorEntity> actor = Target<ActorEntity>(args);
        // Without such an actor on the current pane the process hasn't been stopped yet, and the
        // story simply goes on.
        if (!actor)
            return;
        // The process is stopped while the callback is being built, before RegistVoice is entered.
        // Even a callback that comes at once therefore finds a stopped process to resume.
        Audio().RegistVoice(name, [=, resume = DoWaitProcess(true, process)] {
            // The actor is tested again because the callback may come later, when it could be
            // gone. The resume below stands outside this test, or the story would never go on.
            if (actor) {
                actor->Voice->Setup(name, 1, 0, false);
                actor->Voice->SetLipSync(lipSync);
                if (then)
                    then(*actor->Voice);
            }
            resume();
        });
    }
};

struct BGMCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Audio().PlayBGM(SoundIn(args), args.Float(1, 1));
    }
};

struct BGMLoadCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override { Audio().RegistBGM(SoundIn(args), nullptr); }
};

struct BGMStopCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override { Audio().StopBGM(args.Float(0, 0)); }
};

struct SECommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const std::string name = SoundIn(args);
        const float volume = args.Float(1, 1), duration = args.Float(2, 0);
        // The effect starts from the callback, once it is registered. The callback has its own
        // copies of the values and the manager's address, so it needs neither this command nor its
        // arguments by then.
        Audio().RegistSE(name,
                         [=, audio = &Audio()] { audio->PlaySE(name, volume, duration, false, nullptr); });
    }
};

struct SELoadCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override { Audio().RegistSE(SoundIn(args), nullptr); }
};

struct SEStopCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Audio().StopSE(SoundIn(args), args.Float(1, 0));
    }
};

// Plays without registering the sound itself, unlike se. Preload does that for names that se_loop
// gives outright, and se_load does it on request.
struct SELoopCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override {
        Audio().PlaySE(SoundIn(args), args.Float(1, 1), args.Float(2, 0), true, nullptr);
    }
};

// The actor's next line plays it.
struct VoiceCommand : SoundCommand {
    void Execute(Process& process, const ArgsStack& args) override { GiveVoice(process, args, nullptr); }
};

struct VoiceLoadCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override { Audio().RegistVoice(SoundIn(args), nullptr); }
};

struct VoiceStopCommand : SoundCommand {
    void Execute(Process&, const ArgsStack& args) override {
        // The field names an actor, not a sound, so no alias is resolved; an unknown actor has
        // nothing to stop.
        if (const auto* actor = Find<ActorEntity>(args.RawString(0, "")))
            actor->Voice->Stop();
    }
};

// The backlog replays it with the next line.
struct VoicePlayCommand : SoundCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        // The fourth field is read while the arguments of GiveVoice are built, so this too happens
        // before the process stops.
        GiveVoice(process, args, [stopOthers = args.Bool(3, true)](Common::VoiceData& voice) {
            voice.SetStopOtherPlay(stopOthers);
            voice.Play();
            // The log gets a copy, because the actor's next voice is set up in the same object and
            // would change the entry.
            Common::MessageLog::stackVoiceDat().push_back(voice.Clone());
        });
    }
};

}  // namespace

// Pairs each word with the function that makes its command.
Words SoundWords() {
    return {
        {"bgm", Make<BGMCommand>},
        {"bgm_load", Make<BGMLoadCommand>},
        {"bgm_stop", Make<BGMStopCommand>},
        {"se", Make<SECommand>},
        {"se_load", Make<SELoadCommand>},
        {"se_stop", Make<SEStopCommand>},
        {"se_loop", Make<SELoopCommand>},
        {"voice", Make<VoiceCommand>},
        {"voice_load", Make<VoiceLoadCommand>},
        {"voice_stop", Make<VoiceStopCommand>},
        {"voice_play", Make<VoicePlayCommand>},
    };
}

}  // namespace pemmit::Scenario::Command
