/*
 * Checks that the names used by layouts, stories, code and table rows stand for something that the
 * build makes or a source holds. The constructor of Check first gathers what is known, sorted by
 * kind, from the planned build, the source folders and the CSV files. Run then goes through the
 * users of names, and each name found passes through Need or NeedOneOf, which report it when it is
 * unknown. The reports carry the shared place, so that must be set before anything is looked at.
 * Names excused in names.xml are dropped in Report.
 */
#include "content/NameCheck.h"

#include <algorithm>
#include <cctype>
#include <optional>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "app/text/TextData.h"
#include "content/Build.h"
#include "content/Filling.h"
#include "content/StoryWords.h"
#include "content/figures/Wardrobe.h"
#include "data/master/MasterDataContainer.h"
#include "engine/base/CsvReader.h"

namespace fs = std::filesystem;

namespace content {
namespace {

using Names = std::set<std::string>;

// Taking an unsigned char matters: isalnum is undefined for negative values, which bytes of UTF-8
// text may have as plain char.
bool IsLetter(unsigned char c) {
    return std::isalnum(c) || c == '_';
}

// "ui/button_" and "ui/button_{0}" stand for all that begin so.
bool Holds(const Names& names, const std::string& name) {
    // Only what comes before the first brace counts, so "ui/{0}_big" asks just for something that
    // begins with "ui/".
    const std::string beginning = name.substr(0, name.find('{'));
    if (beginning == name && !name.ends_with('_') && !name.ends_with('/'))
        return names.contains(name);
    // The set is sorted, so if any name begins this way, the first one not below the beginning
    // does.
    const auto next = names.lower_bound(beginning);
    return next != names.end() && next->starts_with(beginning);
}

// Each text of the line that follows an `opening` and ends before a `closing`.
std::vector<std::string> Between(const std::string& line, std::string_view opening, char closing) {
    std::vector<std::string> texts;
    for (size_t from = line.find(opening); from != line.npos;) {
        from += opening.size();
        const size_t end = line.find(closing, from);
        if (end == line.npos)
            break;
        texts.push_back(line.substr(from, end - from));
        // Goes on behind the closing character. When opening and closing are both a quote, the end
        // of one text would otherwise pass for the start of the next.
        from = line.find(opening, end + 1);
    }
    return texts;
}

// What a call itself is given, up to the bracket that closes it; nothing while that is still to come.
std::optional<std::string> Arguments(const std::string& line, size_t from) {
    // Starts behind the opening bracket, at depth 1, and keeps only what stands at that depth.
    // From `"A", F("B"), "C")` it returns `"A", F), "C"`, so the text given to the inner call is
    // left out. Brackets inside quotes don't count.
    std::string own;
    bool isText = false;
    int open = 1;
    for (size_t at = from; at < line.size(); ++at) {
        isText ^= line[at] == '"';
        open += !isText && line[at] == '(';
        open -= !isText && line[at] == ')';
        if (open == 0)
            return own;
        if (open == 1)
            own += line[at];
    }
    return std::nullopt;
}

// Dialogs take "Cl_Order_Expired" for the name of an entry of the text table, and show anything else.
bool LooksLikeTextId(const std::string& text) {
    // "Close" passes; "Are you sure?" does not, for its blanks and its question mark.
    return !text.empty() && std::isupper(static_cast<unsigned char>(text.front())) &&
           std::ranges::all_of(text, IsLetter);
}

// Of `constexpr auto Help = "...";`.
std::string ConstantOf(const std::string& line) {
    const size_t end = line.find(" =");
    // The word must stand before the equals sign, or the line merely assigns something.
    if (end == line.npos || line.find("const") > end)
        return "";
    // Walks back over the name. For an array the character before " =" is a bracket, so the result
    // is empty.
    size_t from = end;
    while (from > 0 && IsLetter(line[from - 1]))
        --from;
    return line.substr(from, end - from);
}

// The end of a path is no word.
int CountWord(const std::string& text, const std::string& word) {
    int count = 0;
    // Starts at 1 so that there is a character before each find. Looking one past the end is
    // allowed, as a std::string gives a null character there.
    for (size_t at = text.find(word, 1); at != text.npos; at = text.find(word, at + 1))
        count += !IsLetter(text[at - 1]) && text[at - 1] != '/' && !IsLetter(text[at + word.size()]);
    return count;
}

// Lives for one check: the constructor fills what is known, Run fills the faults. The steps in
// between talk to each other through place, code and unfinished.
class Check {
public:
    explicit Check(const Build& build) : build(build), words(root) {
        // Without the list nothing can be excused and no rows can be followed, so a failure ends
        // the check instead of becoming a fault.
        if (const auto result = list.load_file((build.source / "names.xml").c_str()); !result)
            throw std::runtime_error(std::string("names.xml: ") + result.description());
        AddBuilt("picture", "art/");
        AddBuilt("bundle", "bundles/");
        AddBuilt("animation", "animations/");
        AddSources("animation", "animations");
        AddSources("template", "templates");
        AddSources("scene", "scenes");
        // A scene in a subfolder is thus known twice, with its folder and without.
        for (const fs::path& scene : FilesBelow(build.source / "scenes", ".xml"))
            known["scene"].insert(scene.stem());  // buttons load it by its bare name
        for (const auto& word : list.child("names").children("word"))
            for (const std::string& name : Words(word.attribute("name").value()))
                excused.insert(name);
        for (const auto& [name, value] : NamesOf(N7::Utils::TextData::IDs{}).entries)
            known["text"].emplace(name);
        // Cues are known by file name alone, without folder or ending.
        for (const fs::path cue : build.Beginning("sounds/"))
            known["cue"].insert(cue.stem());
        // The folder that holds the file names the actor; the set swallows the repeats when a
        // folder has several files.
        for (const fs::path model : build.Beginning("actors/"))
            known["actor"].insert(model.parent_path().filename());
        // One folder holds both kinds, told apart by how they begin: "mtn_nod" is the gesture
        // "nod", "pose_sit" is neither, and whatever else is there is a face.
        for (const fs::path motion : build.Beginning("actors/all/motion/")) {
            const std::string name = motion.stem();
            if (name.starts_with("mtn_"))
                known["gesture"].insert(name.substr(4));
            else if (!name.starts_with("pose_"))
                known["face"].insert(name);
        }
        // Pages are known the way they are asked for: "help.html" becomes "/pages/help".
        for (fs::path page : FilesBelow(build.source / "pages", ".html"))
            known["page"].insert("/pages" / page.replace_extension());
        for (const char* folder : {"master", "server"})
            for (const fs::path& file : FilesBelow(build.source / folder, ".csv"))
                AddRows(folder / file);
    }

    // These folders are taken from the root and not from the build's source, so that the places in
    // the faults read "content/scenes/...".
    std::vector<std::string> Run() {
        for (const char* folder : {"scenes", "templates", "animations", "models", "effects"})
            EachLine(fs::path("content") / folder, ".xml", &Check::LayoutLine);
        for (const char* folder : {"scenes", "templates"})
            Texts(fs::path("content") / folder);
        for (const char* folder : {"stories", "story_common", "story_dev"})
            EachLine(fs::path("content") / folder, ".txt", &Check::StoryLine);
        // Comes after the layouts and stories only for the order of the faults; it gathers the
        // sources it needs by itself.
        Code();
        Rows();
        return faults;
    }

private:
    // The file is taken by value because its ending is cut off here, and both sets receive the
    // shortened name.
    void Add(const std::string& kind, fs::path file) {
        known[kind].insert(file.replace_extension());
        paths.insert(file);
    }
    void AddBuilt(const std::string& kind, const std::string& folder) {
        for (const std::string& file : build.Beginning(folder))
            Add(kind, file.substr(folder.size()));
    }
    void AddSources(const std::string& kind, const std::string& folder) {
        for (const fs::path& file : FilesBelow(build.source / folder, ".xml"))
            Add(kind, file);
    }
    // By each of their cells: "master/characters/id/1". Whoever names 0 names none.
    void AddRows(fs::path file) {
        // Must come before the columns are made, because replace_extension below changes the path
        // itself.
        const std::string text = ReadFile(build.source / file);
        engine::CsvReader reader(text);
        std::vector<std::string> columns;
        // Joining an empty last part leaves a slash at the end, so a column becomes
        // "master/characters/id/" and a cell can simply be appended.
        for (const auto& column : reader.Next())
            columns.push_back(file.replace_extension() / column.value_or("") / "");
        // Makes a reference to 0 known in each column, even if no row holds a 0.
        for (const std::string& column : columns)
            known["row"].insert(column + '0');
        // A row may have more or fewer cells than the header; only the pairs that exist are taken.
        for (auto row = reader.Next(); !row.empty(); row = reader.Next())
            for (size_t i = 0; i < std::min(row.size(), columns.size()); ++i)
                known["row"].insert(columns[i] + row[i].value_or(""));
    }

    // An empty name asks for nothing and passes.
    void Need(const std::string& kind, const std::string& name) {
        if (!name.empty() && !Holds(known[kind], name))
            Report(kind, name);
    }
    // Of what there are only a few, a fault tells them all.
    void NeedOneOf(const std::string& kind, const std::string& name) {
        // The name must match exactly here; endings such as "_" do not stand for a group as they
        // do in Need.
        if (name.empty() || known[kind].contains(name))
            return;
        std::string all;
        for (const std::string& one : known[kind])
            all += ' ' + one;
        Report(kind, name + ", only" + all);
    }
    // The one way into the faults. The place is the one set last, so callers set it before they
    // look.
    void Report(const std::string& kind, const std::string& name) {
        if (!excused.contains(name))
            faults.push_back(place + ": no " + kind + ' ' + name);
    }

    // Gives each line to the chosen method with its place, counted from 1.
    void EachLine(const fs::path& folder, std::string_view ending, void (Check::*look)(const std::string&)) {
        for (const fs::path& file : FilesBelow(root / folder, ending)) {
            // Files that define the words of stories are no stories, so their lines are not
            // checked as such.
            if (words.IsList(folder / file))
                continue;
            std::istringstream text(ReadFile(root / folder / file));
            int number = 0;
            for (std::string line; std::getline(text, line);) {
                place = (folder / file).string() + ':' + std::to_string(++number);
                (this->*look)(line);
            }
        }
    }

    void LayoutLine(const std::string& line) {
        // The blank in front keeps an attribute from being found at the end of a longer one: "
        // sound=" does not match "endsound=".
        static constexpr std::pair<const char*, const char*> attributes[] = {
            {" sprite=\"", "picture"},    {" sprites=\"", "picture"},     {" texture=\"", "picture"},
            {" template=\"", "template"}, {" animation=\"", "animation"}, {" sound=\"", "cue"},
            {" sceneName=\"", "scene"},   {" textDataId=\"", "text"}};
        // One attribute may hold several names, and each is needed on its own.
        for (const auto& [attribute, kind] : attributes)
            for (const std::string& names : Between(line, attribute, '"'))
                for (const std::string& name : Words(names))
                    Need(kind, name);
        for (const std::string& cue : Between(line, "PlaySound(", ')'))
            Need("cue", cue);
    }

    // <Text id="Close"/>; other elements have ids of their own.
    void Texts(const fs::path& folder) {
        for (const fs::path& file : FilesBelow(root / folder, ".xml")) {
            // Kept beside the parsed document, since its line breaks are counted below.
            const std::string text = ReadFile(root / folder / file);
            pugi::xml_document layout;
            if (!layout.load_string(text.c_str()))
                continue;  // the game tells what is wrong with it
            for (const auto& id : layout.select_nodes("//Text/@id")) {
                const auto line =
                    std::count(text.begin(), text.begin() + id.parent().offset_debug(), '\n') + 1;
                place = (folder / file).string() + ':' + std::to_string(line);
                Need("text", id.attribute().value());
            }
        }
    }

    void StoryLine(const std::string& line) {
        const auto fields = StoryWords::FieldsOf(line);
        if (fields.empty())
            return;
        const std::string& word = fields[0];
        // An unknown word is reported, but its line is still followed, as some kinds are
        // recognised by the ending alone.
        if (!words.Has(word))
            Report("word of stories", word);
        // From here on a word without a first argument, or with one that names no resource, needs
        // nothing.
        const std::string name = fields.size() > 1 ? words.Resource(fields[1]) : "";
        if (name.empty())
            return;
        // The first field behind the word is the name, except for faces and gestures, where it is
        // the actor and the second field is checked. A sprite may lie in three places: for "drum"
        // that is "strays/portraits/drum", anything that begins with "strays/bosses/drum_", or
        // "story/sprite/drum". Only the last is named in the fault.
        if (word == "se" || word == "se_loop" || word == "se_load" || word == "bgm" || word == "bgm_load")
            Need("cue", name);
        else if (word == "bg" || word == "背景")
            Need("picture", "story/bg/" + name);
        else if (word == "人物" || word == "actor" || word == "actor_setup")
            Need("actor", name);
        else if (word == "actor_face" && fields.size() > 2)
            NeedOneOf("face", words.Resource(fields[2]));
        else if (word == "しぐさ" && fields.size() > 2)
            NeedOneOf("gesture", words.Resource(fields[2]));
        else if (word.ends_with("_prefab"))
            Need("template", name);
        else if (word == "sprite" && !Holds(known["picture"], "strays/portraits/" + name) &&
                 !Holds(known["picture"], "strays/bosses/" + name + '_'))
            Need("picture", "story/sprite/" + name);
    }

    void Code() {
        // All sources are read before the first line is checked, because IsUnusedConstant counts
        // words over the whole of them, not just over the rooms.
        for (const std::string_view ending : {".h", ".cpp"})
            for (const fs::path& file : FilesBelow(root / "src", ending))
                code += ReadFile(root / "src" / file);
        for (const std::string& room : Words(list.child("names").attribute("rooms").value()))
            for (const std::string_view ending : {".h", ".cpp"})
                EachLine("src/" + room, ending, &Check::CodeLine);
    }

    void CodeLine(const std::string& whole) {
        // Joins what the line before left open, so that a constant's name and its text on the next
        // line are seen together. A fault then carries the place of the later line.
        const std::string line = unfinished + whole.substr(0, whole.find("//"));
        unfinished = line.ends_with('=') ? line : "";
        if (line.starts_with('#'))
            return;
        for (const std::string call : {"Confirm(", "Notice(", "Popup("}) {
            const size_t at = line.find(call);
            // The call must begin a name of its own: "ShowNotice(" is not taken for "Notice(".
            if (at == line.npos || (at > 0 && IsLetter(line[at - 1])))
                continue;
            const auto words = Arguments(line, at + call.size());
            // The call goes on in the next line. All of it is put aside and nothing below is done
            // yet, so its texts are looked at once, when it is whole.
            if (!words) {
                unfinished = line + ' ';
                return;
            }
            // Only texts given to the call itself are taken; those of calls inside it may mean
            // something else.
            for (const std::string& text : Between(*words, "\"", '"'))
                if (LooksLikeTextId(text))
                    Need("text", text);
        }
        for (const std::string& text : Between(line, "\"", '"')) {
            // Names of content hold neither blanks nor dots, so sentences and file names drop out
            // here.
            if (text.find_first_of(" .") != text.npos)
                continue;
            // A cue is told by "_se_" within it or by standing first in a call that ends in
            // "BGM("; the rest are checked only if they look like paths.
            if (text.find("_se_") != text.npos || line.find("BGM(\"" + text + '"') != line.npos)
                Need("cue", text);
            else if (IsMissingPath(text) && !IsUnusedConstant(line))
                Report("picture, template or bundle", text);
        }
    }

    // A text is taken for a path when its first folder is one of the content's.
    bool IsMissingPath(const std::string& text) const {
        // If "ui/" is known and "ui/button" is not, the text is missing, unless "ui/button/" is
        // the beginning of something. A text like "text/html" passes when there is no folder
        // "text".
        const size_t slash = text.find('/');
        return slash != text.npos && Holds(paths, text.substr(0, slash + 1)) && !Holds(paths, text) &&
               !Holds(paths, text + '/');
    }

    bool IsUnusedConstant(const std::string& line) const {
        // A constant found once in all the code is only declared, so nobody asks for the path it
        // holds.
        const std::string constant = ConstantOf(line);
        return !constant.empty() && CountWord(code, constant) == 1;
    }

    // A picture may be built in, or come in a bundle of its name.
    void Rows() {
        MasterText master(build.source / "master");
        // The name of an entry's element is the kind of what its rows need, and its attributes are
        // patterns filled in anew for each row.
        for (const auto& entry : list.child("names").select_nodes("*[@table or @rows]")) {
            const std::string kind = entry.node().name();
            for (const Filling& row : Filling::Of(entry.node(), master, build.source)) {
                place = row.place;
                const auto except = Words(row.Fill(entry.node().attribute("except").value()));
                // The words are fewer as a set than as a list when one of them occurs twice, and
                // such a row is passed over. An exception filled in as "3 3 4" has three words but
                // two different ones, while "5 3 4" has three of both and is checked.
                if (Names(except.begin(), except.end()).size() < except.size())
                    continue;
                for (const std::string& name : Words(row.Fill(entry.node().attribute("name").value())))
                    if (kind != "picture" || !known["bundle"].contains(name))
                        Need(kind, name);
            }
        }
    }

    // Only a reference, so the build must outlive the check. It stands before root, and root
    // before words, because members are made in this order and each of the two needs the one above
    // it.
    const Build& build;
    const fs::path root = build.source / "..";
    const StoryWords words;
    pugi::xml_document list;
    std::map<std::string, Names> known;  // by kind
    Names paths;                         // of all kinds but cues
    Names excused;
    // Of all files in src, one after the other; used only for counting.
    std::string code;
    std::string unfinished;  // the last line of code, when it ended with "="
    std::string place;       // of what is being looked at
    std::vector<std::string> faults;
};

}  // namespace

std::vector<std::string> MissingNames(const Build& build) {
    return Check(build).Run();
}

}  // namespace content
