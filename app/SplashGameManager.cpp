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
constexpr float LoadingDuration = 4;  // seconds
bool isLoaded = false;                // whether tables and records are loaded; a retry after an error skips these steps

void SaveProfile() {
    DatasaveManager::Save();
    DatasaveManager::FlushPendingWrites();
}

void LoadTuningValues() { DataliveManager::AfterInit(); }
void LoadPlayerRecords() { DatasaveManager::AfterInit(); }
}  // namespace

void SplashGameManager::OnWake() {
    UILoading& loadingPanel = *loading;
    Language::RestoreSavedLanguage();
    loadingPanel.Loading(LoadingDuration);
    if (!Preferences::IsOpen()) {
        ShowProfileError();
        return;
    }
    Sound::PlayMusic("Menu");
    if (!isLoaded) StartServices();
    Listen(On::LoadSuccess, &SplashGameManager::OnLoadSuccess);
}

void SplashGameManager::StartServices() {
    Template::Find("UINotKept")->Instantiate(World::GetPersistentRoot());  // warns if the saved game cannot be written
    Game().Start();
    DatasaveManager::BeforeInit(Preferences::GetProfileFolder());
    AudioManager::ApplySavedVolumes();
    AppManager::BeforeInit();
}

// Reports that the saved game cannot be opened, and lets the player try again.
void SplashGameManager::ShowProfileError() {
    loading->ShowError("Your progress cannot be opened. Is the game running already, or is the disk full?", [] {
        App::OpenPreferences();
        Scenes::Load("Splash");
    });
}

void SplashGameManager::OnStart() {
    if (Preferences::IsOpen()) Run(StartGame(), {}, Segment::Real);
}

Routine SplashGameManager::StartGame() {
    co_await Until([] { return Game().Initialized(); });
    const std::string loadError = TryLoadGameData();
    if (!loadError.empty()) {
        ShowStartError(loadError);
        co_return;
    }
    Task<> signIn = Account::SignInAtStart();
    co_await Until([signIn] { return signIn.IsDone(); });
    try {
        On::LoadSuccess.Post();
    } catch (const std::exception& exception) {
        ShowStartError(exception.what());
    }
}

void SplashGameManager::ShowStartError(const std::string& errorMessage) {
    auto retry = [this] { OnStart(); };
    loading->ShowError("The game is damaged. Please install it again.", retry, errorMessage);
}

std::string SplashGameManager::TryLoadGameData() {
    try {
        return LoadGameData();
    } catch (const std::exception& exception) {
        return exception.what();
    }
}

std::string SplashGameManager::LoadGameData() {
    if (isLoaded) return "";
    LoadTuningValues();
    const FileErrors errors = LoadContent("assets/tables", DataliveManager::GetActiveContentVariant());
    if (!errors.empty()) return errors.front().ToText();
    LoadPlayerRecords();
    static const Subscription backgroundSubscription = On::Background.Listen(SaveProfile);
    static const Subscription quitSubscription = On::Quit.Listen(SaveProfile);
    Template::Find("Calendar")->Instantiate(World::GetPersistentRoot());
    isLoaded = true;
    return "";
}

void SplashGameManager::OnLoadSuccess() {
    loading->SetChristmasDecoration(Save::Christmas.ChristmasEnable);
    Save::General.SetLastTimeOpenApp();
    Save::MarkRecordsChanged();
    constexpr bool activateWhenLoaded = false;  // the scene starts when the player taps
    loading->LoadingSceneAsync(PrepareFirstScene(), activateWhenLoaded, [this] { PromptToContinue(); });
}

void SplashGameManager::PromptToContinue() {
    loading->Tap2Continue([this] { loading->ActiveSceneAsync(); });
}

std::string SplashGameManager::PrepareFirstScene() {
    constexpr int firstZone = 0;
    if (Save::User.HasCompletedZone(firstZone)) return "Menu";
    Live::Zone.SetData(Save::Zone);
    const LevelEntity& level = Base::Zone[Save::Zone.Zone].Level[Save::Zone.Level];
    PoolSplash::Spawn(level);
    return std::to_string(level.Map);
}

COMPONENT(SplashGameManager);
