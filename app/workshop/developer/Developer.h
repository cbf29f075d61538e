#pragma once

// Tools for developers. They are available only with the option --developer and in test scripts.
namespace Developer {

// Adds a tab to every scene. The tab opens the list of cheats.
void AddCheatMenu();
bool HasCheatMenu();

}  // namespace Developer
