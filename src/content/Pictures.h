#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace content {

// Pictures are drawn finer than the reference screen, so that they stay crisp on larger ones.
constexpr double PictureScale = 1.5;

void Rasterise(const std::string& svg, const std::filesystem::path& png, double scale);

}  // namespace content
