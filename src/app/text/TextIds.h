#pragma once

#include "app/text/TextData.h"

// Only for sources that name a text: a new identifier compiles them anew. Headers do with TextData.h.
enum class N7::Utils::TextData::IDs : int32_t {
#define TEXT(name, number) name = number,
#include "app/text/TextIds.inc"
#undef TEXT
};
