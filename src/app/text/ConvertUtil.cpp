/*
 * Fills labels, with a default for blank text, and turns text and packed numbers into vectors and
 * colours.
 */
#include "app/text/ConvertUtil.h"

#include "app/MotionUtil.h"
#include "engine/draw/Text.h"

namespace N7::Utils {

void ConvertUtil::SetText(engine::Text* input, std::string_view text, std::string_view defaultStr) {
    if (input)
        input->text = IsNullEmptyOrWhiteSpace(text) ? defaultStr : text;
}

void ConvertUtil::SetTextAnimated(engine::Text* input, std::string_view text, std::string_view defaultStr) {
    if (!input)
        return;
    constexpr float seconds = 0.2f;
    // The text changes between fading out and fading in. By then the caller's views may be gone,
    // so the step holds copies of both strings.
    engine::Sequence(input)
        .Append(MotionUtil::FadeOut(input->node, seconds))
        .Append([input, text = std::string(text), defaultStr = std::string(defaultStr)] {
            SetText(input, text, defaultStr);
            MotionUtil::FadeIn(input->node, seconds, 0);
        });
}

engine::Vec2 ConvertUtil::ToVector2(std::string_view str) {
    // "3,4" gives (3, 4), and "3" gives (3, 0) because a missing part stays 0. Whatever follows a
    // second comma is ignored.
    float parts[2] = {};
    for (float& part : parts) {
        const size_t comma = str.find(',');
        if (!engine::ReadText(part, str.substr(0, comma)))
            throw engine::DataError("no number: " + std::string(str));
        if (comma == std::string_view::npos)
            break;
        str.remove_prefix(comma + 1);
    }
    return {parts[0], parts[1]};
}

engine::Color ConvertUtil::RGBA2Color(uint32_t rgba) {
    // Red is the highest byte and alpha the lowest: 0xFF800000 gives red 1, green 128 / 255 or
    // about 0.5, and blue and alpha 0.
    const auto channel = [rgba](int shift) { return static_cast<float>(rgba >> shift & 255) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

}  // namespace N7::Utils
