#pragma once

// Draws all that can stand in the world once, by its name, on sheets in build/gallery. Screens are not there: they need
// a game that is on. Returns what the program shall end with.
int DrawContactSheets();
