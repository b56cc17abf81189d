#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/draw/Sprite.h"
#include "engine/layered/LayeredMotion.h"

namespace pemmit::Scenario::Common {

struct ActorMotionName {
    static constexpr const char* Idle = "mtn_idle";
    static constexpr const char* EyeOpen = "開き";
    static constexpr const char* EyeClose = "閉じ";
};

struct MotionDataJson {
    std::string file;
    RECORD(MotionDataJson, file)
};

// The "model.json" of an actor's folder; all files lie below that folder.
struct Layered2DModelDataJson {
    std::string model;
    std::vector<std::string> textures;
    engine::OrderedMap<std::string, std::vector<MotionDataJson>> motions;
    std::string pose;
    RECORD(Layered2DModelDataJson, model, textures, motions, pose)
};

// All files of one actor, loaded.
struct Layered2DModelData {
    // Motions that are started together.
    struct MotionData {
        std::string name;
        bool loop = false;
        engine::MotionSet data;
    };

    std::string mocData;
    std::vector<engine::Sprite> textureFiles;
    std::map<std::string, MotionData> motions;
    std::optional<std::string> poseData;

    // Nothing, with an error in the log, when the description is missing or a file cannot be read.
    static std::optional<Layered2DModelData> Load(std::string_view name);
    MotionData* GetMotion(const std::string& name);  // null when there is none
};

}  // namespace pemmit::Scenario::Common
