#pragma once
#include "content/Loot.h"
#include "framework/GameManager.h"
#include "panels/SceneRoot.h"

class MenuGameScene;
// Returns the menu, or nullptr during battles.
MenuGameScene* GetMenuScene();

// The main menu between battles.
class MenuGameScene : public SceneRoot {
public:
    GameMode PreviousMode = GameMode::Normal;  // mode of the battle that the player has just left

    static MenuGameScene* S() { return GetMenuScene(); }
    // Whether only a tab is open. Returns false if there is a panel, spinner, ad or tutorial, or if a scene is loading.
    bool IsTopmostScreen() const;
    // Pays `energyCost` and starts a run through a zone.
    void StartRun(int zone, const CurrencyData& energyCost);
    // Continues the current run. Loads its level behind the loading panel.
    void ContinueRun();
    // Shows the loading panel for `loadingScreenDuration` seconds and then opens a scene. Returns false if another
    // scene is already loading, or after showing an error if the scene does not exist.
    bool OpenScene(const std::string& sceneName, float loadingScreenDuration = 3);
    // Asks whether to continue or abandon the unfinished run.
    void OfferToContinueRun();

protected:
    void OnWake() override;
    void OnStart() override;

private:
    ScopedHold backButtonHold;
};
