/*
 * Makes the lines of the backlog and holds one list of voices that all lines share until one of
 * them takes these over.
 */
#include "scenario/stage/MessageLog.h"

#include "engine/scene/World.h"
#include "scenario/player/RichText.h"

namespace pemmit::Scenario::Common {
namespace {

engine::Global<std::vector<VoicePtr>> pendingVoices;

}  // namespace

MessageLog::MessageLog(std::string actorName, std::string message, VoicePtr voice)
    : ActorName(std::move(actorName)), Message(std::move(message)) {
    if (voice)
        AddVoice(std::move(voice));
}

void MessageLog::ClearAllTag() {
    const RichText marked(Message);
    Message = marked.Substring(0, marked.Length(), true);
}

// Hands out the list itself; nothing here empties it after a takeover.
std::vector<VoicePtr>& MessageLog::stackVoiceDat() {
    return *pendingVoices;
}

}  // namespace pemmit::Scenario::Common
