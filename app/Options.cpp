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

bool Options::Parse(const std::vector<std::string>& arguments) {
    for (auto argument = arguments.begin(); argument != arguments.end(); argument++) {
        bool takesValue = *argument == "--profile" || *argument == "--seed";
        if (takesValue && (argument + 1 == arguments.end() || argument[1].empty() || argument[1].starts_with("--")))
            return false;

        if (*argument == "--profile") {
            argument++;
            ProfileFolder = ResolveCommandLinePath(*argument);
        } else if (*argument == "--seed") {
            argument++;
            if (!Value(*argument).ToUnsigned(Seed)) return false;
        } else if (*argument == "--window") {
            OpensWindow = true;
        } else if (*argument == "--blind") {
            SkipsRendering = true;
        } else if (*argument == "--log") {
            WritesLog = true;
        } else if (*argument == "--developer") {
            IsDeveloper = true;
        } else if (!argument->starts_with("--")) {
            Arguments.push_back(*argument);
        } else if (Task.empty()) {
            Task = *argument;
        } else {
            return false;
        }
    }
    return true;
}
