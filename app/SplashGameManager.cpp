// The first scene. StartGame() starts the game behind the loading panel:
//
//   1. GameStart creates the services, and loads the tables and the player's records.
//   2. The player signs in, if the server responds in time.
//   3. LoadFirstScene() loads the menu, or the first battle of a new player.
//
// If a step fails, the panel shows the reason, and the player can try again.
#include "app/SplashGameManager.h"

#include "app/GameStart.h"
#include "battle/campaign/PoolSplash.h"
#include "content/battle/Zone.h"
#include "engine/App.h"
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "engine/sound/Sound.h"
#include "engine/world/Scene.h"
#include "framework/Architecture.h"
#include "framework/Events.h"
#include "save/events/Christmas.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/account/Account.h"

namespace {
// Prepares the saved battle, and returns the name of its scene.
std::string PrepareSavedBattle() {
    Live::Zone.SetData(Save::Zone);
    const LevelEntity& level = Base::Zone[Save::Zone.Zone].Level[Save::Zone.Level];
    PoolSplash::Spawn(level);
    return std::to_string(level.Map);
}
}  // namespace

void SplashGameManager::OnWake() {
    Language::RestoreSavedLanguage();
    constexpr float loadingSeconds = 4;
    loading->FillBar(loadingSeconds);
}

void SplashGameManager::OnStart() {
    if (Preferences::IsFileOpen()) Run(StartGame(), Segment::Real);
    else ShowProfileError();
}

// Reports that the saved game cannot be opened, and lets the player try again.
void SplashGameManager::ShowProfileError() {
    loading->ShowError("Your progress cannot be opened. Is the game running already, or is the disk full?", [] {
        App::OpenPreferencesFile();
        Scenes::Load("Splash");
    });
}

Routine SplashGameManager::StartGame() {
    Sound::PlayMusic("Menu");
    try {
        GameStart::StartServices();
        co_await Until([] { return Game().Initialized(); });
        GameStart::LoadGameData();
        co_await Account::SignInAtStart();
        On::LoadSuccess.Post();
        LoadFirstScene();
    } catch (const std::exception& exception) {
        ShowStartError(exception.what());
    }
}

void SplashGameManager::ShowStartError(const std::string& errorMessage) {
    auto retry = [this] { OnStart(); };
    loading->ShowError("The game is damaged. Please install it again.", retry, errorMessage);
}

void SplashGameManager::LoadFirstScene() {
    loading->SetChristmasDecoration(Save::Christmas.ChristmasEnable);
    Save::General.SetLastTimeOpenApp();
    Save::MarkRecordsChanged();
    const bool hasWonFirstZone = Save::User.HasCompletedZone(0);
    const std::string firstScene = hasWonFirstZone ? "Menu" : PrepareSavedBattle();
    loading->LoadScene(firstScene, /*activateWhenLoaded=*/false,
                       [this] { loading->ShowTapPrompt([this] { loading->OpenLoadedScene(); }); });
}

COMPONENT(SplashGameManager);
