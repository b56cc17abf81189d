/*
 * Holds three tables that turn a card value into a letter, one each for agility, critical and
 * weight. Each has 21 rows from F- to S+, in rising order, and is handed out as a read-only span.
 */
#include "data/rules/CardParameterRankData.h"

namespace N7::Data {
namespace {

using Rank = CardParameterRankData::Rank;

// Both bounds belong to the row, and each row starts one above the end of the row before, so no
// value falls between two. An agility of 100 is a C (97 to 105), while a critical of 100 is a D+.
// Values under 40 have no row.
constexpr Rank Agility[] = {
    {"F-", 40, 43},     {"F", 44, 47},    {"F+", 48, 51},   {"E-", 52, 56},   {"E", 57, 61},
    {"E+", 62, 67},     {"D-", 68, 73},   {"D", 74, 80},    {"D+", 81, 88},   {"C-", 89, 96},
    {"C", 97, 105},     {"C+", 106, 115}, {"B-", 116, 126}, {"B", 127, 138},  {"B+", 139, 151},
    {"A-", 152, 166},   {"A", 167, 182},  {"A+", 183, 200}, {"S-", 201, 220}, {"S", 221, 242},
    {"S+", 243, 99999},
};
constexpr Rank Critical[] = {
    {"F-", 25, 28},     {"F", 29, 33},    {"F+", 34, 39},   {"E-", 40, 46},   {"E", 47, 54},
    {"E+", 55, 63},     {"D-", 64, 74},   {"D", 75, 87},    {"D+", 88, 102},  {"C-", 103, 120},
    {"C", 121, 141},    {"C+", 142, 166}, {"B-", 167, 196}, {"B", 197, 231},  {"B+", 232, 272},
    {"A-", 273, 321},   {"A", 322, 378},  {"A+", 379, 446}, {"S-", 447, 526}, {"S", 527, 620},
    {"S+", 621, 99999},
};
constexpr Rank Weight[] = {
    {"F-", 50, 60},      {"F", 61, 73},     {"F+", 74, 89},     {"E-", 90, 109},    {"E", 110, 133},
    {"E+", 134, 163},    {"D-", 164, 199},  {"D", 200, 244},    {"D+", 245, 299},   {"C-", 300, 366},
    {"C", 367, 448},     {"C+", 449, 549},  {"B-", 550, 672},   {"B", 673, 823},    {"B+", 824, 1008},
    {"A-", 1009, 1235},  {"A", 1236, 1513}, {"A+", 1514, 1853}, {"S-", 1854, 2270}, {"S", 2271, 2780},
    {"S+", 2781, 99999},
};

}  // namespace

// The spans point at the arrays above without copying them; this works because the arrays live as
// long as the program.
const std::span<const Rank> CardParameterRankData::AgilityRanks = Agility;
const std::span<const Rank> CardParameterRankData::CriticalRanks = Critical;
const std::span<const Rank> CardParameterRankData::WeightRanks = Weight;

}  // namespace N7::Data
