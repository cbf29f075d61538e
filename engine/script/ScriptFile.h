#pragma once
#include "engine/script/Script.h"

// A command in a script file.
struct ScriptLine {
    std::string Place;  // FILE:LINE
    std::vector<std::string> Words;
    std::string IncludedFrom;  // position of the `use` command in the main script; empty = not included

    // Throws a ScriptError if the command is unknown.
    const ScriptCommand& FindCommand() const;
};

// Returns the commands of a script. The commands of a file that is included with `use` are inserted before this `use`.
// Throws a ScriptError if a file cannot be read.
std::vector<ScriptLine> ReadScript(const std::string& file, const std::string& includedFrom = "");
