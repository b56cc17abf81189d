#include "play/SoundLog.h"

#include <iomanip>
#include <iostream>
#include <map>
#include <memory>
#include <string>

#include "assets/SoundObject.h"
#include "engine/base/Strings.h"
#include "engine/base/Time.h"

namespace play {

void PrintSounds() {
    // When each began. Of two that play the same cue, the first to begin is the first to end.
    const auto begun = std::make_shared<std::multimap<std::string, double>>();
    N7::Config::SoundConfig::SetEventCallback([begun](const std::string& event) {
        const size_t slash = event.rfind('/');
        const std::string sound = event.substr(0, slash), what = event.substr(slash + 1);
        std::cout << std::fixed << std::setprecision(2) << engine::Time::real << " "
                  << engine::Replaced(sound, "/", " ") << " " << what;
        if (what == "start") {
            begun->emplace(sound, engine::Time::real);
        } else if (const auto start = begun->find(sound); what != "refused" && start != begun->end()) {
            std::cout << " " << engine::Time::real - start->second;
            begun->erase(start);
        }
        std::cout << std::endl;
    });
}

}  // namespace play
