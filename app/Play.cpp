#include "app/Play.h"

#include <cstdio>
#include <cstdlib>

#include "app/Assets.h"
#include "app/GameFolder.h"
#include "app/Logging.h"
#include "app/ProfileFolder.h"
#include "app/workshop/developer/Developer.h"
#include "content/check/Check.h"
#include "engine/App.h"
#include "engine/Window.h"
#include "engine/base/Log.h"
#include "engine/device/DataFolder.h"
#include "engine/device/Language.h"
#include "engine/script/Player.h"
#include "engine/script/Script.h"
#include "engine/sound/Sound.h"
#include "framework/DeveloperDevices.h"
#include "save/Tuning.h"

namespace {
constexpr const char* Title = "Rumblemoon";
constexpr const char* FirstScene = "Splash";

void LoadAssetsAndLogErrors() {
    for (auto& error : LoadAssets()) LogError(error.ToText());
}

// Checks the game's tables and tuning, and prints each error with file and line. Returns false if there are errors.
bool CheckTables() {
    FileErrors errors = ContentCheck("assets/tables").Errors;
    for (auto& error : LoadTuning(ContentVariant::B)) errors.push_back(error);
    for (auto& error : errors) std::fprintf(stderr, "%s\n", error.ToText().c_str());
    return errors.empty();
}

// Prints an error and returns false if the profile folder is not writable.
bool PrepareProfileFolder(const std::string& profile) {
    std::string error = CreateProfileFolder(profile);
    if (!error.empty()) std::fprintf(stderr, "%s. ./play --profile DIR chooses another folder.\n", error.c_str());
    return error.empty();
}
}  // namespace

std::string GetDefaultProfileFolder() { return GetDataFolder(Title) + "profile"; }

int RunGameInWindow(const Options& options) {
    std::string folder = options.ProfileFolder.empty() ? GetDefaultProfileFolder() : options.ProfileFolder;
    if (!PrepareProfileFolder(folder) || !CheckTables()) return 1;
    LoadAssetsAndLogErrors();
    if (!Window::Open(Title, folder + "/window.txt")) {
        std::fprintf(stderr, "There is no display to play on; ./play --script FILE plays without one.\n");
        return 1;
    }
    SetStderrLogging(false);
    if (options.WritesLog || InBlacklist(GetDeviceName())) StartLogging(folder);
    Language::SetFirstSupported(Window::GetPreferredLanguages());
    Sound::OpenDevice();
    if (!App::Start(folder, FirstScene)) return 1;
    if (options.IsDeveloper) Developer::AddCheatMenu();
    while (App::RunMainLoopStep()) {}
    Window::Close();
    Sound::CloseDevice();
    return 0;
}

int RunPlayScript(const Options& options) {
    if (!options.ProfileFolder.empty() && !PrepareProfileFolder(options.ProfileFolder)) return 1;
    setenv("TZ", "UTC", true);  // events start at local midnight, and scripts must run the same in all time zones
    LoadAssetsAndLogErrors();
    Script::SkipsScreenshots = options.SkipsRendering;
    return PlayScript({.File = ResolveCommandLinePath(options.Arguments[0]),
                       .Folder = options.ProfileFolder,
                       .FirstScene = FirstScene,
                       .IndependentScenes = {"Bestiary", "Field", "Gallery"},
                       .LoadedEvent = "LoadSuccess",
                       .Seed = options.Seed,
                       .WindowTitle = options.OpensWindow ? Title : "",
                       .OnAppStarted = options.WritesLog ? StartLogging : nullptr});
}
