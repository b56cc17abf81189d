// Turns what people edit under content/ into what the game loads.
#include <exception>
#include <iostream>

#include "content/Build.h"
#include "content/Loudness.h"
#include "content/NameCheck.h"
#include "content/Sheet.h"
#include "content/Steps.h"
#include "data/master/MasterDataStore.h"
#include "data/master/MasterLoader.h"
#include "engine/base/Content.h"
#include "server/Table.h"

namespace {

bool IsFaultless(const std::vector<std::string>& faults) {
    for (const std::string& fault : faults)
        std::cerr << fault << "\n";
    return faults.empty();
}

void Plan(content::Build& build) {
    for (const content::Step& step : content::Steps())
        step.plan(build);
}

// The server reads its rows as they are written, so nothing is made of them.
bool CheckServerRows(const content::Build& build) {
    engine::Content::SetRoots({build.source});
    // The master data is read from what the build has just written, so this has to come after a
    // successful Run.
    N7::Data::MasterDataStore::Install(N7::Data::LoadMasterData(build.output / "master"));
    return IsFaultless(server::AnyTable::CheckAll());
}

}  // namespace

int main(int argc, char** argv) {
    // The program's own name is left out, so words[0] is the option or the source folder.
    const std::vector<std::string> words(argv + 1, argv + argc);
    try {
        if (words.size() >= 3 && words[0] == "--sheet") {
            content::WriteSheet(words[1], words[2], words.size() > 3 ? words[3] : "");
            return 0;
        }
        if (words.size() >= 2 && words[0] == "--loudness") {
            content::PrintLoudness(words[1], words.size() > 2 ? words[2] : "");
            return 0;
        }
        if (words.size() == 2 && words[0] == "--check") {
            // MissingNames needs only the plan here: the output path stays empty and Run isn't
            // called.
            content::Build build(words[1], {});
            Plan(build);
            return IsFaultless(content::MissingNames(build)) ? 0 : 1;
        }
        // Tested after the options, since "--check SOURCE" and "--loudness OUTPUT" are two words
        // as well and would pass for a source and an output.
        if (words.size() != 2) {
            std::cerr
                << "content-tool SOURCE OUTPUT             builds the content\n"
                   "content-tool --check SOURCE            lists what is named but does not exist\n"
                   "content-tool --sheet OUTPUT PNG [ui/]  shows all built pictures of a folder in one\n"
                   "content-tool --loudness OUTPUT [adv_]  lists how loud all built sounds are\n";
            return 2;
        }
        content::Build build(words[0], words[1], content::CacheFolder());
        Plan(build);
        // A failed Run skips the check of the rows, which would load the output.
        const bool isMade = build.Run() && CheckServerRows(build);
        // The names are checked before isMade is looked at, so that missing ones are listed even
        // after a failed build. The exit code is 0 only when both are in order.
        return IsFaultless(content::MissingNames(build)) && isMade ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
