#pragma once

// Draws every template once, on sheets in build/gallery: screens and their pieces first, then what stands in the world.
// Returns what the program shall end with.
int DrawContactSheets();
