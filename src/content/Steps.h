#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace content {

class Build;

// A kind of content: `plan` reads its sources and adds the files to be made.
struct Step {
    std::string_view name;
    void (*plan)(Build&);
};

const std::vector<Step>& Steps();

void PlanPictures(Build& build);
void PlanSounds(Build& build);
// A cue ("sounds/SHEET/CUE.ogg") in which a voice of content/sounds/voices.xml says the line.
void AddSpeech(Build& build, const std::string& name, const std::string& speaker, const std::string& line);
// A line of a story that names its voice: the cue's file, the speaker's id in voices.xml, and what is said.
struct StoryLine {
    std::string file, speaker, text;
};
std::vector<StoryLine> StoryLines(const std::filesystem::path& source);
void PlanStoryVoices(Build& build);
void PlanDatabases(Build& build);
void PlanActors(Build& build);  // of the figures' sheets of parts
void PlanBanks(Build& build);   // of every "sounds/SHEET/CUE.ogg" that a step before has added
void PlanBundles(Build& build);
void PlanMovies(Build& build);   // of pictures and a cue
void PlanShipped(Build& build);  // copies of bundles and banks, with their list

}  // namespace content
