#pragma once

#include <ogg/ogg.h>

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Hands over the whole pages of an Ogg file in their order; what is damaged is passed over.
void ForEachOggPage(std::string_view file, const std::function<void(ogg_page&)>& use);

std::string BytesOf(const ogg_page& page);

}  // namespace engine
