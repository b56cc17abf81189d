#pragma once

#include <string>
#include <vector>

#include "scenario/stage/VoiceData.h"

namespace pemmit::Scenario::Common {

// One line of the backlog.
class MessageLog {
public:
    MessageLog(std::string actorName, std::string message, VoicePtr voice = nullptr);

    std::string ActorName;
    std::string Message;

    void AddVoice(VoicePtr voice) { voices.push_back(std::move(voice)); }
    const std::vector<VoicePtr>& Voices() const { return voices; }
    void ClearAllTag();  // leaves the plain words of the message

    // Voices that were played since the last line; the next line takes them over.
    static std::vector<VoicePtr>& stackVoiceDat();

private:
    std::vector<VoicePtr> voices;
};

}  // namespace pemmit::Scenario::Common
