/*
 * Tells the game whether it is too old, where the articles are, and which terms the player has
 * agreed to. The first two answers use only the settings and the call itself, so they are open to
 * everybody; those about the terms need a player. Agreeing stores the version and answers with the
 * same reply as asking.
 */
#include "data/api/Title.h"

#include <array>
#include <charconv>

#include "data/api/ApplicationInitialize.h"
#include "server/Calls.h"

// What the title asks before it lets a player in.

using namespace N7::Entities;

namespace server {
namespace {

// "2.15.0" as numbers, so that 2.9 is older than 2.15.
std::array<int, 3> Numbers(std::string_view version) {
    std::array<int, 3> numbers{};
    for (int& number : numbers) {
        // Reading stops at the first character that isn't a digit, and the next line skips it
        // without running past the end. Missing parts stay 0, so "2.9" gives 2, 9, 0.
        const auto end = std::from_chars(version.data(), version.data() + version.size(), number).ptr;
        version.remove_prefix(std::min<size_t>(end - version.data() + 1, version.size()));
    }
    return numbers;
}

Reply GetRequirementVersion(Call& call) {
    const Settings& settings = call.game.settings;
    RequirementVersionEntity reply;
    reply.requirement_version.version = N7::ApplicationVersion::Number;
    // Arrays compare from left to right, and the oldest version itself needs no update.
    reply.requirement_version.need_update = Numbers(call.version) < Numbers(settings.oldestVersion);
    reply.requirement_version.enable_cooperation = settings.linking;
    return reply;
}

Reply GetArticles(Call& call) {
    ArticleEntity reply;
    // Each label is also the name of its page. The ids count from 1 in this order, so a label put
    // in the middle would shift those after it.
    for (const char* label :
         {"topics", "defect_topics", "inquiry", "terms", "helps", "faq", "official", "licenses"})
        reply.articles.push_back(
            {label, static_cast<int32_t>(reply.articles.size()) + 1, call.server + "/pages/" + label});
    return reply;
}

Reply GetRegulationVersion(Call& call) {
    RegulationEntity reply;
    reply.regulation_version = {call.player->terms, call.game.settings.terms, call.server + "/pages/terms"};
    return reply;
}

Reply PutRegulationVersion(Call& call) {
    const int64_t agreed = call.Read<engine::Json>()["regulation_version"]["current_version"].Int();
    // Nobody can agree to terms that don't exist yet: if the current version is 3, then 0 and 4
    // are refused. The check comes before the cast, so the number fits.
    if (agreed < 1 || agreed > call.game.settings.terms)
        throw Refusal(400, "A0400", "利用規約が更新されました。もう一度ご確認ください。");
    call.player->terms = static_cast<int32_t>(agreed);
    return GetRegulationVersion(call);
}

const Calls title{{"GET /requirement_version", GetRequirementVersion, Calls::Everybody},
                  {"GET /articles", GetArticles, Calls::Everybody},
                  {"GET /my/regulation_version", GetRegulationVersion},
                  {"PUT /my/regulation_version", PutRegulationVersion}};

}  // namespace
}  // namespace server
