#pragma once

#include "data/api/BaseEntity.h"

// What the title screen asks before the player is let in.

namespace N7::Entities {

struct RequirementVersionEntity : BaseEntity<RequirementVersionEntity> {
    struct RequirementVersion {
        std::string version;
        bool need_update = false;
        bool review = false;
        std::string api_server;           // the server to use from now on, without "/api/v1"
        bool enable_cooperation = false;  // accounts can be linked with the portal site
        RECORD(RequirementVersion, version, need_update, review, api_server, enable_cooperation)
    };
    RequirementVersion requirement_version;
    RECORD(RequirementVersionEntity, requirement_version)
};

// The game's web pages. The latest reply is the list that every screen looks in.
struct ArticleEntity : BaseEntity<ArticleEntity> {
    struct ArticleInfo {
        static constexpr const char* Helps = "helps";
        static constexpr const char* Terms = "terms";

        std::string label;
        int32_t kind = 0;
        std::string url;
        RECORD(ArticleInfo, label, kind, url)
    };
    std::vector<ArticleInfo> articles;
    RECORD(ArticleEntity, articles)

    // Empty when there is no such page.
    static std::string GetURL(std::string_view label);
    static std::string GetURL(int32_t kind);

    void OnReceived();
};

struct RegulationEntity : BaseEntity<RegulationEntity> {
    struct ReglationAgreeRequest {
        int32_t current_version = 0;
        std::string RequestJson() const;
        RECORD(ReglationAgreeRequest, current_version)
    };
    struct RegulationVersion {
        int32_t checked_version = 0;  // what the player agreed to last
        int32_t current_version = 0;
        std::string regulation_url;
        RECORD(RegulationVersion, checked_version, current_version, regulation_url)
    };
    RegulationVersion regulation_version;
    RECORD(RegulationEntity, regulation_version)
};

struct TutorialProgressEntity : BaseEntity<TutorialProgressEntity> {
    struct Request {
        int32_t progress = 0;
        RECORD(Request, progress)
    };
    int32_t progress = 0;
    bool tutee = false;
    RECORD(TutorialProgressEntity, progress, tutee)
};

}  // namespace N7::Entities
