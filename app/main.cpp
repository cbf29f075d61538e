#include <cstdio>
#include <cstdlib>

#include "app/Assets.h"
#include "app/ServerCommands.h"
#include "app/workshop/Abilities.h"
#include "app/workshop/ContactSheets.h"
#include "engine/App.h"
#include "engine/Window.h"
#include "engine/base/Bench.h"
#include "engine/base/Log.h"
#include "engine/script/Player.h"
#include "engine/script/Script.h"
#include "engine/sound/Sound.h"
#include "framework/FileLog.h"

namespace {
constexpr const char* Title = "Rumblemoon";
constexpr const char* Usage =
    "./play                    plays the game in a window: with mouse, fingers, or W, A, S, D and Escape\n"
    "./play --script FILE      plays it by a script, without a window and as fast as it can\n"
    "  --window                shows that\n"
    "  --blind                 takes no pictures, which is quicker\n"
    "  --seed N                makes chance go the same way each time\n"
    "  --profile DIR           keeps there what the player owns; a script begins afresh without it\n"
    "  --log                   prints what the game notes about itself, and keeps it there in the folder Log\n"
    "./play --gallery          draws every template on contact sheets in build/gallery\n"
    "./play --abilities [KIND …]  prints what each ability does in ten seconds, and draws all of them\n"
    "./play --bench            prints how fast the game is, and whether that is enough\n"
    "./play --check-content    looks through all that the game loads for mistakes\n"
    "./play --help             this, and all that a script can say\n";

void KeepLog(const std::string& folder) {
    static FileLog file(folder + "/Log");
    OnLogLine([](LogKind kind, const std::string& line) { file.Log(LogData::Of(kind == LogKind::Error, line)); });
}

// Without waiting for workers: one of them may still wait for a server that does not answer.
[[noreturn]] void Leave(int result) {
    std::fflush(nullptr);
    std::quick_exit(result);
}

int PlayByHand(const ScriptOptions& options, bool log) {
    if (!Window::Open(Title)) {
        std::fprintf(stderr, "There is no display to play on; ./play --script FILE plays without one.\n");
        return 1;
    }
    std::string folder = options.Folder.empty() ? "profile" : options.Folder;
    SetLogging(log);
    if (log) KeepLog(folder);
    Sound::Open();
    if (!App::Begin(folder, options.FirstScene)) return 1;
    while (App::Step()) {}
    Sound::Close();
    Leave(0);
}
}  // namespace

int main(int count, char** words) {
    std::vector<std::string> said(words + 1, words + count);
    if (ServerCommands::IsMeant(said)) return ServerCommands::Run(said, "profile");
    ScriptOptions options;
    options.FirstScene = "Splash";
    options.Loaded = "LoadSuccess";
    bool check = false, measure = false, gallery = false, log = false;
    std::vector<std::string> named;
    for (int i = 1; i < count; i++) {
        std::string word = words[i];
        const char* next = i + 1 < count ? words[i + 1] : nullptr;
        if (word == "--script" && next) {
            options.File = next;
            i++;
        } else if (word == "--profile" && next) {
            options.Folder = next;
            i++;
        } else if (word == "--seed" && next) {
            options.Seed = std::strtoull(next, nullptr, 10);
            i++;
        } else if (word == "--window") options.Window = Title;
        else if (word == "--blind") Script::IsBlind = true;
        else if (word == "--log") log = true;
        else if (word == "--gallery") gallery = true;
        else if (word == "--abilities") measure = true;
        else if (word == "--bench") {
            SetLogging(false);
            Leave(Benchmark::RunAll());
        } else if (word == "--check-content") check = true;
        else if ((check || measure) && word[0] != '-') named.push_back(word);
        else {
            std::printf("%s%s\n%s", Usage, ServerCommands::Usage, Script::Help().c_str());
            return word == "--help" ? 0 : 1;
        }
    }
    if (measure) {
        SetLogging(false);
        Leave(MeasureAbilities(named));
    }
    if (check) return CheckAssets(named);
    LoadAssets();
    if (gallery) return DrawContactSheets();
    return options.File.empty() ? PlayByHand(options, log) : PlayScript(options);
}
