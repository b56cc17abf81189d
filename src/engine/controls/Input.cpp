/*
 * Gathers events from the window and from callers in one queue and hands them out once in the
 * input stage. Take and the functions from Press to Compose only append; HandOut polls SDL, takes
 * the queue as this frame's events, and for each one updates the shared State before the current
 * EventSystem gets it. What IsDown, WentDown and Position tell therefore moves on only during the
 * hand-out. BeginTyping and EndTyping set the flag that decides whether a letter key counts itself
 * or is left to SDL's text events.
 */
#include "engine/controls/Input.h"

#include <SDL.h>

#include "engine/base/Strings.h"
#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// The queue waits for the next hand-out, while frame holds what is being handed out. Of the flags,
// wentDown, wentUp and back last for one frame; down and typing stay until something ends them.
struct State {
    std::vector<InputEvent> queue, frame;
    Vec2 position, pressed;
    double pressedAt = -1;
    bool down = false, wentDown = false, wentUp = false, back = false, typing = false;
};
Global<State> state;

void Note(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Press:
            state->position = state->pressed = event.point;
            // The time of handing out, not the time at which the window got the touch.
            state->pressedAt = Time::real;
            state->down = state->wentDown = true;
            return;
        case InputEvent::Move:
            state->position = event.point;
            return;
        case InputEvent::Release:
            state->position = event.point;
            // Needs down as it was before this event: a release without a press doesn't count. A
            // tap that begins and ends in one frame leaves both wentDown and wentUp set, with down
            // off.
            state->wentUp |= state->down;
            state->down = false;
            return;
        case InputEvent::Key:
            state->back |= event.key == InputKey::Back;
            return;
        default:
            return;
    }
}

void PollWindow() {
    // Without a window there is nothing to poll, but events added by calls are still handed out.
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        return;
    SDL_Event event;
    while (SDL_PollEvent(&event))
        if (event.type == SDL_QUIT)
            World::Current().Quit();
        else
            Input::Take(event);
}

void HandOut() {
    PollWindow();
    state->wentDown = state->wentUp = state->back = false;
    // The queue is empty again before any handler runs, so what a handler adds waits for the next
    // frame instead of lengthening this loop.
    state->frame = std::exchange(state->queue, {});
    for (size_t i = 0; i < state->frame.size(); ++i) {
        const InputEvent event = state->frame[i];
        // Comes before the handlers, so that those who ask Input find this event counted, but not
        // the ones behind it.
        Note(event);
        // Asked anew for each event, because the one before may have switched systems on or off.
        EventSystem* const system = EventSystem::Current();
        const bool used = system && system->Handle(event);
        // A field that closes its keyboard keeps the back key from the screen.
        if (used && event.kind == InputEvent::Key && event.key == InputKey::Back)
            state->back = false;
    }
}
const EachWorld handingOut(Stage::Input, HandOut);

void Add(InputEvent event) {
    state->queue.push_back(std::move(event));
}

// The letter or digit on a key. Where digits need Shift, SDL still calls their keys by them.
std::string LetterOn(const SDL_Keysym& pressed) {
    const SDL_Keycode key = pressed.sym;
    if (pressed.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI))
        return "";
    // SDL numbers these keys from 1 to 9 with 0 behind them: the last gives 10 % 10 = 0. Without
    // Num Lock they type nothing.
    if (key >= SDLK_KP_1 && key <= SDLK_KP_0)
        return pressed.mod & KMOD_NUM ? std::to_string((key - SDLK_KP_1 + 1) % 10) : "";
    if (!IsLetterOrDigit(static_cast<char32_t>(key)))
        return "";
    // Shift and Caps Lock cancel each other out: exactly one of them makes a capital. Digits pass
    // through toupper unchanged.
    const bool isCapital = !(pressed.mod & KMOD_SHIFT) != !(pressed.mod & KMOD_CAPS);
    return std::string(1, static_cast<char>(isCapital ? std::toupper(key) : key));
}

bool TakeKey(const SDL_Keysym& pressed) {
    static constexpr std::pair<SDL_Keycode, InputKey> keys[] = {
        {SDLK_RETURN, InputKey::Enter},        {SDLK_KP_ENTER, InputKey::Enter},
        {SDLK_BACKSPACE, InputKey::Backspace}, {SDLK_DELETE, InputKey::Delete},
        {SDLK_LEFT, InputKey::Left},           {SDLK_RIGHT, InputKey::Right},
        {SDLK_HOME, InputKey::Home},           {SDLK_END, InputKey::End},
    };
    // Repeats of a held key are not sorted out, so holding Backspace goes on deleting.
    for (const auto& [code, key] : keys)
        if (code == pressed.sym) {
            Input::Key(key);
            return true;
        }
    if (pressed.sym == SDLK_v && (pressed.mod & (KMOD_CTRL | KMOD_GUI))) {
        // SDL hands over a copy that has to be freed here; Type has made its own string by then.
        // The whole clipboard goes in as one text event, and the field that gets it drops what it
        // doesn't take.
        if (char* const copied = SDL_GetClipboardText()) {
            Input::Type(copied);
            SDL_free(copied);
        }
        return true;
    }
    const std::string letter = LetterOn(pressed);
    // While typing is on, SDL sends the same letter as SDL_TEXTINPUT, and taking the key too would
    // double it. Fields that never call BeginTyping live on the letters from here.
    if (letter.empty() || state->typing)  // then it comes as text
        return false;
    Input::Type(letter);
    return true;
}

}  // namespace

void Input::Press(Vec2 point) {
    Add({InputEvent::Press, point});
}
void Input::Move(Vec2 point) {
    Add({InputEvent::Move, point});
}
void Input::Release(Vec2 point) {
    Add({InputEvent::Release, point});
}
void Input::Scroll(Vec2 point, Vec2 notches) {
    Add({InputEvent::Scroll, point, notches});
}
void Input::Key(InputKey key) {
    Add({.kind = InputEvent::Key, .key = key});
}
void Input::Type(std::string text) {
    Add({.kind = InputEvent::Text, .text = std::move(text)});
}
void Input::Compose(std::string text) {
    Add({.kind = InputEvent::Compose, .text = std::move(text)});
}

bool Input::Take(const SDL_Event& event) {
    // Touch screens report their first finger as a mouse too: that is the one finger there is.
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            if (event.button.button != SDL_BUTTON_LEFT)
                return false;
            const Vec2 point = Screen::FromWindow(Vec2(event.button.x, event.button.y));
            event.type == SDL_MOUSEBUTTONDOWN ? Press(point) : Release(point);
            return true;
        }
        case SDL_MOUSEMOTION:
            // A mouse also moves with no button held: Position follows it, while EventSystem::Move
            // ignores it without a touch.
            Move(Screen::FromWindow(Vec2(event.motion.x, event.motion.y)));
            return true;
        case SDL_MOUSEWHEEL:
            Scroll(Screen::FromWindow(Vec2(event.wheel.mouseX, event.wheel.mouseY)),
                   {event.wheel.preciseX, event.wheel.preciseY});
            return true;
        case SDL_KEYDOWN:
            return TakeKey(event.key.keysym);
        // Back counts when the key is let go, so holding it doesn't repeat it.
        case SDL_KEYUP:
            if (event.key.keysym.sym != SDLK_ESCAPE && event.key.keysym.sym != SDLK_AC_BACK)
                return false;
            Key(InputKey::Back);
            return true;
        case SDL_TEXTINPUT:
            Type(event.text.text);
            return true;
        case SDL_TEXTEDITING:
            Compose(event.edit.text);
            return true;
        case SDL_TEXTEDITING_EXT:
            Compose(event.editExt.text);
            // The receiver owns the text of the extended event; Compose has copied it by now.
            SDL_free(event.editExt.text);
            return true;
        default:
            return false;
    }
}

bool Input::IsDown() {
    return state->down;
}
bool Input::WentDown() {
    return state->wentDown;
}
bool Input::WentUp() {
    return state->wentUp;
}
Vec2 Input::Position() {
    return state->position;
}
Vec2 Input::PressPosition() {
    return state->pressed;
}
double Input::PressTime() {
    return state->pressedAt;
}
bool Input::BackReleased() {
    return state->back;
}
std::span<const InputEvent> Input::Events() {
    // Shows the whole frame, including events whose turn is still to come during the hand-out. The
    // span points into a list that the next hand-out replaces, so it must not be kept.
    return state->frame;
}

void Input::BeginTyping(Rect field) {
    // Set even without a window, so that IsTyping answers the same there.
    state->typing = true;
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        return;
    // The keyboard shows its candidates beside the field, in the window's own units.
    int width = 0, height = 0;
    SDL_Window* const window = SDL_GetKeyboardFocus();
    if (window)
        SDL_GetWindowSize(window, &width, &height);
    const Vec2 screen = Screen::Size();
    if (width > 0 && screen.x > 0) {
        // From screen pixels to window units: a window 1280 wide on a screen of 2560 gives 0.5.
        // SDL counts from the top, so with a height of 1440 a field whose upper edge is at 400
        // begins at (1440 - 400) * 0.5 = 520.
        const float scale = width / screen.x;
        const SDL_Rect place{static_cast<int>(field.min.x * scale),
                             static_cast<int>((screen.y - field.Max().y) * scale),
                             static_cast<int>(field.size.x * scale), static_cast<int>(field.size.y * scale)};
        SDL_SetTextInputRect(&place);
    }
    // Else what is being composed comes in pieces of ten letters.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_StartTextInput();
    // What an input method had left over from the field before is in that field already.
    SDL_PumpEvents();
    // The range also takes in SDL_TEXTINPUT, whose number lies between the two, so finished text
    // from before is dropped as well. Key presses lie outside it and stay.
    SDL_FlushEvents(SDL_TEXTEDITING, SDL_TEXTEDITING_EXT);
}

void Input::EndTyping() {
    state->typing = false;
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_StopTextInput();
}

bool Input::IsTyping() {
    return state->typing;
}

}  // namespace engine
