/*
 * Turns a bonus item's category number into its enum, and dumps a whole login bonus as text.
 */
#include "data/player/LoginBonusData.h"

#include "app/text/ConvertUtil.h"
#include "app/text/Format.h"

namespace N7::Data {

ItemCategory LoginBonusData::BonusItem::Type() const {
    return Utils::ToEnum<ItemCategory>(item_category_id);
}

std::string LoginBonusData::ToString() const {
    std::string list;
    // Each item ends its own line, so the list goes into the format as one argument.
    for (const BonusItem& item : items)
        list += Utils::ConvertUtil::DumpObject(item) + " \n";
    return Format("[LoginBonusData] bonus_category_id:{0} master_id:{1} append:{2} ", bonus_category_id,
                  master_id, list);
}

}  // namespace N7::Data
