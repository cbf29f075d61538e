#pragma once

// Tools for developers. Only the option --developer and play scripts activate them.
namespace Developer {

// Adds a tab to all scenes that opens the list of cheats.
void AddCheatTab();

}  // namespace Developer
