#include "app/Options.h"

#include "app/GameFolder.h"
#include "engine/base/Value.h"

const char* const Options::Help =
    "  --profile DIR    stores the player's records in DIR; without it, a script starts with a new profile\n"
    "  --log            prints the log, and saves it in the profile's folder Log\n"
    "  --developer      adds a tab with cheats\n"
    "  --seed N         sets the seed of a script's random numbers\n"
    "  --window         shows a script in a window\n"
    "  --blind          saves no screenshots during a script, which is faster\n";

namespace {
bool IsOption(const std::string& argument) { return argument.starts_with("--"); }

bool TakesValue(const std::string& option) { return option == "--profile" || option == "--seed"; }

// Applies an option such as "--seed". Returns false if the value is invalid.
bool ApplyOptionWithValue(const std::string& option, const std::string& value, Options& options) {
    if (value.empty() || IsOption(value)) return false;
    if (option == "--seed") return ReadValue(Value(value), options.Seed);
    options.ProfileFolder = ResolveCommandLinePath(value);
    return true;
}

// Applies an option without a value, such as "--log". An option that is not listed below, such as "--bench", selects
// the program's task. Returns false if the command line has already selected a task.
bool ApplyOption(const std::string& option, Options& options) {
    if (option == "--window") options.OpensWindow = true;
    else if (option == "--blind") options.SkipsRendering = true;
    else if (option == "--log") options.WritesLog = true;
    else if (option == "--developer") options.AddsCheatMenu = true;
    else if (options.Task.empty()) options.Task = option;
    else return false;
    return true;
}
}  // namespace

bool Options::Parse(const std::vector<std::string>& arguments) {
    std::string pendingOption;  // an option that still needs its value; empty = none
    for (const std::string& argument : arguments) {
        bool isValid = true;
        if (!pendingOption.empty()) {
            isValid = ApplyOptionWithValue(pendingOption, argument, *this);
            pendingOption.clear();
        } else if (TakesValue(argument)) {
            pendingOption = argument;
        } else if (IsOption(argument)) {
            isValid = ApplyOption(argument, *this);
        } else {
            Arguments.push_back(argument);
        }
        if (!isValid) return false;
    }
    return pendingOption.empty();
}
