// Starts the game in a window, or runs a test script.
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

// The game can run with a faulty asset, but not with a faulty table, see CheckTablesAndTuning().
void LoadAssetsAndLogErrors() {
    for (const FileError& error : LoadAssets()) LogError(error.ToText());
}

// Loads the tables and the tuning, and prints each error with file and line. Returns false if there are errors. The
// game loads these files again behind its loading screen, where it could not list the errors. Test scripts omit this
// check, because ./test checks the content once for all of them.
bool CheckTablesAndTuning() {
    FileErrors errors = ContentCheck("assets/tables").Errors;
    for (const FileError& error : LoadTuning(AbTestVariant::B)) errors.push_back(error);  // B is the usual variant
    for (const FileError& error : errors) std::fprintf(stderr, "%s\n", error.ToText().c_str());
    return errors.empty();
}

// Prints an error and returns false if the profile folder is not writable.
bool PrepareProfileFolder(const std::string& profileFolder) {
    const std::string error = CreateProfileFolder(profileFolder);
    if (error.empty()) return true;
    std::fprintf(stderr, "%s. ./play --profile DIR chooses another folder.\n", error.c_str());
    return false;
}

// Prints an error and returns false if there is no display.
bool OpenWindow(const std::string& profileFolder) {
    if (Window::Open(Title, profileFolder + "/window.txt")) return true;
    std::fprintf(stderr, "There is no display to play on; ./play --script FILE plays without one.\n");
    return false;
}

// The "blacklist" contains the names of the developers' devices. They always write a log.
bool IsDeveloperDevice() { return InBlacklist(GetDeviceName()); }

void RunUntilQuit(const Options& options) {
    if (options.AddsCheatMenu) Developer::AddCheatMenu();
    while (App::RunMainLoopStep()) continue;
}
}  // namespace

std::string GetDefaultProfileFolder() { return GetDataFolder(Title) + "profile"; }

int RunGameInWindow(const Options& options) {
    const std::string profileFolder = options.ProfileFolder.empty() ? GetDefaultProfileFolder() : options.ProfileFolder;
    if (!PrepareProfileFolder(profileFolder) || !CheckTablesAndTuning()) return EXIT_FAILURE;
    LoadAssetsAndLogErrors();
    if (!OpenWindow(profileFolder)) return EXIT_FAILURE;

    SetStderrLogging(false);  // from now on, errors are only for the log file
    if (options.WritesLog || IsDeveloperDevice()) StartLogging(profileFolder);
    Language::UseFirstSupported(Window::GetPreferredLanguages());
    Sound::OpenDevice();
    const bool hasStarted = App::Start(profileFolder, FirstScene);
    if (hasStarted) RunUntilQuit(options);
    Window::Close();
    Sound::CloseDevice();
    return hasStarted ? EXIT_SUCCESS : EXIT_FAILURE;
}

int RunTestScript(const Options& options) {
    const std::string& scriptPath = options.Arguments.front();
    const bool usesOwnProfile = !options.ProfileFolder.empty();
    if (usesOwnProfile && !PrepareProfileFolder(options.ProfileFolder)) return EXIT_FAILURE;
    // Events start at local midnight, and scripts must run the same in all time zones.
    setenv("TZ", "UTC", /*overwrite=*/1);
    LoadAssetsAndLogErrors();
    Script::SkipsScreenshots = options.SkipsRendering;
    return PlayScript({.File = ResolveCommandLinePath(scriptPath),
                       .Folder = options.ProfileFolder,
                       .FirstScene = FirstScene,
                       .IndependentScenes = {"Bestiary", "Field", "Gallery"},
                       .LoadedEvent = "LoadSuccess",
                       .Seed = options.Seed,
                       .WindowTitle = options.OpensWindow ? Title : "",
                       .OnAppStarted = options.WritesLog ? StartLogging : nullptr});
}
