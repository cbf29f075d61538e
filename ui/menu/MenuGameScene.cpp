// The scene of the menu. From here, the player starts battles. A saved campaign run must be continued or abandoned
// before the next one can start. `Save::Zone` is the run in the saved game. Battles play `Live::Zone`, which
// ContinueRun() copies from the saved run.
#include "ui/menu/MenuGameScene.h"

#include "battle/campaign/PoolSplash.h"
#include "content/battle/Zone.h"
#include "engine/sound/Sound.h"
#include "engine/world/Scene.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/dialogs/UILoading.h"
#include "panels/rewards/Pay.h"
#include "save/player/Offers.h"
#include "save/quests/Rookie.h"
#include "save/run/Zone.h"

namespace {
Ref<MenuGameScene> current;

void AbandonRun() {
    const bool hasCompletedZone = Save::Zone.CompleteZoneIfWon();
    Save::Zone.EndRun();
    if (hasCompletedZone) Scenes::Load("Menu");  // reloads the menu with the next zone
}
}  // namespace

MenuGameScene* GetMenuScene() { return current; }

void MenuGameScene::OnWake() {
    SceneRoot::OnWake();
    current = this;
    // The player may have reached something new since the last visit to the menu.
    Save::Rookie.OnMenuOpened();
    Save::Offer.UnlockAvailableOffers();
    Save::MarkRecordsChanged();
}

void MenuGameScene::OnStart() { Sound::PlayMusic("Menu"); }

bool MenuGameScene::IsTopmostScreen() const {
    const int openPanelCount = AndroidBackButton.GetHandlerCount();  // each open panel handles the back key
    const bool isOnlyTabOpen = openPanelCount == 1;
    return isOnlyTabOpen && !AndroidBackButton.IsDisabled() && !Scenes::HasPreloadedScene();
}

void MenuGameScene::OfferToContinueRun() {
    constexpr const char* title = "Title Confirm Continue Gameplay";
    constexpr const char* description = "Des Confirm Continue Gameplay";
    auto& dialog = GetPanel<UIConfirm>();
    dialog.Ask(
        GreenYesButton, title, description, [this] { ContinueRun(); }, AbandonRun);
    dialog.IgnoreAccidentalTapsOnNoButton();  // because the answer "no" abandons the run
}

// Saves the run before its scene opens. If the scene cannot open now, the player does not lose the energy, because the
// menu offers to continue the run.
void MenuGameScene::StartRun(int zone, const CurrencyData& energyCost) {
    const bool isPaid = Pay(energyCost);
    if (!isPaid) return;
    Save::Zone.SetZone(zone);
    Save::Zone.StartPaidRun(energyCost.Value);
    ContinueRun();
}

void MenuGameScene::ContinueRun() {
    Live::Zone.SetData(Save::Zone);
    const LevelEntity& level = Base::Zone[Live::Zone.Zone].Level[Live::Zone.Level];
    const bool isLoading = OpenScene(std::to_string(level.Map));
    if (isLoading) PoolSplash::Spawn(level);  // creates the enemies of the level while the loading screen is visible
}

bool MenuGameScene::OpenScene(const std::string& sceneName, float loadingScreenDuration) {
    if (Scenes::HasPreloadedScene()) return false;
    backButtonHold = AndroidBackButton.Disable();  // until the end of this scene; the next one has its own back button
    const bool sceneExists = Scenes::PreloadScene(sceneName);
    auto& loadingPanel = GetPanel<UILoading>();
    if (sceneExists) loadingPanel.FillBar(loadingScreenDuration, [] { Scenes::ActivatePreloadedScene(); });
    else loadingPanel.ShowError("This place cannot be found.", [] { Scenes::Load("Menu"); });
    return sceneExists;
}

COMPONENT(MenuGameScene, SceneRoot);
