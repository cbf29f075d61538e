#pragma once
#include "engine/base/Markup.h"

// Where screens, scenes and things are written down.
inline constexpr const char* TemplateFolders[] = {"assets/templates", "assets/scenes", "assets/screens"};

// Loads what they are made of, and what they sound like. Returns what cannot be read.
std::vector<FileError> LoadAssets();
