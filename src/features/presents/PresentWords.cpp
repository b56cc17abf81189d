/*
 * Groups presents by category and item id, then turns the groups into coloured text or into a
 * sample present each. Summary and OneOfEach walk the same grouping from CollateData. So their
 * lines and presents match in number and order.
 */
#include "features/presents/PresentWords.h"

#include "app/text/TextData.h"
#include "engine/base/OrderedMap.h"

namespace N7::Present {
namespace {

struct Line {
    // Points into the list given to CollateData, so it holds only while that list lives unchanged.
    const PresentData* first = nullptr;
    int64_t quantity = 0;
};
using Groups = engine::OrderedMap<Data::ItemCategory, engine::OrderedMap<int64_t, Line>>;

Groups CollateData(const Presents& presents) {
    Groups groups;
    for (const PresentData& present : presents) {
        Line& line = groups[present.item_category_id][present.item_id];
        if (!line.first)
            line.first = &present;
        // Quantities 2 and 3 of one item make a single line with x5.
        line.quantity += present.quantity;
    }
    return groups;
}

}  // namespace

std::string InPink(const std::string& words) {
    return "<color=#E95295>" + words + "</color>";
}

std::string Summary(const Presents& presents) {
    std::string text = "\n";
    for (const auto& [category, lines] : CollateData(presents))
        for (const auto& [item, line] : lines)
            text += line.first->name + " " + InPink(Format("x{0}", line.quantity)) + "\n";
    return text;
}

Presents OneOfEach(const Presents& presents) {
    Presents chosen;
    for (const auto& [category, lines] : CollateData(presents))
        for (const auto& [item, line] : lines)
            chosen.push_back(*line.first);
    return chosen;
}

}  // namespace N7::Present
