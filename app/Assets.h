#pragma once
#include "engine/base/Markup.h"

// The folders that contain the markup files of objects, scenes and screens.
inline constexpr const char* TemplateFolders[] = {"assets/templates", "assets/scenes", "assets/screens"};

// Loads all templates and sounds. Returns the errors in their files.
std::vector<FileError> LoadAssets();
