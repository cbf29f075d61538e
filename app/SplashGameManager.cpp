// The first scene. StartGame() starts the game behind the loading panel:
//
//   1. StartServices() creates the services and opens the saved game.
//   2. LoadGameData() loads the tables and the player's records.
//   3. The player signs in, if the server responds in time.
//   4. LoadFirstScene() loads the menu, or the first battle of a new player.
//
// If a step fails, the player can try again. The game then continues with this step.
#include "app/SplashGameManager.h"

#include "app/AppManager.h"
#include "battle/campaign/PoolSplash.h"
#include "content/Content.h"
#include "content/battle/Zone.h"
#include "engine/App.h"
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "engine/sound/Sound.h"
#include "engine/world/Scene.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Architecture.h"
#include "framework/Events.h"
#include "save/AudioManager.h"
#include "save/DataliveManager.h"
#include "save/DatasaveManager.h"
#include "save/RemoteConfig.h"
#include "save/events/Christmas.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/account/Account.h"

namespace {
bool areServicesStarted = false, isGameDataLoaded = false;

// Adds an object that exists as long as the game runs.
void AddPersistentObject(const char* templateName) {
    Template::Find(templateName)->Instantiate(World::GetPersistentRoot());
}

void OpenSavedGame() { DatasaveManager::BeforeInit(Preferences::GetProfileFolder()); }

void StartServices() {
    AddPersistentObject("UINotKept");  // warns if the saved game cannot be written
    Game().StartServices();
    OpenSavedGame();
    AudioManager::ApplySavedVolumes();
    AppManager::ConnectServices();
    areServicesStarted = true;
}

void LoadTuningValues() { DataliveManager::AfterInit(); }

void LoadTables() {
    const FileErrors errors = LoadContent("assets/tables", DataliveManager::GetActiveContentVariant());
    if (!errors.empty()) throw std::runtime_error(errors.front().ToText());
}

void LoadRecords() { DatasaveManager::AfterInit(); }

void SaveRecords() {
    DatasaveManager::Save();
    DatasaveManager::FlushPendingWrites();
}

// Throws if a file is damaged.
void LoadGameData() {
    LoadTuningValues();
    LoadTables();
    LoadRecords();
    static const Subscription backgroundSubscription = On::Background.Listen(SaveRecords);
    static const Subscription quitSubscription = On::Quit.Listen(SaveRecords);
    AddPersistentObject("Calendar");  // closes and opens events, and starts new days while the game runs
    isGameDataLoaded = true;
}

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
        if (!areServicesStarted) StartServices();
        co_await Until([] { return Game().Initialized(); });
        if (!isGameDataLoaded) LoadGameData();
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
    auto openScene = [this] { loading->OpenLoadedScene(); };
    auto waitForTap = [this, openScene] { loading->ShowTapPrompt(openScene); };
    loading->LoadScene(firstScene, /*activateWhenLoaded=*/false, waitForTap);
}

COMPONENT(SplashGameManager);
