#pragma once
#include <string>

// A table's reference to an asset, which must exist.
struct AssetReference {
    std::string Kind;  // "scene", "template", "picture", "figure", "enemy", "panel", "sound" or "term"
    std::string Name;
    std::string File;  // the file that contains the reference
    int Line = 0;
};
