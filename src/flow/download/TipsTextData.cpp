/*
 * Looks up a tip's name and message by id in the text rows "waykeepers", and works out where its
 * parts stand.
 */
#include "flow/download/TipsTextData.h"

#include <algorithm>
#include <map>

#include "app/text/TextRows.h"

namespace {

struct Tip {
    std::string name, message;
};

const Tip& Of(int64_t id) {
    // Read once, at the first call. Each row needs a numeric id and two texts; of rows with the
    // same id the last one counts.
    static const std::map<int64_t, Tip> tips = [] {
        std::map<int64_t, Tip> read;
        for (const auto& row : N7::Utils::ReadTextRows("waykeepers"))
            read[std::stoll(row[0])] = {row[1], row[2]};
        return read;
    }();
    static const Tip nobody;
    const auto found = tips.find(id);
    return found == tips.end() ? nobody : found->second;
}

}  // namespace

engine::Vec2 TipsTextData::GetPosition(int64_t id, PosType type) {
    // These ids have the picture at x 462 and the texts at -220; others, unknown ids included,
    // have them at -482 and 245.
    constexpr int64_t facingLeft[] = {2, 3, 6, 9, 11, 14, 15, 17, 19};
    const bool isRight = std::ranges::count(facingLeft, id) > 0;
    switch (type) {
        case PosType::ImagePos:
            return {isRight ? 462.0f : -482.0f, 15};
        case PosType::NamePos:
            return {isRight ? -220.0f : 245.0f, 250};
        case PosType::MessagePos:
            return {isRight ? -220.0f : 245.0f, -120};
    }
    return {};
}

std::string TipsTextData::GetCharacterName(int64_t id) {
    return Of(id).name;
}

std::string TipsTextData::GetChacatrerMessage(int64_t id) {
    return Of(id).message;
}
