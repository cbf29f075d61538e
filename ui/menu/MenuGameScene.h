#pragma once
#include "framework/GameManager.h"
#include "panels/SceneRoot.h"

// The main menu between battles.
class MenuGameScene : public SceneRoot {
public:
    GameMode PreviousMode = GameMode::Normal;  // mode of the battle that the player has just left

    // Returns the menu, or nullptr during battles.
    static MenuGameScene* S();
    // Whether only a tab is open. Returns false if there is a panel, spinner, ad or tutorial, or if a scene is loading.
    bool IsUnobstructed() const;
    // Continues the current run. Loads its level behind the loading panel.
    void EnterRun();
    // Shows the loading panel for `loadingTime` seconds and then opens a scene. Returns false if another scene is
    // already loading, or after showing an error if the scene does not exist.
    bool EnterScene(const std::string& sceneName, float loadingTime = 3);
    // Asks whether to continue or abandon the unfinished run.
    void OfferToContinueRun();

protected:
    void OnWake() override;
    void OnStart() override;
};
