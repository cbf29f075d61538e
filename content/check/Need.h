#pragma once
#include <string>

// Something that is named in one place and must be there in another.
struct Need {
    std::string Kind;  // "scene", "template", "picture", "figure", "sound" or "term"
    std::string Name;
    std::string File;  // where it is named
    int Line = 0;
};
