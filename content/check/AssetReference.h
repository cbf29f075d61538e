#pragma once
#include <string>

// Something that is named in one place and must be there in another.
struct AssetReference {
    std::string Kind;  // "scene", "template", "picture", "figure", "enemy", "panel", "sound" or "term"
    std::string Name;
    std::string File;  // where it is named
    int Line = 0;
};
