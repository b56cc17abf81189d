/*
 * Builds the comic frames that comics.xml describes as SVG files. For each frame it places the
 * speakers over a background and adds three files that differ in what lies on top: speech,
 * nothing, or a pale veil with silent bubbles. Drawing is put off: a file carries a fingerprint
 * and a function that draws it on call.
 */
#include "content/figures/Comics.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "content/Build.h"

namespace content {
namespace {

constexpr int BustWidth = 264, BustHeight = 330, LineHeight = 32, BubbleWidth = 284;
constexpr auto Faded = R"(<rect width="100%" height="100%" fill="#fff" opacity=".3"/>)";

struct Speaker {
    Portraits::File picture;
    std::string words;  // lines parted by |
    int middle = 0;
};

std::string Bubble(const Speaker& speaker) {
    // Two lines of words give 90. Their baselines are then 44 and 76, so the last one stays 14
    // above this edge.
    const int bottom = 26 + LineHeight * (1 + static_cast<int>(std::ranges::count(speaker.words, '|')));
    std::ostringstream bubble;
    bubble << R"(<g fill="#fff" stroke="#3f312b" stroke-width="3" stroke-linejoin="round"><path d="M)"
           << speaker.middle - 14 << ' ' << bottom << R"(l14 22 14-22"/><rect x=")"
           << speaker.middle - BubbleWidth / 2 << R"(" y="10" rx="24" width=")" << BubbleWidth
           << R"(" height=")" << bottom - 8 << "\"/></g>";
    std::istringstream lines(speaker.words);
    int y = 12;
    for (std::string line; std::getline(lines, line, '|');)
        bubble
            << "<text x=\"" << speaker.middle << "\" y=\"" << (y += LineHeight)
            << R"(" font-family="'M PLUS 2'" font-size="26" font-weight="800" text-anchor="middle" fill="#3f312b">)"
            << line << "</text>";
    return bubble.str();
}

std::string Portrait(const Speaker& speaker) {
    // Centred on the speaker's middle and set 10 lower than the frame's edge would ask, so the
    // bust's lower end is cut off by the frame.
    return Embedded(speaker.picture, {speaker.middle - BustWidth / 2.0, FrameHeight - BustHeight + 10.0},
                    BustWidth);
}

std::string Draw(const std::string& background, const std::vector<Speaker>& speakers,
                 const std::string& over) {
    std::ostringstream svg;
    svg << R"(<svg xmlns="http://www.w3.org/2000/svg" width=")" << FrameWidth << R"(" height=")"
        << FrameHeight << "\">" << Embedded(background, {0, 0, FrameWidth, FrameHeight});
    for (const Speaker& speaker : speakers)
        svg << Portrait(speaker);
    // The border comes last, so that neither portraits nor bubbles cover it.
    svg << over
        << R"(<rect width="100%" height="100%" fill="none" stroke="#3f312b" stroke-width="8"/></svg>)";
    return svg.str();
}

std::vector<Speaker> SpeakersOf(const pugi::xml_node& frame, const Portraits& people) {
    std::vector<Speaker> speakers;
    for (const auto& person : frame.children("person")) {
        const auto& picture = people.Named(person.attribute("picture").value());
        speakers.push_back({picture, person.attribute("says").value()});
    }
    // Places depend on how many there are, so they are set after all have been read. Two speakers
    // stand at 1/4 and 3/4 of the width, three at 1/6, 1/2 and 5/6, in the order of the file.
    // Without speakers the loop does not run and nothing is divided by zero.
    const int count = static_cast<int>(speakers.size());
    for (int place = 0; place < count; ++place)
        speakers[place].middle = FrameWidth * (2 * place + 1) / (2 * count);
    return speakers;
}

}  // namespace

std::vector<Portraits::File> ComicFrames(const std::filesystem::path& art, const Palette& palette,
                                         const Portraits& people) {
    pugi::xml_document comics;
    if (const auto result = comics.load_string(ReadFile(art / "comics.xml").c_str()); !result)
        throw std::runtime_error(std::string("comics.xml: ") + result.description());
    std::vector<Portraits::File> files;
    for (const auto& frame : comics.child("comics").children("frame")) {
        const std::string place = frame.attribute("place").value(), id = frame.attribute("id").value();
        // The colours are filled in before the fingerprint is taken, so a changed palette changes
        // it too.
        const std::string background = palette.Fill(ReadFile(art / "story/bg" / (place + ".svg")));
        const auto speakers = SpeakersOf(frame, people);
        std::string bubbles, silence = Faded, cast;
        for (const Speaker& speaker : speakers) {
            bubbles += speaker.words.empty() ? "" : Bubble(speaker);
            // Who says nothing in the frame gets no bubble here either.
            silence += speaker.words.empty() ? "" : Bubble({.words = "……", .middle = speaker.middle});
            // The space keeps 1 and 23 apart from 12 and 3.
            cast += std::to_string(speaker.picture.fingerprint) + " ";
        }
        // The fingerprint covers what differs between frames: background, people in their order
        // and what lies on top. Something new that Draw takes from the frame has to go in as well.
        // The function holds copies, as it outlives this round of the loop.
        const auto add = [&](const std::string& kind, const std::string& over) {
            files.push_back({"cartoon/" + kind + id, Fingerprint({background, cast, over}),
                             [background, speakers, over] { return Draw(background, speakers, over); }});
        };
        add("frame_", bubbles);
        add("frame_thumb_", "");
        add("frame_thumb_locked_", silence);
    }
    return files;
}

}  // namespace content
