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
    for (auto word = arguments.begin(); word != arguments.end(); word++) {
        bool takesValue = *word == "--profile" || *word == "--seed";
        if (takesValue && (word + 1 == arguments.end() || word[1].empty() || word[1].starts_with("--"))) return false;

        if (*word == "--profile") {
            word++;
            Profile = ResolveCallerPath(*word);
        } else if (*word == "--seed") {
            word++;
            if (!Value(*word).ToUnsigned(Seed)) return false;
        } else if (*word == "--window") {
            Window = true;
        } else if (*word == "--blind") {
            SkipsRendering = true;
        } else if (*word == "--log") {
            Log = true;
        } else if (*word == "--developer") {
            IsDeveloper = true;
        } else if (!word->starts_with("--")) {
            Arguments.push_back(*word);
        } else if (Task.empty()) {
            Task = *word;
        } else {
            return false;
        }
    }
    return true;
}
