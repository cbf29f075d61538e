#pragma once
#include <gtest/gtest.h>

#include "engine/world/Template.h"
#include "save/Tuning.h"

// Loads the templates of a folder. Reads the files only once for all tests.
inline void LoadTemplates(const std::string& folder) {
    static std::map<std::string, std::vector<FileError>> errorsOfFolders;
    auto [entry, isNew] = errorsOfFolders.try_emplace(folder);
    if (isNew) Template::Load(folder, entry->second);
    for (auto& error : entry->second) ADD_FAILURE() << error.ToText();
}

// Loads the templates of a battle. Also reloads the game's tuning, because another test may have changed it.
inline void LoadBattleTemplates() {
    LoadTemplates("assets/templates/battle");
    for (auto& error : LoadTuning(AbTestVariant::B)) ADD_FAILURE() << error.ToText();
}
// Loads the templates of all screens.
inline void LoadScreens() { LoadTemplates("assets/screens"); }
