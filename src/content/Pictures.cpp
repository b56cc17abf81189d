/*
 * Plans a build step for every picture of the game and writes the index that tells their sizes.
 * PlanPictures resolves the drawings' includes and colours while planning, but leaves people and
 * rasterising to the steps, which do their work only when they run. Drawings, album covers, people
 * and comic frames all enter the same SpriteIndex, so its XML may be taken only after the last of
 * them. What the steps need is copied into them or held by shared pointers, since the palette and
 * the lists are gone once planning ends.
 */
#include "content/Pictures.h"

#include <spawn.h>
#include <sys/wait.h>

#include <cstdlib>
#include <functional>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "content/Build.h"
#include "content/MasterText.h"
#include "content/Palette.h"
#include "content/Steps.h"
#include "content/StoryPictures.h"
#include "content/figures/Comics.h"
#include "content/figures/Curve.h"
#include "content/figures/PartSheet.h"
#include "content/figures/Portraits.h"
#include "data/master/MasterDataContainer.h"
#include "engine/draw/Pixels.h"

// Handed on to rsvg-convert, so that it sees the variable set in PlanPictures.
extern char** environ;

namespace content {

namespace {

// The list of pictures that the game reads: what it must know besides the pixels.
class SpriteIndex {
public:
    // Parses the drawing only for its size; a fault in it is thrown while planning, before
    // anything is rasterised.
    void Add(const std::string& name, const std::string& svg, const pugi::xml_node& options) {
        pugi::xml_document document;
        if (auto result = document.load_string(svg.c_str()); !result)
            throw std::runtime_error(name + ": " + result.description());
        const pugi::xml_node root = document.child("svg");
        const double width = root.attribute("width").as_double(),
                     height = root.attribute("height").as_double();
        if (width <= 0 || height <= 0)
            throw std::runtime_error(name + ": width and height are missing");
        // Without "least" the limit reads as 0 and any width passes. With 200, a drawing 180 wide
        // is refused.
        if (width < options.attribute("least").as_double())
            throw std::runtime_error(name + ": it must be " + options.attribute("least").value() + " wide");
        Add(name, Point{width, height}, options);
    }
    void Add(const std::string& name, Point size, const pugi::xml_node& options) {
        text << "  <sprite name=\"" << name << "\" size=\"" << size.x << ' ' << size.y << '"';
        // Copied as they are written, and left out if absent. An empty node is fine as options and
        // adds nothing.
        for (const char* option : {"border", "pivot", "beyond", "scale"})
            if (const auto value = options.attribute(option))
                text << ' ' << option << "=\"" << value.value() << '"';
        text << "/>\n";
    }
    std::string Xml() const {
        std::ostringstream xml;
        // The scale for all sprites that don't bring one of their own.
        xml << "<sprites scale=\"" << PictureScale << "\">\n" << text.str() << "</sprites>\n";
        return xml.str();
    }

private:
    std::ostringstream text;
};

// The first entry made for this drawing, or for all whose names begin so ("bg/*").
pugi::xml_node OptionsOf(const pugi::xml_node& list, const std::string& name) {
    return list.find_child([&](const pugi::xml_node& entry) {
        const std::string_view file = entry.attribute("file").value();
        return file.ends_with('*') ? name.starts_with(file.substr(0, file.size() - 1)) : name == file;
    });
}

// The entries of every sprites.xml as one list, those of deeper folders first.
pugi::xml_document ReadSpriteLists(const std::filesystem::path& folder) {
    auto files = FilesBelow(folder, ".xml");
    std::erase_if(files, [](const auto& file) { return file.filename() != "sprites.xml"; });
    // Sorted by the number of path parts: "bg/night/sprites.xml" has 3 and comes before
    // "bg/sprites.xml" with 2. OptionsOf takes the first entry that fits, so a deeper list
    // overrules the ones above it.
    std::ranges::stable_sort(files, std::greater(),
                             [](const auto& file) { return std::ranges::distance(file); });
    pugi::xml_document all;
    pugi::xml_node entries = all.append_child("sprites");
    for (const auto& file : files) {
        pugi::xml_document list;
        if (auto result = list.load_file((folder / file).c_str()); !result)
            throw std::runtime_error("art/" + file.string() + ": " + result.description());
        // Copied, because each list is gone at the end of its turn.
        for (const auto& entry : list.child("sprites"))
            entries.append_copy(entry);
    }
    return all;
}

std::string Named(std::string pattern, const std::string& color) {
    // "drum_{}_big" with "red" becomes "drum_red_big", and plain "drum" becomes "drum_red".
    if (const size_t place = pattern.find("{}"); place != std::string::npos)
        return pattern.replace(place, 2, color);
    return pattern + "_" + color;
}

// Each <include KIND="..."/> gives way to what `filling` makes of it.
std::string WithIncluded(std::string svg, const std::string& kind,
                         const std::function<std::string(const pugi::xml_node&)>& filling) {
    // Looked for as text, so the kind must be the first attribute, one blank behind "include".
    const std::string opening = "<include " + kind + "=";
    for (size_t at = svg.find(opening); at != svg.npos; at = svg.find(opening, at)) {
        // Up to and including the "/>", which makes the piece a small document that can be parsed
        // by itself.
        const size_t length = svg.find("/>", at) + 2 - at;
        pugi::xml_document include;
        include.load_string(svg.substr(at, length).c_str());
        const std::string filled = filling(include.first_child());
        svg.replace(at, length, filled);
        // Goes on behind what was put in. Includes of the same kind within it are therefore not
        // filled, and a drawing that includes itself cannot run forever.
        at += filled.size();
    }
    return svg;
}

// <include scenery="tree"/> stands for all that scenery/tree.svg holds.
std::string WithScenery(const std::string& svg, const std::filesystem::path& art) {
    return WithIncluded(svg, "scenery", [&](const pugi::xml_node& include) {
        const std::string scenery =
            ReadFile(art / "scenery" / (std::string(include.attribute("scenery").value()) + ".svg"));
        // Leaves out the outer svg tag by starting behind the first ">", so the file must begin
        // with that tag, without an XML declaration before it.
        const size_t from = scenery.find('>') + 1;
        return scenery.substr(from, scenery.rfind("</svg>") - from);
    });
}

// <include drawing="strays/bosses/drum" color="flame" x="20" y="10" width="120"/> puts a square drawing
// there, and one with a height fills that place.
std::string WithDrawings(const std::string& svg, const std::filesystem::path& art, const Palette& palette) {
    return WithIncluded(svg, "drawing", [&](const pugi::xml_node& include) {
        // A copy, so that the colour chosen for this include does not reach the others.
        Palette own = palette;
        if (const auto color = include.attribute("color"))
            own.Set("color", palette.Get(color.value()));
        const std::string name = include.attribute("drawing").value();
        const Point corner{include.attribute("x").as_double(), include.attribute("y").as_double()};
        const double width = include.attribute("width").as_double();
        // The scenery goes in before the colours are filled, so that its @ names follow the chosen
        // colour, too. A height left out equals the width: x 20, y 10 and width 120 give the place
        // from 20, 10 to 140, 130.
        return Embedded(
            own.Fill(WithScenery(ReadFile(art / (name + ".svg")), art)),
            {corner.x, corner.y, corner.x + width, corner.y + include.attribute("height").as_double(width)});
    });
}

// <include person="chara/01/bust_happy" x="300" y="20" width="240"/> puts her there.
std::string WithPeople(const std::string& svg, const Portraits& people) {
    return WithIncluded(svg, "person", [&](const pugi::xml_node& include) {
        return Embedded(people.Named(include.attribute("person").value()),
                        {include.attribute("x").as_double(), include.attribute("y").as_double()},
                        include.attribute("width").as_double());
    });
}

// Changes with the drawing and with everybody in it.
uint64_t FingerprintWithPeople(const std::string& svg, const Portraits& people, double scale) {
    // Puts the tag and the person's fingerprint where she would stand, which notices a change in
    // her without having to draw her.
    const std::string cast = WithIncluded(svg, "person", [&](const pugi::xml_node& include) {
        std::ostringstream person;
        include.print(person);
        return person.str() + std::to_string(people.Named(include.attribute("person").value()).fingerprint);
    });
    return Fingerprint({cast, std::to_string(scale)});
}

std::vector<CardSubject> ReadCards(const Build& build) {
    const MasterText master(build.source / "master");
    std::vector<CardSubject> cards;
    for (const auto& card : master.container->cards.All())
        cards.push_back({card->image_id, card->character_id, card->rarity});
    return cards;
}

// Cards whose owners have clothes of their own in cut-scenes have them in battle, too.
void AddSmallFigures(Portraits& people, const std::shared_ptr<const Wardrobe>& wardrobe,
                     const std::vector<CardSubject>& cards) {
    // The same sheet serves all small figures; each gets a picture and a description of its parts.
    const pugi::xml_node sheet = wardrobe->Named("sheet", "small");
    std::set<int64_t> images;
    for (const CardSubject& card : cards) {
        Facts person = PersonOnCard(*wardrobe, card);
        // Cards may share an image, and only the first one makes a figure. Faces are asked for
        // first, so a card without them does not take up the image for a later one.
        if (person.Get("faces").empty() || !images.insert(card.image).second)
            continue;
        if (person.Has("own"))
            person.values["weapon"] = person.Get("own");
        const std::string name = "card/" + std::to_string(card.image) + "/small";
        const Figure figure(*wardrobe, person, sheet);
        // Covers the sheet as well as the figure, so a new arrangement of the parts makes both
        // files anew.
        const uint64_t fingerprint = Fingerprint({std::to_string(figure.Fingerprint()), Markup(sheet)});
        // The wardrobe is kept by the functions because they are called long after this one has
        // returned, and a pugi node is only a handle into a document that must still exist.
        people.pictures.push_back(
            {name, fingerprint, [=, keep = wardrobe] { return PartSheet(figure, sheet).Picture(); }, sheet});
        people.descriptions.push_back({"art/" + name + ".xml", fingerprint, [=, keep = wardrobe] {
                                           return PartSheet(figure, sheet).Description(name);
                                       }});
    }
}

// A view with room beyond its place shows everybody whole on those sides.
void CheckRoom(const std::filesystem::path& png, const pugi::xml_node& view) {
    // Left, above, right and below, in the order of the sides further down. Numbers left out
    // become 0, which means no check on that side.
    auto room = ReadNumbers(view.attribute("beyond").value());
    room.resize(4);
    const engine::Pixels pixels = engine::Pixels::Decode(ReadFile(png));
    const int right = pixels.width - 1, bottom = pixels.height - 1;
    const auto isCut = [&](int fromX, int fromY, int toX, int toY) {
        // Alpha up to 40 of 255 is let through, so that a soft edge does not count as cut.
        constexpr int Faint = 40;
        for (int y = fromY; y <= toY; ++y)
            for (int x = fromX; x <= toX; ++x)
                if (pixels.At(x, y)[3] > Faint)
                    return true;
        return false;
    };
    // Each side is a line one pixel wide along the edge of the picture.
    const std::pair<const char*, bool> sides[] = {{"on the left", isCut(0, 0, 0, bottom)},
                                                  {"above", isCut(0, 0, right, 0)},
                                                  {"on the right", isCut(right, 0, right, bottom)},
                                                  {"below", isCut(0, bottom, right, bottom)}};
    for (int side = 0; side < 4; ++side)
        if (room[side] > 0 && sides[side].second)
            throw std::runtime_error(std::string("it is cut ") + sides[side].first +
                                     ": its view needs more room `beyond`");
}

void PlanPeople(Build& build, const Palette& palette, const Portraits& people, uint64_t code,
                SpriteIndex& index) {
    for (const auto& picture : people.pictures) {
        // The size comes from the view, since the drawing itself is not made before the step runs.
        index.Add(picture.name, ReadPair(picture.view.attribute("size").value()), picture.view);
        const double scale = picture.view.attribute("scale").as_double(PictureScale);
        build.Add("art/" + picture.name + ".png", picture.fingerprint ^ code,
                  [svg = picture.text, scale, view = picture.view](const auto& file) {
                      Rasterise(svg(), file, scale);
                      // Needs the finished file, so it comes after Rasterise; what it throws makes
                      // the step fail.
                      if (view.attribute("beyond"))
                          CheckRoom(file, view);
                  });
    }
    for (const auto& frame : ComicFrames(build.source / "art", palette, people)) {
        index.Add(frame.name, Point{FrameWidth, FrameHeight}, {});
        build.Add("art/" + frame.name + ".png", frame.fingerprint + code,
                  [svg = frame.text](const auto& file) { Rasterise(svg(), file, PictureScale); });
    }
    for (const auto& description : people.descriptions)
        build.Add(description.name, description.fingerprint ^ code,
                  [text = description.text](const auto& file) { WriteFile(file, text()); });
    // Animators are handed over as sources and written out as files; clips further down are only
    // sources.
    for (const auto& [name, text] : people.animators) {
        build.AddSource(name, text);
        build.Add(name, Fingerprint({text}), [text = text](const auto& file) { WriteFile(file, text); });
    }
    for (const auto& [name, text] : people.clips)
        build.AddSource(name, text);
}

}  // namespace

void Rasterise(const std::string& svg, const std::filesystem::path& png, double scale) {
    // Named after the picture, as in "drum.png.svg", so steps that run side by side don't
    // overwrite each other's drawing.
    auto drawing = png;
    drawing += ".svg";
    WriteFile(drawing, svg);
    // These strings must live until the process is started, as the arguments only point into them.
    const std::string zoom = std::to_string(scale), from = drawing.string(), to = png.string();
    const char* arguments[] = {"rsvg-convert", "-z", zoom.c_str(), "-o", to.c_str(), from.c_str(), nullptr};
    pid_t process;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) != 0)
        throw std::runtime_error("rsvg-convert is missing (package librsvg2-bin)");
    int status = 0;
    waitpid(process, &status, 0);
    // Before the status is looked at, so that a failed conversion leaves no drawing behind either.
    std::filesystem::remove(drawing);
    if (status != 0)
        throw std::runtime_error("rsvg-convert cannot draw it");
}

void PlanPictures(Build& build) {
    // One rsvg-convert runs on each core, and would start a thread for each of them.
    setenv("RAYON_NUM_THREADS", "1", 0);
    const auto folder = build.source / "art";
    const Palette palette = Palette::Read(ReadFile(folder / "palette.xml"));
    const pugi::xml_document list = ReadSpriteLists(folder);

    // Stands for the code that draws people. It is mixed only into pictures with somebody in them,
    // so a change there leaves plain drawings alone.
    const uint64_t code = FingerprintOfCode(build, {"content/figures/", "content/Palette"});
    const auto wardrobe = std::make_shared<const Wardrobe>(folder, palette);
    const auto cards = ReadCards(build);
    // Shared, because the steps still look people up after this function has returned.
    const auto people = std::make_shared<Portraits>(wardrobe, cards);
    // Must come before PlanPeople, which goes through the pictures and descriptions added here.
    AddSmallFigures(*people, wardrobe, cards);
    SpriteIndex index;
    const auto add = [&](const std::string& name, const std::string& svg, const pugi::xml_node& options) {
        index.Add(name, svg, options);
        const double scale = options.attribute("scale").as_double(PictureScale);
        const bool hasPeople = svg.find("<include person=") != svg.npos;
        // The people are put in only within the step; the options are not captured, since they
        // point into the list that ends with this function.
        build.Add(
            "art/" + name + ".png", FingerprintWithPeople(svg, *people, scale) + (hasPeople ? code : 0),
            [svg, scale, people](const auto& file) { Rasterise(WithPeople(svg, *people), file, scale); });
    };

    for (auto file : FilesBelow(folder, ".svg")) {
        if (file.string().starts_with("figure/") || file.string().starts_with("scenery/"))
            continue;  // parts of people and places, no pictures by themselves
        const std::string svg = WithDrawings(WithScenery(ReadFile(folder / file), folder), folder, palette);
        // Cuts the ending off the loop's own path, so the file must have been read before.
        const std::string name = file.replace_extension().generic_string();
        const pugi::xml_node options = OptionsOf(list.child("sprites"), name);
        const auto colors = Words(options.attribute("colors").value());
        if (colors.empty())
            add(name, palette.Fill(svg), options);
        // With the colours "red blue", the drawing "ui/button" gives "ui/button_red" and
        // "ui/button_blue", with @color standing for each in turn.
        for (const std::string& color : colors) {
            Palette own = palette;
            own.Set("color", palette.Get(color));
            add(Named(options.attribute("name").as_string(name.c_str()), color), own.Fill(svg), options);
        }
    }
    for (const auto& story : std::filesystem::directory_iterator(build.source / "stories")) {
        // The folder's name is also the beginning of the script's name.
        const std::string id = story.path().filename();
        const std::string drawing = DrawingOfStory(ReadFile(story.path() / (id + "_script.txt")));
        try {
            add("album/" + id, WithDrawings(drawing, folder, palette), {});
        } catch (const std::exception& error) {  // the check of names tells the line in the story
            // One faulty story must not stop the whole planning. Its picture gets a step that
            // fails with the message, which is copied because the exception ends with this block.
            build.Add("art/album/" + id + ".png", 0,
                      [what = std::string(error.what())](const auto&) { throw std::runtime_error(what); });
        }
    }
    PlanPeople(build, palette, *people, code, index);

    // Taken after all pictures have been added; one added later would be missing from the list.
    const std::string xml = index.Xml();
    build.Add("art/sprites.xml", Fingerprint({xml}), [xml](const auto& file) { WriteFile(file, xml); });
}

}  // namespace content
