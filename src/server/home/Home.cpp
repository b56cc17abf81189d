#include "data/api/Home.h"

#include "server/home/Badge.h"

// What the home screen and the bars around it ask.

using engine::Json;
using namespace N7::Entities;

namespace server {
namespace {

Reply GetBadge(Call& call) {
    BadgeEntity reply;
    OnBadge::Run(call, reply.badge);
    return reply;
}

// Nobody evaluates them here.
Reply CountClick(Call&) {
    return Json::Object({});
}

const Calls home{{"GET /my/badge", GetBadge}, {"POST /click_counts/update_click_counts", CountClick}};

}  // namespace
}  // namespace server
