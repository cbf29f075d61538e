#pragma once
#include "engine/script/Script.h"

// A command in a script file.
struct ScriptLine {
    std::string Location;  // FILE:LINE
    std::vector<std::string> Words;
    std::string IncludedFrom;  // position of the `use` command that inserts this command; empty = none

    // Throws a ScriptError if the command is unknown.
    const ScriptCommand& GetCommand() const;
    // Whether this is a `use` command, which inserts the commands of another file.
    bool IsInclude() const;
};

// Returns the commands of a script. The commands of an included file come before the `use` command that includes the
// file. Throws a ScriptError if a file cannot be read or includes itself.
std::vector<ScriptLine> ReadScriptFile(const std::string& path);
