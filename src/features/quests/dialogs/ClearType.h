#pragma once

// What a dialog after a stage celebrates.
enum class ClearType { StageClear, MaxStarClear, QuestFinished };
