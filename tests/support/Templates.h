#pragma once
#include <gtest/gtest.h>

#include "engine/world/Template.h"
#include "save/Tuning.h"

// The templates of a folder, read once for all tests.
inline void LoadTemplates(const std::string& folder) {
    static std::map<std::string, std::vector<FileError>> faultsOf;
    auto [read, isNew] = faultsOf.try_emplace(folder);
    if (isNew) Template::Load(folder, read->second);
    for (auto& fault : read->second) ADD_FAILURE() << fault.ToText();
}

// All that a battle's world is made of, and the numbers that the game plays with, whatever another test has changed.
inline void LoadBattleTemplates() {
    LoadTemplates("assets/templates/battle");
    for (auto& fault : LoadTuning(ContentVariant::B)) ADD_FAILURE() << fault.ToText();
}
// The game's screens.
inline void LoadScreens() { LoadTemplates("assets/screens"); }
