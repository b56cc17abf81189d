#pragma once

#include <optional>
#include <string>

namespace server::gacha {

// The page /pages/gacha/ID, made of the rows that the draws use. Nothing for other paths.
std::optional<std::string> RatesPage(const std::string& path);

}  // namespace server::gacha
