#pragma once

#include <string>
#include <vector>

#include "scenario/script/SequenceSource.h"
#include "scenario/stage/IAudioManager.h"

namespace pemmit::Scenario {

// Something that a script will show or play, and the way to have it ready.
struct NamedResource {
    using Load = void (*)(const std::string& name, Common::IAudioManager& audio);

    std::string name;  // as it is written: it may be an alias
    Load load;

    bool operator==(const NamedResource&) const = default;
};

// In the script's order, each once. Names that are calculated as it runs can't be known.
std::vector<NamedResource> ResourcesNamedIn(const Tolvar::SequenceSource& script);

}  // namespace pemmit::Scenario
