#pragma once
#include "engine/script/Script.h"

// A command as it stands in a script.
struct WrittenCommand {
    std::string Place;  // FILE:LINE
    std::vector<std::string> Words;
    std::string UsedAt;  // the place in the script itself, for a command of a profile

    // What it means. Ends the script if there is no such command.
    const ScriptCommand& Known() const;
};

// All commands of a script in their order; those of a profile that it uses stand before that `use`. Ends the script if
// a file cannot be read.
std::vector<WrittenCommand> ReadScript(const std::string& file, const std::string& usedAt = "");
