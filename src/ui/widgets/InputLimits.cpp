/*
 * Cuts the text of input fields, by lines at every change or by characters once input has ended.
 */
#include "ui/widgets/InputLimits.h"

#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"

COMPONENT(TextLineLimit)
COMPONENT(InputFieldLimit)

void TextLineLimit::OnCreate() {
    if (!input)
        input = node->Get<engine::InputField>();
    input->Changed().Subscribe(this, [this](const std::string& text) {
        size_t end = text.find('\n');
        // Ends on the break after the last line allowed: with a limit of 2, "a\nb\nc" gives 1,
        // then 3, and "a\nb" is kept. A limit below 1 works like 1.
        for (int line = 1; line < lineLimit && end != std::string::npos; ++line)
            end = text.find('\n', end + 1);
        if (end != std::string::npos)
            input->SetText(text.substr(0, end));
    });
}

void InputFieldLimit::OnCreate() {
    auto* input = node->Get<engine::InputField>();
    if (!input)
        return;
    input->Ended().Subscribe(this, [this, input](const std::string& text) {
        if (characterLimit > 0)
            input->SetText(std::string(engine::CutCharacters(text, static_cast<size_t>(characterLimit))));
    });
}
