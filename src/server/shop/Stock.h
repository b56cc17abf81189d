#pragma once

#include <map>

#include "server/Calendar.h"
#include "server/Calls.h"

namespace server {

// The stretch of game days for which a stock lasts. One of 0 days never ends.
struct SalePeriod {
    SalePeriod(int32_t days, int64_t now) : days(days), number(days > 0 ? GameDay(now) / days : 0) {}

    int64_t Start() const { return StartOfGameDay(number * days); }
    int64_t End() const { return days > 0 ? StartOfGameDay((number + 1) * days) : 0; }

    int32_t days, number;
};

// How many of one product a player has bought. Only the latest period is remembered.
struct Tally {
    int32_t period = 0, count = 0;
    RECORD(Tally, period, count)

    int32_t In(const SalePeriod& sale) const { return period == sale.number ? count : 0; }
    void Add(const SalePeriod& sale, int32_t bought) { *this = {sale.number, In(sale) + bought}; }
};

struct Purchases {
    static constexpr auto key = "shop";
    std::map<int64_t, Tally> products, packages;
    RECORD(Purchases, products, packages)
};

inline Refusal SaleIsOver() {
    return Refusal(400, "A2306", "この商品の販売は終了しました。\nショップを開きなおします。");
}

inline Refusal SoldOut() {
    return Refusal(400, "A0120", "この商品は、これ以上購入できません。");
}

}  // namespace server
