#pragma once
#include <string>

// Draws all game objects whose names contain `nameFilter` on sheets in build/gallery. Screens are excluded, because
// they need a running game. Returns the program's exit code.
int RunObjectGalleryCommand(const std::string& nameFilter);
