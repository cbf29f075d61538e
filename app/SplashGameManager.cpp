// The first scene. StartGame() contains all steps from the loading panel to the menu, or to the first battle of a new
// player. Managers start in two phases: BeforeInit() before the services are ready, and AfterInit() after that.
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
void StartServices() {
    Template::Find("UINotKept")->Instantiate(World::GetPersistentRoot());  // warns if the saved game cannot be written
    Game().StartServices();
    DatasaveManager::BeforeInit(Preferences::GetProfileFolder());  // opens the saved game
    AudioManager::ApplySavedVolumes();
    AppManager::BeforeInit();  // connects the services with the game's events
}

void SaveProfile() {
    DatasaveManager::Save();
    DatasaveManager::FlushPendingWrites();
}

void SaveProfileWhenGameStops() {
    static const Subscription backgroundSubscription = On::Background.Listen(SaveProfile);
    static const Subscription quitSubscription = On::Quit.Listen(SaveProfile);
}

void LoadTables() {
    const FileErrors errors = LoadContent("assets/tables", DataliveManager::GetActiveContentVariant());
    if (!errors.empty()) throw std::runtime_error(errors.front().ToText());
}

// The calendar closes and opens events, and starts new days while the game runs.
void StartCalendar() { Template::Find("Calendar")->Instantiate(World::GetPersistentRoot()); }

// Throws if a file is damaged.
void LoadGameData() {
    DataliveManager::AfterInit();  // loads the tuning values
    LoadTables();
    DatasaveManager::AfterInit();  // loads the player's records
    SaveProfileWhenGameStops();
    StartCalendar();
}

// Runs a step of the start only once, even if the player retries the start after an error in a later step.
void RunOnce(bool& isDone, void (*step)()) {
    if (isDone) return;
    step();
    isDone = true;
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
    static bool areServicesStarted = false, isGameDataLoaded = false;
    Sound::PlayMusic("Menu");
    try {
        RunOnce(areServicesStarted, StartServices);
        co_await Until([] { return Game().Initialized(); });
        RunOnce(isGameDataLoaded, LoadGameData);
        co_await Account::SignInAtStart();
        On::LoadSuccess.Post();
        OnLoadSuccess();
    } catch (const std::exception& exception) {
        ShowStartError(exception.what());
    }
}

void SplashGameManager::ShowStartError(const std::string& errorMessage) {
    auto retry = [this] { OnStart(); };
    loading->ShowError("The game is damaged. Please install it again.", retry, errorMessage);
}

// Loads the first scene, and opens it when the player taps the screen.
void SplashGameManager::OnLoadSuccess() {
    loading->SetChristmasDecoration(Save::Christmas.ChristmasEnable);
    Save::General.SetLastTimeOpenApp();
    Save::MarkRecordsChanged();
    auto openScene = [this] { loading->ActiveSceneAsync(); };
    auto waitForTap = [this, openScene] { loading->ShowTapPrompt(openScene); };
    loading->LoadScene(PrepareFirstSceneAndGetName(), /*activateWhenLoaded=*/false, waitForTap);
}

std::string SplashGameManager::PrepareFirstSceneAndGetName() {
    const bool hasWonFirstZone = Save::User.HasCompletedZone(0);
    if (hasWonFirstZone) return "Menu";
    Live::Zone.SetData(Save::Zone);
    const LevelEntity& level = Base::Zone[Save::Zone.Zone].Level[Save::Zone.Level];
    PoolSplash::Spawn(level);
    return std::to_string(level.Map);
}

COMPONENT(SplashGameManager);
