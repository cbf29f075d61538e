#include "app/Play.h"

#include <cstdio>
#include <cstdlib>

#include "app/Assets.h"
#include "app/ProfileFolder.h"
#include "app/workshop/developer/Developer.h"
#include "engine/App.h"
#include "engine/Window.h"
#include "engine/base/Log.h"
#include "engine/device/DataFolder.h"
#include "engine/script/Player.h"
#include "engine/script/Script.h"
#include "engine/sound/Sound.h"
#include "framework/FileLog.h"

namespace {
constexpr const char* Title = "Rumblemoon";
constexpr const char* FirstScene = "Splash";

// Prints the log and keeps it in the profile's folder, until the program ends.
void ShowLog(const std::string& folder) {
    static FileLog file(folder + "/Log");
    SetLogging(true);
    OnLogLine([](LogKind kind, const std::string& line) { file.Log(LogData::Of(kind == LogKind::Error, line)); });
    std::at_quick_exit([] { file.Close(); });
}

void Load() {
    for (auto& fault : LoadAssets()) LogError(fault.ToText());
}
}  // namespace

std::string UsualProfile() { return ProfileFolder(DataFolder(Title), "profile"); }

int PlayByHand(const Options& options) {
    Load();
    if (!Window::Open(Title)) {
        std::fprintf(stderr, "There is no display to play on; ./play --script FILE plays without one.\n");
        return 1;
    }
    std::string folder = options.Profile.empty() ? UsualProfile() : options.Profile;
    SetLogging(false);
    if (options.Log) ShowLog(folder);
    Sound::Open();
    if (!App::Begin(folder, FirstScene)) return 1;
    if (options.IsDeveloper) Developer::Begin();
    while (App::Step()) {}
    Sound::Close();
    return 0;
}

int PlayByScript(const Options& options) {
    Load();
    Script::IsBlind = options.Blind;
    return PlayScript({.File = options.Arguments[0],
                       .Folder = options.Profile,
                       .FirstScene = FirstScene,
                       .OtherBeginnings = {"Bestiary", "Field", "Gallery"},
                       .Loaded = "LoadSuccess",
                       .Seed = options.Seed,
                       .Window = options.Window ? Title : "",
                       .BeginLog = options.Log ? ShowLog : nullptr});
}
