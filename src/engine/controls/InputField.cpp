/*
 * Lets the player edit a text through keyboard events and keeps label, hint and cursor in step
 * with it. New letters pass Accepted, and after creation each edit ends in Change, which stores
 * text and cursor place, redraws, and then tells the action and the stream. What an input method
 * still composes is kept apart in composed, and Seen inserts it at the cursor for showing. Opening
 * selects the field in the EventSystem, so that a press elsewhere deselects and thereby closes it.
 */
#include "engine/controls/InputField.h"

#include "engine/base/Strings.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Canvas.h"

namespace engine {
namespace {

constexpr double blink = 0.5;  // seconds
constexpr float cursorRoom = 4;

char32_t Plain(char32_t letter) {
    // The wide forms stand in the same order as ASCII from ! to ~, so one shift serves them all: a
    // wide 5 becomes 5.
    return letter >= U'！' && letter <= U'～' ? letter - U'！' + '!' : letter;
}

// Counts in characters, not bytes, so no UTF-8 sequence is torn. With nothing behind from, the
// text comes back as it was.
std::string Without(std::string_view text, size_t from, size_t count) {
    const auto before = CutCharacters(text, from);
    const auto rest = text.substr(before.size());
    return std::string(before) + std::string(rest.substr(CutCharacters(rest, count).size()));
}

}  // namespace

COMPONENT(InputField)

void InputField::OnCreate() {
    Control::OnCreate();
    // A text set beforehand passes the same filter as a typed one, but nobody is told of it.
    text = Accepted(text, limit > 0 ? limit : std::string::npos);
    place = CountCharacters(text);
    if (label) {
        label->rich = false;
        label->wrap = lines;
    }
    Refresh();
}

// --- The text

std::string InputField::Accepted(std::string_view typed, size_t room) const {
    const auto fits = [this](char32_t letter) {
        if (kind == InputKind::Number)
            return letter >= '0' && letter <= '9';
        if (kind == InputKind::Letters)
            return IsLetterOrDigit(letter);
        if (kind == InputKind::Password)
            return letter > ' ' && letter < 0x7F;
        return letter == '\n' ? lines : letter >= ' ' && letter != 0x7F;
    };
    std::string taken;
    // Dropped letters use up no room: for a number with room 2, "1a2b3" gives "12".
    for (size_t count = 0; !typed.empty() && count < room;) {
        char32_t letter = TakeCharacter(typed);
        if (kind != InputKind::Any)
            letter = Plain(letter);
        if (!fits(letter))
            continue;
        AppendCharacter(taken, letter);
        ++count;
    }
    return taken;
}

std::string InputField::Seen() const {
    // With "abcd", the cursor at 2 and "x" being composed, this gives "abxcd".
    const auto before = CutCharacters(text, place);
    return std::string(before) + composed + text.substr(before.size());
}

void InputField::SetText(const std::string& wanted) {
    std::string next = Accepted(wanted, limit > 0 ? limit : std::string::npos);
    const size_t end = CountCharacters(next);
    Change(std::move(next), end);
}

void InputField::Put(std::string_view typed) {
    const size_t length = CountCharacters(text), most = limit > 0 ? limit : std::string::npos;
    // With a limit of 10 and 8 characters there, 2 more fit. The comparison keeps the unsigned
    // difference from wrapping when the text is full.
    const std::string taken = Accepted(typed, most > length ? most - length : 0);
    const auto before = CutCharacters(text, place);
    Change(std::string(before) + taken + text.substr(before.size()), place + CountCharacters(taken));
}

void InputField::Change(std::string next, size_t nextPlace) {
    place = nextPlace;
    touched = Time::real;
    const bool changed = next != text;
    text = std::move(next);
    Refresh();
    // Cursor keys come through here with the text unchanged: the cursor has moved and its blinking
    // begun anew, but there is nothing to tell.
    if (!changed)
        return;
    const Ref<InputField> self = this;
    change.Run(text);
    // The action may have destroyed the field, or set another text; the stream gets the one that
    // stands now.
    if (self)
        state = text;
}

Stream<std::string> InputField::Changed() const {
    // OnCreate fills text without touching the stream's value, so it is brought up to date before
    // anyone listens.
    state = text;
    return state;
}

// --- Filling it

void InputField::Open() {
    if (open || !IsActive() || !CanInteract())
        return;
    // Must come before BeginTyping: selecting this field closes the one open before, whose
    // EndTyping would otherwise switch off the typing just begun.
    if (EventSystem* const system = EventSystem::Current())
        system->Select(node);
    open = true;
    touched = Time::real;
    // The other kinds do without an input method and get their letters from the keys.
    if (kind == InputKind::Any) {
        const Rect own = node->LocalRect();
        const Vec2 corner = LocalToScreen(*node, own.min);
        Input::BeginTyping({corner, LocalToScreen(*node, own.Max()) - corner});
    }
    Refresh();
}

// Ends typing without telling anybody and drops what is being composed. OnDisable needs just that;
// Close saves the composed part first.
void InputField::StopTyping() {
    if (!open)
        return;
    open = false;
    composed.clear();
    Input::EndTyping();
    Refresh();
}

void InputField::Close() {
    if (!open)
        return;
    const std::string underlined = std::exchange(composed, "");
    // Open is off before any action runs, so a handler that calls Close again does nothing and the
    // end is told once.
    StopTyping();
    const Ref<InputField> self = this;
    // What was still underlined becomes part of the text, so that the end action gets all that the
    // player saw.
    Put(underlined);
    if (self)
        end.Run(text);
    if (self)
        ended.Send(text);
}

void InputField::OnDisable() {
    Control::OnDisable();
    StopTyping();
}

void InputField::OnDeselect() {
    Close();
}

void InputField::OnPointerClick(const PointerEvent& event) {
    if (event.dragging || !CanInteract())
        return;
    Open();
    // While something is composed, the label holds more characters than text, and a position in it
    // would be no valid place.
    if (label && composed.empty()) {
        place = text.empty() ? 0 : label->CharacterAt(ScreenToLocal(*label->node, event.position));
        touched = Time::real;
        PlaceCursor();
    }
}

bool InputField::OnKeyboard(const InputEvent& event) {
    if (!open)
        return false;
    switch (event.kind) {
        case InputEvent::Text:
            // The finished text takes the place of the composed one; left in, both would be seen.
            composed.clear();
            Put(event.text);
            return true;
        case InputEvent::Compose:
            composed = event.text;
            touched = Time::real;
            Refresh();
            // Listeners of the stream hear the composed word already, but text and the change
            // action wait until it is final.
            state = Seen();
            return true;
        case InputEvent::Key:
            // While it composes, the keyboard uses the keys itself.
            return !composed.empty() || UseKey(event.key);
        default:
            return false;
    }
}

bool InputField::UseKey(InputKey key) {
    const size_t length = CountCharacters(text);
    switch (key) {
        case InputKey::Back:
            Close();
            // Reported as used, so HandOut keeps this key from closing the screen too.
            return true;
        case InputKey::Enter:
            lines ? Put("\n") : Close();
            return true;
        case InputKey::Backspace:
            if (place > 0)
                Change(Without(text, place - 1, 1), place - 1);
            return true;
        case InputKey::Delete:
            Change(Without(text, place, 1), place);
            return true;
        case InputKey::Left:
            Change(text, place > 0 ? place - 1 : 0);
            return true;
        case InputKey::Right:
            Change(text, std::min(place + 1, length));
            return true;
        case InputKey::Home:
            Change(text, 0);
            return true;
        case InputKey::End:
            Change(text, length);
            return true;
    }
    return false;
}

// --- Showing it

Sprite InputField::PictureOf(const Sprite& given) const {
    const Sprite lit = open ? VariantOf(given, "_focus") : Sprite();
    return lit ? lit : given;
}

void InputField::Refresh() {
    if (hint)
        hint->SetActive(text.empty() && composed.empty());
    if (!label)
        return;
    label->text = Seen();
    if (kind == InputKind::Password) {
        // One dot for each character, so places in the label still match places in the text.
        const size_t count = CountCharacters(label->text);
        label->text.clear();
        for (size_t i = 0; i < count; ++i)
            AppendCharacter(label->text, U'●');
    }
    PlaceCursor();
}

void InputField::PlaceCursor() {
    if (!label)
        return;
    // While composing, the cursor stands behind the new part: place 2 and three composed letters
    // give from 2 and to 5.
    const int from = static_cast<int>(place), to = from + static_cast<int>(CountCharacters(composed));
    const Vec2 begin = label->PlaceOf(from), end = label->PlaceOf(to);
    if (cursor)
        cursor->SetPosition(end);
    if (composing) {
        // One straight line can't underline a part that runs over a line break, so it is hidden
        // then.
        composing->SetActive(to > from && begin.y == end.y);
        composing->SetPosition(begin);
        composing->SetSize({std::max(0.0f, end.x - begin.x), composing->Size().y});
    }
    // The cursor stays in sight, and no room is left over behind the text.
    Node& on = *label->node;
    if (lines || !on.Parent())
        return;
    Rect seen = on.Parent()->LocalRect();
    seen.size.x -= cursorRoom;
    // Where the label would stand without sliding; the old slide is taken out before a new one is
    // worked out.
    const float rest = on.Position().x + slid;
    const float last = label->PlaceOf(static_cast<int>(CountCharacters(label->text))).x;
    const float most = std::max(0.0f, rest + last - seen.Max().x), at = rest + end.x;
    // Slides only as far as the cursor needs. With 0 to 100 in sight, a text 150 long and the
    // cursor at 130, slid goes from 0 to 30. If the text then shrinks to 110 with the cursor at
    // its end, most is 10 and pulls it back. The inner max keeps the bounds in order when the
    // parent is narrower than cursorRoom.
    const float wanted = std::clamp(slid, at - seen.Max().x, std::max(at - seen.Max().x, at - seen.min.x));
    slid = open ? std::clamp(wanted, 0.0f, most) : 0;
    on.SetPosition({rest - slid, on.Position().y, on.Position().z});
}

void InputField::OnLateUpdate() {
    Control::OnLateUpdate();
    // Lit in the first half of each second since the last touch: at 0.3 s yes, at 0.7 s no, at 1.2
    // s again.
    const bool lit = open && std::fmod(Time::real - touched, 2 * blink) < blink;
    if (cursor && (lit || cursor->IsActive()))
        cursor->SetActive(lit);
}

}  // namespace engine
