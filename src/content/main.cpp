// Turns what people edit under content/ into what the game loads.
#include <exception>
#include <iostream>

#include "content/Build.h"
#include "content/Sheet.h"
#include "content/Steps.h"

int main(int argc, char** argv) {
    const std::vector<std::string> words(argv + 1, argv + argc);
    try {
        if (words.size() >= 3 && words[0] == "--sheet") {
            content::WriteSheet(words[1], words[2], words.size() > 3 ? words[3] : "");
            return 0;
        }
        if (words.size() != 2) {
            std::cerr
                << "content-tool SOURCE OUTPUT             builds the content\n"
                   "content-tool --sheet OUTPUT PNG [ui/]  shows all built pictures of a folder in one\n";
            return 2;
        }
        content::Build build(words[0], words[1], content::CacheFolder());
        for (const content::Step& step : content::Steps())
            step.plan(build);
        return build.Run() ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
