#pragma once
#include <string>

// The folder of the player's profile, inside the game's data folder. The first versions kept it at `oldPlace`: one that
// lies there moves over unless there is a newer one, and is played where it is if it cannot.
std::string ProfileFolder(const std::string& dataFolder, const std::string& oldPlace);

// Makes the folder if it is missing. Says what is wrong if nothing can be kept there, and otherwise nothing.
std::string FaultOfProfile(const std::string& folder);
