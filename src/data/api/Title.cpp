/*
 * Keeps the articles of the latest reply in one global list, which OnReceived replaces whole and
 * both GetURL overloads search from the front, so the first of two equal labels or kinds wins.
 */
#include "data/api/Title.h"

#include "app/text/Format.h"
#include "engine/scene/World.h"

namespace N7::Entities {
namespace {

engine::Global<std::vector<ArticleEntity::ArticleInfo>> pages;

template <class Key>
std::string Find(Key ArticleEntity::ArticleInfo::*member, const auto& wanted) {
    for (const auto& page : *pages)
        if (page.*member == wanted)
            return page.url;
    return {};
}

}  // namespace

std::string ArticleEntity::GetURL(std::string_view label) {
    return Find(&ArticleInfo::label, label);
}

std::string ArticleEntity::GetURL(int32_t kind) {
    return Find(&ArticleInfo::kind, kind);
}

void ArticleEntity::OnReceived() {
    *pages = articles;
}

// Doubled braces come out as single ones in the text; only {0} is filled in, with the version.
std::string RegulationEntity::ReglationAgreeRequest::RequestJson() const {
    // exactly these blanks
    return Format(R"({{ "regulation_version" : {{ "current_version" : {0} }} }})", current_version);
}

}  // namespace N7::Entities
