#include "app/Options.h"

#include "app/GameFolder.h"
#include "engine/base/Value.h"

const char* const Options::Help =
    "  --profile DIR    keeps there what the player owns; a script begins afresh without it\n"
    "  --log            prints what the game notes about itself, and keeps it in the profile's folder Log\n"
    "  --developer      hangs a tab with cheats over the game\n"
    "  --seed N         makes chance go the same way each time a script is played\n"
    "  --window         shows a script being played\n"
    "  --blind          lets a script take no pictures, which is quicker\n";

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
