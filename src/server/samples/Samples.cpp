#include "server/Calls.h"

// What the developers' sample of plain calls talks to. It changes nothing.

namespace server {
namespace {

struct Result {
    std::string result;
    RECORD(Result, result)
};

Reply Greet(Call& call) {
    return Result{"hello " + std::to_string(call.Read<engine::Json>()["id"].Int())};
}

Reply Echo(Call& call) {
    const auto request = call.Read<engine::Json>();
    return Result{std::string(request["text1"].Text()) + std::string(request["text2"].Text())};
}

Reply GetCard(Call&) {
    return Result{"はじめての灯"};
}

const Calls samples{{"POST /login", Greet, Calls::Everybody},
                    {"POST /test", Echo, Calls::Everybody},
                    {"GET /user_card", GetCard, Calls::Everybody}};

}  // namespace
}  // namespace server
