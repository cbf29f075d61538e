#pragma once
#include <string>

// Draws all that can stand in the world and has that word in its name, on sheets in build/gallery. Screens are not
// there: they need a game that is on. Returns what the program shall end with.
int DrawContactSheets(const std::string& nameFilter);
