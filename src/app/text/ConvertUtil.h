#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/text/EnumUtil.h"
#include "app/text/TextData.h"
#include "engine/base/Math.h"
#include "engine/base/Xml.h"
#include "engine/scene/Node.h"

namespace engine {
class Text;
}

namespace N7::Utils {

struct ConvertUtil {
    static const std::string& ConvertToString(TextData::IDs inputId) { return TextData::Get(inputId).text; }
    static std::string ConvertToString(TextData::IDs inputId, const std::vector<std::string>& arg) {
        return TextData::Format(inputId, arg);
    }
    // The identifier of that name, in any letter case; Empty when there is none.
    static TextData::IDs AsIDs(std::string_view inputString) { return ToEnum<TextData::IDs>(inputString); }
    static const std::string& ToN7Str(std::string_view inputString) {
        return ConvertToString(AsIDs(inputString));
    }
    static std::string ToN7Str(std::string_view inputString, const std::vector<std::string>& arg) {
        return TextData::Format(AsIDs(inputString), arg);
    }

    // Blanks alone count as nothing; tabs and line breaks are content.
    static bool IsNullEmptyOrWhiteSpace(std::string_view input) {
        return input.find_first_not_of(' ') == std::string_view::npos;
    }
    static std::string RemoveNewLine(std::string text) {
        std::erase(text, '\n');
        return text;
    }

    // The default stands in for a text of blanks. An absent widget is ignored.
    static void SetText(engine::Text* input, std::string_view text, std::string_view defaultStr);
    // The old text fades out, the new one in.
    static void SetTextAnimated(engine::Text* input, std::string_view text, std::string_view defaultStr);

    static void SetActiveExt(engine::Node* self, bool active) {
        if (self)
            self->SetActive(active);
    }
    template <class T>
    static void SetActiveExt(const engine::Ref<T>& self, bool active) {
        if constexpr (std::is_same_v<T, engine::Node>)
            SetActiveExt(self.get(), active);
        else if (self)
            SetActiveExt(self->node, active);
    }

    // "1.5,2"; a missing part is 0. Throws engine::DataError when a part is no number.
    static engine::Vec2 ToVector2(std::string_view str);
    static engine::Color RGBA2Color(uint32_t rgba);

    // For lines of the log.
    template <class T>
    static std::string DumpObject(const T& object) {
        return engine::ToXml(object);
    }
};

}  // namespace N7::Utils
