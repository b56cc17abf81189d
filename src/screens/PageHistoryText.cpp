/*
 * Turns page stacks, histories, overrides and cached objects into lines for the log. They all
 * describe their loose data through TextOf, so a new readable type needs to be added only there.
 */
#include "screens/PageHistoryText.h"

#include "app/text/Format.h"
#include "screens/SceneTransfer.h"

namespace N7::View {
namespace {

std::string TextOf(const std::any& data) {
    // any_cast wants the exact type: a text stored as a char pointer is not found here and ends as
    // a type name.
    if (const auto* text = std::any_cast<std::string>(&data))
        return *text;
    if (const auto* number = std::any_cast<int>(&data))
        return ToText(*number);
    if (const auto* id = std::any_cast<int64_t>(&data))
        return ToText(*id);
    return data.has_value() ? data.type().name() : "";
}

std::string TextOf(const std::optional<PageStack>& stack) {
    // Without a stack the line stays but is empty, so an entry keeps its order: current id, its
    // stack, previous id, its stack.
    return stack ? ToString(*stack) : "";
}

}  // namespace

std::string ToString(const PageStack& stack) {
    return Format("[PageStack] {0} {1}", stack.target, TextOf(stack.data));
}

std::string ToString(const PageHistory& entry) {
    return Format("[PageHistory] {0}\n{1}\n{2}\n{3}", entry.currentId, TextOf(entry.stack), entry.previousId,
                  TextOf(entry.previousStack));
}

std::string ToString(const PageOverrideCommand& command) {
    return Format("[PageOverrideCommand] {0} {1}", command.targetStr, TextOf(command.data));
}

}  // namespace N7::View

namespace N7::Scene {

std::string ToString(const History& entry) {
    // Whatever is not Single is written as Additive.
    return Format("[History]{0},{1}", entry.scenePath,
                  entry.mode == engine::LoadMode::Single ? "Single" : "Additive");
}

std::string ToString(const CacheObject& cache) {
    return Format("[SceneCache]{0}, {1}, {2}", cache.key, cache.savedTime.ToString("yyyy/MM/dd HH:mm:ss"),
                  View::TextOf(cache.value));
}

}  // namespace N7::Scene
