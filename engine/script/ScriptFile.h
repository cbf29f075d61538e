#pragma once
#include "engine/script/Script.h"

// A command as it stands in a script.
struct ScriptLine {
    std::string Place;  // FILE:LINE
    std::vector<std::string> Words;
    std::string IncludedFrom;  // the place in the script itself, for a command of a profile

    // What it means. Ends the script if there is no such command.
    const ScriptCommand& FindCommand() const;
};

// All commands of a script in their order; those of a profile that it uses stand before that `use`. Ends the script if
// a file cannot be read.
std::vector<ScriptLine> ReadScript(const std::string& file, const std::string& includedFrom = "");
