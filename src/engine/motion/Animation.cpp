/*
 * Reads clips and animators from XML and finds the values that their curves move. Reader turns an
 * element into a clip or a set, and AnimatedValue::Of resolves each curve's dotted name to a type
 * and a way to reach it, which decides how the text of its keys is read. Find looks on the shelf
 * in use first and then in two maps that keep what was read from files, until ForgetUnused drops
 * what nobody else holds. At and KeyAt give a curve's state at a time.
 */
#include "engine/motion/Animation.h"

#include <cstring>
#include <pugixml.hpp>

#include "engine/base/Content.h"
#include "engine/base/Strings.h"
#include "engine/base/XmlSource.h"
#include "engine/scene/Component.h"
#include "engine/scene/Shelf.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

DataError NoValue(std::string_view name) {
    return DataError("there is no value \"" + std::string(name) + "\" to move");
}

// How many numbers make up a value that can be blended. 0 means none: such a value is kept as text
// in its keys. Types are compared by address, so TypeOf has to give the same object each time.
int ChannelsOf(const Type& type) {
    if (&type == &TypeOf<Vec2>())
        return 2;
    if (&type == &TypeOf<Vec3>())
        return 3;
    if (&type == &TypeOf<Color>())
        return 4;
    return type.kind == Kind::Real || type.kind == Kind::Int || type.kind == Kind::Bool ? 1 : 0;
}

// The first words that mean the node itself rather than a component. The types are held as
// functions and asked for only when a name is looked up.
const std::pair<std::string_view, std::pair<AnimatedValue::Place, const Type& (*)()>> places[] = {
    {"position", {AnimatedValue::Place::Position, &TypeOf<Vec3>}},
    {"rotation", {AnimatedValue::Place::Rotation, &TypeOf<Vec3>}},
    {"scale", {AnimatedValue::Place::Scale, &TypeOf<Vec3>}},
    {"at", {AnimatedValue::Place::At, &TypeOf<Vec2>}},
    {"size", {AnimatedValue::Place::Size, &TypeOf<Vec2>}},
    {"active", {AnimatedValue::Place::Active, &TypeOf<bool>}},
};

// From a component through its records and lists to a plain value. Tells how many parts of the name that
// took.
size_t FollowMembers(AnimatedValue& value, const std::vector<std::string_view>& parts,
                     std::string_view name) {
    value.component = ComponentType::Find(parts[0]);
    if (!value.component)
        throw DataError("there is no component " + std::string(parts[0]));
    // The component itself counts as the first record. While `record` is set, the loop's condition
    // does not touch value.type, which is still null in the first round.
    const Class* record = &value.component->info();
    size_t next = 1;
    for (; record || value.type->kind == Kind::List; ++next) {
        // The name ended on a record or a list, which cannot be moved as a whole.
        if (next == parts.size())
            throw NoValue(name);
        if (record) {
            const Member* member = record->Find(parts[next]);
            // A computed member has no place of its own to write to.
            if (!member || member->compute)
                throw NoValue(name);
            value.steps.emplace_back(member, 0);
            value.type = &member->type();
        } else {
            int place = 0;
            if (!ReadText(place, parts[next]) || place < 0)
                throw NoValue(name);
            // A step is either a member or, with a null member, a place in a list. "C.points.2"
            // gives the steps (points, 0) and (null, 2) and returns 3. Only types are known here,
            // so the place is not held against a list's length.
            value.steps.emplace_back(nullptr, place);
            value.type = &value.type->element();
        }
        record = value.type->kind == Kind::Record ? &value.type->record() : nullptr;
    }
    return next;
}

// Fills the key's numbers, or its text if the value has no channels, and tells whether the text
// fits the value. It needs the type, channels and channel that AnimatedValue::Of has set.
bool ReadKeyValue(const AnimatedValue& value, std::string_view text, AnimationClip::Key& key) {
    auto& numbers = key.numbers;
    if (value.channels == 0) {
        key.text = text;
        if (value.type == &TypeOf<Sprite>())
            key.picture = Sprite::Find(text);
        return true;
    }
    // A single number lands in numbers[0], even if it is meant for another channel: for
    // "position.y" the key holds y there. A bool becomes 0 or 1.
    if (value.channel >= 0 || value.channels == 1) {
        if (value.type == &TypeOf<bool>()) {
            bool on = false;
            if (!ReadText(on, text))
                return false;
            numbers[0] = on;
            return true;
        }
        return ReadText(numbers[0], text);
    }
    // One number turns in the plane, or scales both sides.
    if (ReadText(numbers[0], text)) {
        // So "90" as a rotation is 0 0 90, "2" as a scale is 2 2 1, and "0.5" as a color sets all
        // four channels, alpha included.
        const float one = numbers[0];
        if (value.place == AnimatedValue::Place::Rotation)
            numbers = {0, 0, one};
        else if (value.place == AnimatedValue::Place::Scale)
            numbers = {one, one, 1};
        else
            numbers = {one, one, one, one};
        return true;
    }
    if (value.channels == 4) {
        Color color;
        if (!ReadText(color, text))
            return false;
        numbers = {color.r, color.g, color.b, color.a};
        return true;
    }
    // Values of two and of three channels both come through here. The preset z is what counts if
    // the text leaves it alone, and a scale of 0 would flatten the node.
    Vec3 point{0, 0, value.place == AnimatedValue::Place::Scale ? 1.0f : 0.0f};
    if (!ReadText(point, text))
        return false;
    numbers = {point.x, point.y, point.z};
    return true;
}

// One file on its way to clips and states.
class Reader : public XmlSource {
public:
    using XmlSource::XmlSource;

    // Reads the curves and calls in any order, then works out the length. Comments and stray text
    // pass unnoticed, since only an unknown element is an error.
    ClipPtr ReadClip(pugi::xml_node element) {
        auto clip = std::make_shared<AnimationClip>();
        clip->name = element.attribute("name").value();
        clip->loops = element.attribute("loop").as_bool();
        Check(element, {"name", "loop", "seconds"});
        for (const auto& child : element.children())
            Located(child, [&] {
                if (!std::strcmp(child.name(), "curve"))
                    clip->curves.push_back(ReadCurve(child));
                else if (!std::strcmp(child.name(), "call"))
                    ReadCall(child, clip->calls);
                else if (child.type() == pugi::node_element)
                    throw DataError(std::string("a clip has no <") + child.name() + ">");
            });
        // Calls of the same moment keep their order in the file. The sort also makes the last call
        // the latest, which the length below relies on.
        std::stable_sort(clip->calls.begin(), clip->calls.end(),
                         [](const auto& a, const auto& b) { return a.at < b.at; });
        // The clip lasts until its latest key or call, unless "seconds" says otherwise. With a
        // last key at 0.6 and a call at 0.8 it is 0.8; seconds="1" makes it 1. ReadCurve refuses a
        // curve without keys, so back() is there.
        for (const auto& curve : clip->curves)
            clip->seconds = std::max(clip->seconds, curve.keys.back().at);
        if (!clip->calls.empty())
            clip->seconds = std::max(clip->seconds, clip->calls.back().at);
        if (const auto seconds = element.attribute("seconds"))
            Located(element, [&] { Set("seconds", clip->seconds, seconds.value()); });
        return clip;
    }

    // The order of the steps matters: states look up clips, and ways look up both states and
    // parameters, so each kind is read in full before the next needs it.
    std::shared_ptr<AnimationSet> ReadSet(pugi::xml_node root) {
        auto set = std::make_shared<AnimationSet>();
        for (const auto& child : root.children("clip"))
            set->clips.push_back(ReadClip(child));
        // States first by name alone, since ways lead in both directions.
        for (const auto& child : root.children("state"))
            Located(child, [&] { set->states.push_back(ReadState(child, *set)); });
        // Goes over all children, not just the parameters, so that an unknown element is reported.
        for (const auto& child : root.children())
            Located(child, [&] { ReadParameter(child, *set); });
        // A file of clips alone has a state for each.
        if (set->states.empty())
            for (int i = 0; i < std::ssize(set->clips); ++i)
                set->states.push_back({set->clips[i]->name, i});
        if (set->states.empty())
            Fail(root.offset_debug(), "there is neither a state nor a clip");
        // One state was added for each such element, in the same order, so counting along pairs
        // them up again. Where the states were made from clips there are no such elements and
        // nothing is counted.
        size_t index = 0;
        for (const auto& child : root.children("state"))
            ReadWays(child, *set, set->states[index++].ways);
        for (const auto& child : root.children("any"))
            ReadWays(child, *set, set->fromAny);
        return set;
    }

private:
    // A misspelled attribute would otherwise be ignored without a word and its default used.
    void Check(pugi::xml_node element, std::initializer_list<std::string_view> known) const {
        for (const auto& attribute : element.attributes())
            if (std::find(known.begin(), known.end(), attribute.name()) == known.end())
                Fail(element.offset_debug(),
                     std::string("<") + element.name() + "> has no \"" + attribute.name() + "\"");
    }

    // keys="0 1; 0.3 1.2 OutBack; 0.6 1": a time, a value, how it gets there.
    AnimationClip::Curve ReadCurve(pugi::xml_node element) {
        Check(element, {"path", "value", "keys", "ease"});
        AnimationClip::Curve curve;
        curve.path = element.attribute("path").value();
        // An empty path and "." are the same place, and only the empty form is kept.
        if (curve.path == ".")
            curve.path.clear();
        curve.name = element.attribute("value").value();
        // Comes before the keys, because the value's type decides how their text is read. A wrong
        // name fails here, on loading.
        curve.value = AnimatedValue::Of(curve.name);
        Ease usual = Ease::Linear;
        if (const auto ease = element.attribute("ease"))
            Set("ease", usual, ease.value());
        for (const auto part : FieldsOf(element.attribute("keys").value(), ';')) {
            AnimationClip::Key key;
            key.ease = usual;
            // A key without a blank is all time and has an empty value; the min keeps substr
            // within the text.
            const size_t blank = std::min(part.find(' '), part.size());
            Set("a key's time", key.at, part.substr(0, blank));
            auto value = Trimmed(part.substr(blank));
            // The last word, or the whole value if it has no blank, as npos + 1 is 0.
            const auto last = value.substr(std::min(value.rfind(' ') + 1, value.size()));
            // A lone word is the value itself, even if it is also the name of an ease. From "0.3
            // 1.2 OutBack" come the time 0.3, the value "1.2" and the ease; in "0.3 1.2 3" the
            // last word names no ease and stays in the value.
            if (last.size() < value.size() && (last == "Jump" || NamesOf(Ease()).Value(last))) {
                key.jumps = last == "Jump";
                if (!key.jumps)
                    key.ease = EaseOf(last);
                value = Trimmed(value.substr(0, value.size() - last.size()));
            }
            if (!ReadKeyValue(curve.value, value, key))
                throw DataError(curve.name + " cannot be \"" + std::string(value) + "\"");
            // There is nothing between off and on to pass through.
            key.jumps |= curve.value.type == &TypeOf<bool>();
            // Two keys may share a time, which makes a sudden change: from that moment the later
            // one counts. The search in At needs this order.
            if (!curve.keys.empty() && key.at < curve.keys.back().at)
                throw DataError("the keys of a curve go forward in time");
            curve.keys.push_back(std::move(key));
        }
        if (curve.keys.empty())
            throw DataError("a curve needs keys");
        return curve;
    }

    // do="OnEnd", "Heart HeartView.SetLevel(3)", several parted by ";".
    void ReadCall(pugi::xml_node element, std::vector<AnimationClip::Call>& calls) {
        Check(element, {"at", "do"});
        float at = 0;
        Set("at", at, element.attribute("at").value());
        for (auto part : FieldsOf(element.attribute("do").value(), ';')) {
            AnimationClip::Call call;
            call.at = at;
            // The bracket is cut off first, so that blanks and dots in the value do not confuse
            // the search for path and component. "Heart HeartView.SetLevel(3)" gives the value
            // "3", the path "Heart", the component "HeartView" and the method "SetLevel".
            if (const size_t bracket = part.find('('); bracket != std::string_view::npos) {
                if (!part.ends_with(')'))
                    throw DataError("a bracket is not closed in \"" + std::string(part) + "\"");
                call.value = part.substr(bracket + 1, part.size() - bracket - 2);
                part = part.substr(0, bracket);
            }
            // The last blank is the one that counts, so a path may have blanks in it. Without one,
            // npos + 1 is 0 below and the part stays whole.
            const size_t blank = part.rfind(' ');
            if (blank != std::string_view::npos)
                call.path = Trimmed(part.substr(0, blank));
            part = part.substr(blank + 1);
            // With a component named, its action is checked on loading. A bare method such as
            // "OnEnd" is taken as it is.
            if (const size_t dot = part.rfind('.'); dot != std::string_view::npos) {
                call.component = part.substr(0, dot);
                const ComponentType* type = ComponentType::Find(call.component);
                if (!type)
                    throw DataError("there is no component " + call.component);
                if (!type->info().FindAction(part.substr(dot + 1)))
                    throw DataError("there is no action " + std::string(part));
                part = part.substr(dot + 1);
            }
            call.method = part;
            calls.push_back(std::move(call));
        }
    }

    AnimationSet::State ReadState(pugi::xml_node element, const AnimationSet& set) {
        Check(element, {"name", "clip", "speed", "blend", "keeps"});
        AnimationSet::State state;
        state.name = element.attribute("name").value();
        state.keeps = element.attribute("keeps").as_bool();
        if (const auto speed = element.attribute("speed"))
            Set("speed", state.speed, speed.value());
        if (const auto blend = element.attribute("blend"))
            Set("blend", state.blend, blend.value());
        // Without the attribute the clip of the state's own name is taken, and it is no error if
        // there is none. A clip that is asked for by name must exist. Of clips with equal names
        // the last one wins.
        const auto clip = element.attribute("clip");
        const std::string wanted = clip ? clip.value() : state.name;
        for (int i = 0; i < std::ssize(set.clips); ++i)
            if (set.clips[i]->name == wanted)
                state.clip = i;
        if (clip && state.clip < 0)
            throw DataError("there is no clip \"" + wanted + "\"");
        return state;
    }

    void ReadParameter(pugi::xml_node element, AnimationSet& set) {
        // Elements that ReadSet handles elsewhere, and comments, leave before the check of
        // attributes, since theirs are different.
        const std::string_view kind = element.name();
        AnimationSet::Parameter parameter;
        parameter.name = element.attribute("name").value();
        if (kind == "bool")
            parameter.first = element.attribute("value").as_bool();
        else if (kind == "int")
            parameter = {parameter.name, AnimationSet::Kind::Int, element.attribute("value").as_int()};
        else if (kind == "trigger")
            parameter.kind = AnimationSet::Kind::Trigger;
        else if (kind == "clip" || kind == "state" || kind == "any" || element.type() != pugi::node_element)
            return;
        else
            throw DataError("an animator has no <" + std::string(kind) + ">");
        Check(element, {"name", "value"});
        set.parameters.push_back(std::move(parameter));
    }

    // Adds the ways out of one state, or out of any, in the order of the file. The states and
    // parameters of the set must be complete by now.
    void ReadWays(pugi::xml_node element, const AnimationSet& set, std::vector<AnimationSet::Way>& ways) {
        for (const auto& child : element.children("to"))
            Located(child, [&] {
                Check(child, {"state", "when", "after"});
                AnimationSet::Way way;
                way.to = set.StateNamed(child.attribute("state").value());
                if (way.to < 0)
                    throw DataError(std::string("there is no state \"") + child.attribute("state").value() +
                                    "\"");
                // Blanks part the conditions, so there can be none inside "level>2".
                for (const auto part : FieldsOf(child.attribute("when").value(), ' '))
                    way.when.push_back(ReadCondition(part, set));
                // Without any condition the clip plays to its end.
                way.after = way.when.empty() ? 1 : 0;
                // Replaces either default, so a way can have both conditions and a time to wait
                // for.
                if (const auto after = child.attribute("after"))
                    Set("after", way.after, after.value());
                ways.push_back(std::move(way));
            });
    }

    // "run", "!run", "level=2", "level>2", "level<2"
    static AnimationSet::Condition ReadCondition(std::string_view written, const AnimationSet& set) {
        using Test = AnimationSet::Condition::Test;
        AnimationSet::Condition condition;
        auto name = written;
        // "!" and a comparison do not go together: in "!level=2" all of "level=2" would be taken
        // for the parameter's name. "level>2" splits at 5 into the name "level", the test More and
        // the number 2.
        if (name.starts_with('!')) {
            condition.test = Test::Not;
            name.remove_prefix(1);
        } else if (const size_t sign = name.find_first_of("=<>"); sign != std::string_view::npos) {
            condition.test = name[sign] == '=' ? Test::Equal : name[sign] == '<' ? Test::Less : Test::More;
            Set("a condition's number", condition.number, name.substr(sign + 1));
            name = name.substr(0, sign);
        }
        condition.parameter = set.ParameterNamed(name);
        if (condition.parameter < 0)
            throw DataError("there is no parameter \"" + std::string(name) + "\"");
        return condition;
    }
};

// What was read from files, by path without folder and ending. Everyone who asks for a path shares
// the same object while it is kept.
Global<std::map<std::string, std::shared_ptr<const AnimationSet>, std::less<>>> sets;
Global<std::map<std::string, ClipPtr, std::less<>>> clips;

template <class T>
std::shared_ptr<const T> FindFile(std::map<std::string, std::shared_ptr<const T>, std::less<>>& known,
                                  std::string_view path) {
    // A file is read on its first use only. One that does not exist gives null and is not
    // remembered, so it is looked for again next time.
    if (const auto found = known.find(path); found != known.end())
        return found->second;
    const std::string file = "animations/" + std::string(path) + ".xml";
    if (!Content::Find(file))
        return nullptr;
    const Shelf::Use builtIn(nullptr);
    // The right side is evaluated first, so if reading throws, no empty entry is left in the map.
    return known[std::string(path)] = T::Read(Content::Read(file), file);
}

// "animations/hero/walk.xml" becomes "hero/walk", the form in which Find takes it; 11 is the
// length of the folder with its slash. A name without the ending stays whole.
std::string NameOfFile(std::string_view fileName) {
    if (fileName.starts_with("animations/"))
        fileName.remove_prefix(11);
    return std::string(fileName.substr(0, fileName.rfind(".xml")));
}

}  // namespace

// Resolves "position", "position.y" or a path through a component, and throws DataError for a name
// that leads nowhere. The words for the node itself come before components. If the name is used
// up, the value moves as a whole; one more letter picks a single channel, as in "position.y",
// which is channel 1 of 3.
AnimatedValue AnimatedValue::Of(std::string_view name) {
    const auto parts = FieldsOf(name, '.');
    if (parts.empty())
        throw NoValue(name);
    AnimatedValue value;
    for (const auto& [word, place] : places)
        if (word == parts[0]) {
            value.place = place.first;
            value.type = &place.second();
        }
    const size_t next = value.type ? 1 : FollowMembers(value, parts, name);
    value.channels = ChannelsOf(*value.type);
    if (next == parts.size())
        return value;
    const size_t letter = std::string_view(value.channels == 4 ? "rgba" : "xyz").find(parts[next]);
    // The length has to be checked as well: find would also accept "xy", at 0. A "z" on a value of
    // two channels is found at 2 and refused by the comparison with their number.
    const bool isOneLastLetter = next + 1 == parts.size() && parts[next].size() == 1;
    if (!isOneLastLetter || value.channels < 2 || letter >= static_cast<size_t>(value.channels))
        throw NoValue(name);
    value.channel = static_cast<int>(letter);
    return value;
}

std::array<float, 4> AnimationClip::Curve::At(float time) const {
    // The first key later than `time`. The curve must have keys, as ReadCurve ensures, because
    // before the first one that key is read.
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float now, const Key& key) { return now < key.at; });
    if (next == keys.begin())
        return next->numbers;
    const Key& last = *std::prev(next);
    // After the last key its value holds, and before a jump the old value holds until the moment
    // of the next key.
    if (next == keys.end() || next->jumps)
        return last.numbers;
    // The ease belongs to the key being approached. `next` is later than `time` and `last` is not,
    // so the divisor is above 0. From 1 at 0 to 1.2 at 0.3, a linear ease gives 1.1 at 0.15.
    const float part = Eased(next->ease, (time - last.at) / (next->at - last.at));
    std::array<float, 4> now;
    for (int i = 0; i < 4; ++i)
        now[i] = Lerp(last.numbers[i], next->numbers[i], part);
    return now;
}

// For values that cannot be blended, such as texts and pictures: the latest key reached, or the
// first one before its time has come.
const AnimationClip::Key& AnimationClip::Curve::KeyAt(float time) const {
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float now, const Key& key) { return now < key.at; });
    return next == keys.begin() ? *next : *std::prev(next);
}

ClipPtr AnimationClip::Read(std::string_view text, std::string_view fileName) {
    Reader reader(text, fileName);
    return reader.ReadClip(reader.Root("clip"));
}

ClipPtr AnimationClip::Find(std::string_view path) {
    // A shelf's own clip hides a file of the same path.
    const auto own = Shelf::InUse() ? Shelf::InUse()->FindClip(path) : nullptr;
    return own ? own : FindFile(*clips, path);
}

// The first of that name, or -1, which ReadWays reports as an error.
int AnimationSet::StateNamed(std::string_view name) const {
    const auto found =
        std::find_if(states.begin(), states.end(), [&](const State& state) { return state.name == name; });
    return found == states.end() ? -1 : static_cast<int>(found - states.begin());
}

int AnimationSet::ParameterNamed(std::string_view name) const {
    const auto found = std::find_if(parameters.begin(), parameters.end(),
                                    [&](const Parameter& parameter) { return parameter.name == name; });
    return found == parameters.end() ? -1 : static_cast<int>(found - parameters.begin());
}

std::shared_ptr<const AnimationSet> AnimationSet::Read(std::string_view text, std::string_view fileName) {
    Reader reader(text, fileName);
    const auto set = reader.ReadSet(reader.Root("animator"));
    // A set is named after its file, while a clip has its name from an attribute.
    set->name = NameOfFile(fileName);
    return set;
}

std::shared_ptr<const AnimationSet> AnimationSet::Find(std::string_view path) {
    const auto own = Shelf::InUse() ? Shelf::InUse()->FindAnimator(path) : nullptr;
    return own ? own : FindFile(*sets, path);
}

void Animation::ForgetUnused() {
    // A count of 1 means that only the map still holds it. It is read from its file again when
    // next asked for.
    const auto isUnused = [](const auto& known) { return known.second.use_count() == 1; };
    std::erase_if(*sets, isUnused);
    std::erase_if(*clips, isUnused);
}

bool TextForm<Animation>::Read(Animation& value, std::string_view text) {
    // An empty text means no animation and is a success. A path that is not found also leaves the
    // set null, but returns false.
    value.set = text.empty() ? nullptr : AnimationSet::Find(text);
    return text.empty() || value.set;
}

}  // namespace engine
