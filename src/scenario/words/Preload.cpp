/*
 * Finds the resources that a script's statements name outright and pairs each with the function
 * that loads it. ResourcesNamedIn looks up a statement's command word in a fixed table, cuts the
 * name out of the field that the table points at, and returns names and loaders without loading
 * anything. The caller resolves aliases first and then runs the loaders, which fetch through
 * DataLoader, pass pictures on to the engine's own preloading, or register sounds with the audio
 * manager they are given.
 */
#include "scenario/words/Preload.h"

#include <algorithm>
#include <map>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/draw/Preload.h"
#include "scenario/files/DataLoader.h"
#include "scenario/files/Names.h"
#include "scenario/stage/Layered2DModelData.h"
#include "scenario/words/WordText.h"

namespace pemmit::Scenario {
namespace {

using Common::DataLoader;
using Common::IAudioManager;

void LoadModelFiles(const std::string& folder, const Common::Layered2DModelDataJson& files) {
    DataLoader::LoadLayered2DMocData(folder + files.model, true);
    for (const std::string& texture : files.textures)
        engine::Preload(DataLoader::LoadLayered2DTexture(folder + texture, true));
    for (const auto& [group, motions] : files.motions)
        for (const Common::MotionDataJson& motion : motions)
            DataLoader::LoadLayered2DMotionJson(folder + motion.file, false);
}

void LoadActor(const std::string& name, IAudioManager&) {
    const std::string description = DataLoader::LoadLayered2DModelJson(name + "/model.json", true);
    if (description.empty())
        return engine::LogError("Not Found Layered2D Data: " + name);
    // A description that can't be read costs only this actor: the error is logged, and the caller
    // goes on to its next resource.
    try {
        LoadModelFiles(name + "/", engine::FromJson<Common::Layered2DModelDataJson>(description));
    } catch (const engine::DataError& error) {
        engine::LogError(name + "/model.json: " + error.what());
    }
}

// The loader is a template argument, not a captured value, because NamedResource::Load is a plain
// function pointer and can carry no state.
template <auto Load>
void LoadPicture(const std::string& name, IAudioManager&) {
    engine::Preload(Load(name, true));
}

// "7" and "12" lead to a picture. "0" and a name with anything but digits, such as "-1" or a
// variable's, are passed over without a log.
void LoadTransformed(const std::string& character, IAudioManager&) {
    if (character != "0" && character.find_first_not_of("0123456789") == character.npos)
        engine::Preload(DataLoader::LoadTransCharacterImage(Common::TwoDigits(character), true));
}

void LoadFont(const std::string& name, IAudioManager&) {
    DataLoader::LoadFont(name, true);
}

void LoadEffect(const std::string& name, IAudioManager& audio) {
    DataLoader::LoadSE(name, true);
    audio.RegistSE(name, nullptr);
}

void LoadMusic(const std::string& name, IAudioManager& audio) {
    DataLoader::LoadBGM(name, true);
    audio.RegistBGM(name, nullptr);
}

struct Naming {
    // Words that share a loader share this pointer too, so a sound named by both se and se_loop
    // counts as one resource.
    NamedResource::Load load;
    // Counted from 0: mes has its picture's name in the second field, so its entry says 1.
    int field = 0;
};

// 人物 and 背景 are no words: scripts give these names to functions of their own.
const std::map<std::string_view, Naming> loadOfWord = {
    {"人物", {LoadActor}},
    {"actor", {LoadActor}},
    {"actor_setup", {LoadActor}},
    {"font", {LoadFont}},
    {"sprite", {LoadPicture<DataLoader::LoadSprite>}},
    {"still", {LoadPicture<DataLoader::LoadStill>}},
    {"背景", {LoadPicture<DataLoader::LoadBG>}},
    {"bg", {LoadPicture<DataLoader::LoadBG>}},
    {"se", {LoadEffect}},
    {"se_loop", {LoadEffect}},
    {"bgm", {LoadMusic}},
    {"transform_prefab", {LoadTransformed, 1}},
    {"mes", {LoadPicture<DataLoader::LoadLogIcon>, 1}},
    {"mes_auto", {LoadPicture<DataLoader::LoadLogIcon>, 1}},
};

}  // namespace

std::vector<NamedResource> ResourcesNamedIn(const Tolvar::SequenceSource& script) {
    std::vector<NamedResource> resources;
    for (const auto& statement : script.data) {
        const auto word = loadOfWord.find(statement->Command());
        if (word == loadOfWord.end())
            continue;
        // A font's name stands in quotes when it holds a hyphen.
        const std::string field = engine::Replaced(WrittenField(*statement, word->second.field), "\"", "");
        // Only what stands before the first colon is the resource: "hero:left" gives "hero".
        const NamedResource resource{engine::SplitAt(field, ':').front(), word->second.load};
        // Name and loader are compared together, so "room" as a bg and "room" as a still are both
        // kept. A field that is empty names nothing.
        if (!resource.name.empty() && std::ranges::count(resources, resource) == 0)
            resources.push_back(resource);
    }
    return resources;
}

}  // namespace pemmit::Scenario
