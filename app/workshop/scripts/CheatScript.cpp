// Script commands for the developer menu and its cheats.
#include "app/workshop/developer/Cheats.h"
#include "app/workshop/developer/Developer.h"
#include "engine/script/Script.h"

namespace {
const ScriptCommand addMenu("developer", "adds the tab with cheats, as --developer does",
                            [](ScriptWords&) { Developer::AddCheatMenu(); });

const ScriptCondition hasMenu("cheats", "the tab with cheats exists", [](ScriptWords&) {
    const bool exists = Developer::HasCheatMenu();
    return ScriptResult{exists, exists ? "the tab" : "none"};
});

const ScriptCommand useCheat("cheat NAME [NUMBER]", "uses a cheat without its tab: cheat BotDead",
                             [](ScriptWords& words) {
                                 const std::string name = words.ReadNextText();
                                 const int number = words.HasMoreWords() ? int(words.ReadNextNumber()) : 0;
                                 if (!RunCheat(name, number)) throw ScriptError{"there is no cheat " + name + " here"};
                             });
}  // namespace
