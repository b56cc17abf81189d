/*
 * Loads an actor's folder: first model.json, then the rig, textures, motions and pose that it
 * names. Content that cannot be parsed throws a DataError, which Load turns into a log entry and
 * no model at all. A motion or pose file that comes back empty is merely left out.
 */
#include "scenario/stage/Layered2DModelData.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "scenario/files/DataLoader.h"
#include "scenario/script/ScriptText.h"

namespace pemmit::Scenario::Common {
namespace {

// The set can be shorter than the list of entries, or empty; its group still exists for GetMotion.
engine::MotionSet LoadMotions(const std::string& folder, const std::vector<MotionDataJson>& entries) {
    engine::MotionSet motions;
    for (const MotionDataJson& entry : entries)
        if (const std::string text = DataLoader::LoadLayered2DMotionJson(folder + entry.file, false);
            !text.empty())
            motions.push_back(
                std::make_shared<engine::LayeredMotion>(engine::FromJson<engine::LayeredMotion>(text)));
    return motions;
}

Layered2DModelData LoadFiles(const std::string& folder, const Layered2DModelDataJson& files) {
    Layered2DModelData model;
    model.mocData = DataLoader::LoadLayered2DMocData(folder + files.model, false);
    for (const std::string& texture : files.textures)
        model.textureFiles.push_back(DataLoader::LoadLayered2DTexture(folder + texture, false));
    // Motions start out as not looping; the actor sets the flag when it plays one.
    for (const auto& [group, entries] : files.motions)
        model.motions[group] = {group, false, LoadMotions(folder, entries)};
    // poseData stays unset both when no pose is named and when its text is empty, and the actor
    // then keeps its default pose.
    if (!files.pose.empty())
        if (std::string pose = DataLoader::LoadLayered2DPoseData(folder + files.pose, false); !pose.empty())
            model.poseData = std::move(pose);
    return model;
}

}  // namespace

std::optional<Layered2DModelData> Layered2DModelData::Load(std::string_view name) {
    const std::string folder = std::string(Tolvar::Trim(name)) + "/";
    const std::string description = DataLoader::LoadLayered2DModelJson(folder + "model.json", false);
    if (description.empty()) {
        engine::LogError("Not found Layered2D model.json: " + folder + "model.json");
        return std::nullopt;
    }
    try {
        return LoadFiles(folder, engine::FromJson<Layered2DModelDataJson>(description));
    } catch (const engine::DataError& error) {
        engine::LogError(folder + ": " + error.what());
        return std::nullopt;
    }
}

// The pointer leads into this object's own map, so what a caller changes there, such as loop,
// stays changed for later calls.
Layered2DModelData::MotionData* Layered2DModelData::GetMotion(const std::string& name) {
    const auto found = motions.find(name);
    return found == motions.end() ? nullptr : &found->second;
}

}  // namespace pemmit::Scenario::Common
