/*
 * Helps Handed to look inside what a screen was given and to log a type that does not fit. The
 * tutorial's wrapping is taken off first, so the check and the message concern the content.
 */
#include "screens/Handed.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string>
#include <typeinfo>

#include "app/text/Format.h"
#include "engine/base/Log.h"
#include "screens/SceneRootController.h"

namespace N7::Scene::detail {
namespace {

std::string NameOf(const std::type_info& type) {
    // The demangler allocates with malloc, hence free; when it fails it gives null, and the raw
    // name is used.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : type.name();
}

}  // namespace

const std::any& Unwrap(const std::any& data) {
    const auto* sent = std::any_cast<Tutorial::TutorialSendData>(&data);
    // A reference into data, valid only as long as data is.
    return sent ? sent->data : data;
}

void TellWrongType(const std::any& data, std::string_view wanted, const std::source_location& screen) {
    const auto* text = std::any_cast<std::string>(&data);
    if (data.has_value() && !(text && text->empty()))
        engine::LogError(
            Format("{0} takes {1}, not {2}", screen.function_name(), wanted, NameOf(data.type())));
}

}  // namespace N7::Scene::detail
