#pragma once

#include "engine/controls/Control.h"
#include "engine/draw/Text.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

// All but the first take ASCII only, by keys that no input method turns into other letters; what is pasted
// wide becomes plain.
enum class InputKind {
    Any,
    Number,
    Letters,   // and digits
    Password,  // shown as dots
};
ENUM_NAMES(InputKind, Any, Number, Letters, Password)

// A text that the player types. A tap opens the keyboard; a touch elsewhere, Enter or the back key closes it.
class InputField : public Control, public IPointerClick {
public:
    InputKind kind = InputKind::Any;
    int32_t limit = 0;    // in characters; 0: none
    bool lines = false;   // Enter begins a new line
    Ref<Text> label;      // fills a masked parent, in which long texts slide
    Ref<Node> hint;       // shown while the field is empty
    Ref<Node> cursor;     // below the label; shown while the field is being filled
    Ref<Node> composing;  // below the label; underlines what the keyboard still composes
    Action change;        // gets the text, at each change
    Action end;           // gets the text, when the player has finished
    MEMBERS(InputField, Control, text, kind, limit, lines, label, hint, cursor, composing, change, end)
    ACTIONS(SetText, Open, Close)

    const std::string& GetText() const { return text; }
    // Drops what the field does not take, cuts it to the limit, and tells everybody when it changes.
    void SetText(const std::string& wanted);
    // The present text at once, then each change. A word that the keyboard still composes is in it.
    Stream<std::string> Changed() const;
    Stream<std::string> Ended() const { return ended; }

    void Open();  // as if tapped
    void Close();
    bool IsOpen() const { return open; }

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnDeselect() override;
    bool OnKeyboard(const InputEvent& event) override;

private:
    std::string Accepted(std::string_view typed, size_t room) const;
    std::string Seen() const;
    void Put(std::string_view typed);
    void Change(std::string next, size_t nextPlace);
    bool UseKey(InputKey key);
    void StopTyping();
    void Refresh();
    void PlaceCursor();

protected:
    Sprite PictureOf(const Sprite& given) const override;

private:
    std::string text;
    std::string composed;  // on its way from the keyboard
    size_t place = 0;      // of the cursor, in characters
    double touched = 0;    // when the cursor last moved: it doesn't blink then
    float slid = 0;        // to the left, in units
    bool open = false;
    mutable Value<std::string> state;
    Subject<std::string> ended;
};

}  // namespace engine
