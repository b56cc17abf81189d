/*
 * Shows spoken lines, records them in the backlog, and controls the message window and the
 * captions. MessageCommand gathers a Line, loads its voice if it has one, and then Say writes the
 * backlog entry and passes the line to the pane, whose callbacks let the script go on.
 * LogMessageLoadCommand builds the same kind of backlog entries from another story's statements
 * without running them. Voices can be prepared before the line they belong to, so both paths
 * collect pending voices and hand them over exactly once. The remaining commands read positional
 * fields and call the pane, its effects or shared settings.
 */
#include <algorithm>

#include "engine/base/Strings.h"
#include "scenario/files/DataLoader.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/words/Vocabulary.h"
#include "scenario/words/WordText.h"

// Lines, their window and their backlog; captions.

namespace pemmit::Scenario::Command {
namespace {

using Common::MessageLog;
using Common::ScenarioPane;
using Common::VoicePtr;
using engine::Ref;
using Entity::ActorEntity;
using Entity::CaptionEntity;

// Turns a written backslash and n into a real line break first, then lets the story replace its
// own markers. A field of the four characters A, backslash, n, B becomes three.
std::string MessageOf(const std::string& field, const ScenarioInterpreter& story) {
    return story.ReplaceString(engine::Replaced(field, "\\n", "\n"));
}

// --- Lines

// One line on its way to the window: its voice may have to be loaded first.
struct Line {
    // Pane and speaker are held as Ref and tested again on use, because the line may be said only
    // after a voice load has finished. A null speaker is normal: the line is then shown under
    // displayName alone.
    Ref<ScenarioPane> pane;
    Ref<ActorEntity> speaker;
    std::string displayName, message;
    Callback onComplete, onFinish;

    void GiveVoice(const std::string& voice, bool lipSync) const {
        if (!speaker)
            return;
        // Setup below reuses the speaker's one Voice object, so a lip-sync tie to a voice still
        // playing is cleared before that object is given the new one.
        if (speaker->Voice->Playing())
            speaker->ClearLipSyncRelation();
        speaker->Voice->Setup(voice, 1, 0, false);
        speaker->Voice->SetLipSync(lipSync);
    }

    void Say() const {
        if (!pane) {
            // With no pane to show the line, both callbacks are called, since only one of them
            // holds the script's resume: onFinish for mes, onComplete for mes_auto. Otherwise the
            // story would stay stopped here.
            Call(onComplete);
            return Call(onFinish);
        }
        if (speaker && !speaker->IsShow())
            speaker->SetShow(true, 0, nullptr);
        // The entry is made before the pane gets the line, because ForBacklog looks at whether the
        // speaker's voice has been played yet.
        pane->AddMessageLog(ForBacklog());
        pane->OnMessageHandle(speaker.get(), displayName, message, onComplete, onFinish);
    }

    // Collects the voices for one entry: first those stacked since the last line, then the
    // speaker's own. Taking the stack with exchange leaves it empty, so the next line does not
    // repeat them.
    MessageLog ForBacklog() const {
        MessageLog log(displayName, message);
        for (const VoicePtr& voice : std::exchange(MessageLog::stackVoiceDat(), {}))
            log.AddVoice(voice);
        // A voice already played belongs to an earlier moment and is left out. The log gets a
        // clone because the speaker's Voice object is set up afresh for later lines.
        if (speaker && !speaker->Voice->Played())
            log.AddVoice(speaker->Voice->Clone());
        return log;
    }
};

struct MessageCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const MessageParam who(args);
        const std::string voice = args.RawString(1, "");
        const std::string message = MessageOf(args.RawString(2), Story());
        const bool lipSync = args.Bool(3, true);

        // The two empty callbacks are filled by GoOnAfter, which must run before the line is said
        // or copied into the loader's callback.
        Line line{Story().CurrentPane(), Find<ActorEntity>(who.actorName), who.displayName, message, {}, {}};
        GoOnAfter(line, DoWaitProcess(true, process));
        // With nothing to load, the line is said at once. GiveVoice is skipped, so a voice set up
        // on the speaker beforehand stays in place for this line.
        if (!line.speaker || voice.empty())
            return line.Say();
        // Everything is captured by value because Execute may have returned by the time the voice
        // is ready; the command itself is not captured.
        Audio().RegistVoice(voice, [line, voice, lipSync] {
            line.GiveVoice(voice, lipSync);
            line.Say();
        });
    }

private:
    virtual void GoOnAfter(Line& line, Callback resume) const { line.onFinish = std::move(resume); }
};

// Waits for the last character, not for the reader.
class MessageAutoNextCommand : public MessageCommand {
    // The only difference from mes: the resume goes into onComplete and onFinish stays empty.
    // Execute is inherited and reaches this through the virtual call.
    void GoOnAfter(Line& line, Callback resume) const override { line.onComplete = std::move(resume); }
};

// Reads another story into the backlog, without running it.
struct LogMessageLoadCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const std::string name = args.RawString(0, "");
        if (name.empty())
            return;
        Tolvar::SequenceSource story;
        story.Load(Common::DataLoader::LoadScenarioText(name, false));
        PendingVoices pending;
        for (const auto& statement : story.data)
            if (statement->Command() == "mes")
                ReadLine(*statement, pending);
            else
                ReadVoice(*statement, pending);
    }

private:
    // Voices met before the line they belong to. A prepared voice waits for its own actor's next
    // line, and a newer one replaces it; played voices wait in order for the next line by anyone.
    // Example: voice for A, voice_play for B, then mes by A gives an entry with B's voice first
    // and A's second. What is left at the end of the story is dropped.
    struct PendingVoices {
        std::map<std::string, VoicePtr> prepared;  // by actor
        std::vector<VoicePtr> played;
    };

    void ReadLine(const Tolvar::Statement& line, PendingVoices& pending) const {
        const MessageParam who(WrittenField(line, 0));
        // A voice written on the line itself takes the place of one prepared for the same actor.
        if (const std::string voice = WrittenField(line, 1); !voice.empty())
            pending.prepared[who.actorName] = NewVoice(voice);
        // Markers in the text are replaced with the running story's state, not that of the story
        // being read.
        MessageLog log(who.displayName, MessageOf(WrittenField(line, 2), Story()));
        for (const VoicePtr& voice : std::exchange(pending.played, {}))
            log.AddVoice(voice);
        // extract takes the voice out of the map, so the actor's following line does not get it
        // again; the handle is empty if none was prepared.
        if (const auto own = pending.prepared.extract(who.actorName))
            log.AddVoice(own.mapped());
        Pane().AddMessageLog(std::move(log));
    }

    void ReadVoice(const Tolvar::Statement& statement, PendingVoices& pending) const {
        const std::string actor = WrittenField(statement, 0), voice = WrittenField(statement, 1);
        if (actor.empty() || voice.empty())
            return;
        if (statement.Command() == "voice") {
            pending.prepared[actor] = NewVoice(voice);
        } else if (statement.Command() == "voice_play") {
            pending.played.push_back(NewVoice(voice));
            // Only the word false, in upper or lower case, turns this off; any other text leaves
            // it on.
            pending.played.back()->SetStopOtherPlay(engine::Lowered(WrittenField(statement, 3)) != "false");
        }
    }

    VoicePtr NewVoice(const std::string& name) const {
        const auto voice = std::make_shared<Common::VoiceData>(&Audio());
        voice->Setup(name, 1, 0, false);
        voice->SetLipSync(false);
        return voice;
    }
};

// --- The window

struct MessageSpeedCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        ScenarioConfig::Instance()->intervalForCharacterDisplay =
            std::clamp(args.Float(0, 0.05f), 0.001f, 1.0f);
    }
};

struct FontCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override { Pane().ChangeFont(args.String(0, "")); }
};

// The colour takes fields 0 to 3, then come duration, wait and last the pane name. The wait is set
// up only if that pane exists.
struct MessageBGColorCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const engine::Color color = ColorAt(args, 0);
        const float duration = args.Float(4, 0);
        if (ScenarioPane* pane = Story().FindPane(args.String(6, ScenarioConstant::PANE_NAME_DEFAULT)))
            pane->OnChangePaneColor(color.r, color.g, color.b, color.a, duration,
                                    DoWaitProcess(args.Bool(5, true), process));
    }
};

struct MessageShowCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override {
        // In dorama mode the window stays as it is; msg_box_hide has no such condition.
        if (!_intep->uiCtrl().IsDoramaMode())
            Pane().SetActiveMessageWindow(true);
    }
};

struct MessageHideCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack&) override { Pane().SetActiveMessageWindow(false); }
};

struct MessageBGChangeCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (ScenarioPane* pane = Story().FindPane(args.String(1, ScenarioConstant::PANE_NAME_DEFAULT)))
            pane->OnChangePane(args.Int(0, 0));
    }
};

struct MessageNameShowCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        if (ScenarioPane* pane = Story().FindPane(args.String(1, ScenarioConstant::PANE_NAME_DEFAULT)))
            pane->OnShowMessageName(args.Bool(0, true));
    }
};

struct ShakeMessageCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float duration = args.Float(0, 0), strength = args.Float(1, 20);
        const int vibrato = args.Int(2, 10);
        Pane().EffectCtr().ShakeMessage(duration, strength, vibrato,
                                        DoWaitProcess(args.Bool(3, true), process));
    }
};

// --- Captions

struct CaptionShowCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const CaptionParam caption(args);
        const float duration = args.Float(1, 0);
        const int fontSize = args.Int(2, 0);
        const engine::Vec2 at = PointAt(args, 3);
        Pane().OnCaptionHandle(caption.instanceName, caption.caption, fontSize, duration, at.x, at.y,
                               DoWaitProcess(args.Bool(5, true), process));
    }
};

struct CaptionHideCommand : ScenarioBaseCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const std::string name = args.String(0, "");
        const float duration = args.Float(1, 0);
        Pane().OnCaptionHideHandle(name, duration, DoWaitProcess(args.Bool(2, true), process));
    }
};

struct CaptionColorCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const engine::Color color = ColorAt(args, 1);
        // With field 5 true, the colour also becomes the shared default. This happens before the
        // caption is looked up, so a default can be set even when no such caption exists;
        // caption_font_color and caption_font_size work alike.
        if (args.Bool(5, false))
            CaptionEntity::Defaults().defaultColor = color;
        if (auto* caption = Target<CaptionEntity>(args))
            caption->SetColor(color.r, color.g, color.b, color.a);
    }
};

struct CaptionFontColorCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const engine::Color color = ColorAt(args, 1);
        if (args.Bool(5, false))
            CaptionEntity::Defaults().defaultFontColor = color;
        if (auto* caption = Target<CaptionEntity>(args))
            caption->SetFontColor(color);
    }
};

struct CaptionFontSizeCommand : ScenarioBaseCommand {
    void Execute(Process&, const ArgsStack& args) override {
        const int size = args.Int(1, 0);
        // The flag sits at index 2 here, since a size takes one field where a colour takes four.
        if (args.Bool(2, false))
            CaptionEntity::Defaults().defaultFontSize = size;
        if (auto* caption = Target<CaptionEntity>(args))
            caption->SetFontSize(size);
    }
};

}  // namespace

// mes and mes_auto take the same fields and differ only in when the story goes on.
Words MessageWords() {
    return {
        {"mes_speed", Make<MessageSpeedCommand>},
        {"font", Make<FontCommand>},
        {"msg_box_color", Make<MessageBGColorCommand>},
        {"msg_box_show", Make<MessageShowCommand>},
        {"msg_box_hide", Make<MessageHideCommand>},
        {"msg_box_change", Make<MessageBGChangeCommand>},
        {"msg_box_name_show", Make<MessageNameShowCommand>},
        {"shake_mes", Make<ShakeMessageCommand>},
        {"caption", Make<CaptionShowCommand>},
        {"caption_hide", Make<CaptionHideCommand>},
        {"caption_color", Make<CaptionColorCommand>},
        {"caption_font_color", Make<CaptionFontColorCommand>},
        {"caption_font_size", Make<CaptionFontSizeCommand>},
        {"mes", Make<MessageCommand>},
        {"mes_auto", Make<MessageAutoNextCommand>},
        {"log_message_load", Make<LogMessageLoadCommand>},
    };
}

}  // namespace pemmit::Scenario::Command
