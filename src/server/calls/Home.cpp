#include "data/api/Home.h"

#include "server/Calls.h"

// What the home screen and the bars around it ask.

using engine::Json;
using namespace N7::Entities;

namespace server {
namespace {

// Nothing that a badge could tell of happens on this server yet.
Reply GetBadge(Call&) {
    return BadgeEntity{};
}

// Nobody evaluates them here.
Reply CountClick(Call&) {
    return Json::Object({});
}

const Calls home{{"GET /my/badge", GetBadge}, {"POST /click_counts/update_click_counts", CountClick}};

}  // namespace
}  // namespace server
