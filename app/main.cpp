#include <cstdio>

#include "content/Check.h"
#include "engine/App.h"
#include "engine/Effect.h"
#include "engine/Figure.h"
#include "engine/Ground.h"
#include "engine/Language.h"
#include "engine/Picture.h"
#include "engine/Template.h"
#include "engine/script/Player.h"
#include "engine/script/Script.h"

namespace {
const char* Usage =
    "./play                    plays the game\n"
    "./play --script FILE      plays it by a script, without a window and as fast as it can\n"
    "  --profile DIR           keeps what the player owns there; otherwise each script begins afresh\n"
    "  --seed N                makes chance go the same way each time\n"
    "./play --check-content    looks through all that the game loads for mistakes\n"
    "./play --help             this, and all that a script can say\n";

// Whether there is something that the tables name.
bool Exists(const std::string& kind, const std::string& name) {
    if (kind == "picture") return bool(Picture::Find(name));
    return kind == "term" ? Language::Has(name) : Template::Find(name) != nullptr;
}

// `tables`: the folder of the tables, if it is not the game's own.
int CheckEverything(const std::vector<std::string>& tables) {
    auto faults = Template::Check();
    for (auto* more : {&PictureFaults(), &Figure::Faults(), &Effect::Faults(), &GroundTheme::Faults()})
        faults.insert(faults.end(), more->begin(), more->end());
    for (auto& fault : faults) std::fprintf(stderr, "%s\n", fault.ToText().c_str());
    return CheckContent(tables, Exists) == 0 && faults.empty() ? 0 : 1;
}
}  // namespace

int main(int count, char** words) {
    ScriptOptions script;
    script.FirstScene = "Splash";
    bool check = false;
    std::vector<std::string> tables;
    for (int i = 1; i < count; i++) {
        std::string word = words[i];
        const char* next = i + 1 < count ? words[i + 1] : nullptr;
        if (word == "--script" && next) script.File = next, i++;
        else if (word == "--profile" && next) script.Folder = next, i++;
        else if (word == "--seed" && next) script.Seed = std::strtoull(next, nullptr, 10), i++;
        else if (word == "--check-content") check = true;
        else if (check && word[0] != '-') tables.push_back(word);
        else return std::printf("%s\n%s", Usage, Script::Help().c_str()), word == "--help" ? 0 : 1;
    }

    std::vector<Fault> faults;
    for (const char* folder : {"assets/templates", "assets/scenes"}) Template::Load(folder, faults);
    for (auto& fault : faults) std::fprintf(stderr, "%s\n", fault.ToText().c_str());
    if (check) return CheckEverything(tables) || !faults.empty();
    if (!script.File.empty()) return PlayScript(script);
    std::fprintf(stderr, "There is no window yet: use --script FILE.\n");
    return 1;
}
