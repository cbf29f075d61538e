#pragma once
#include "framework/GameManager.h"
#include "panels/SceneRoot.h"

// The main menu between battles.
class MenuGameScene : public SceneRoot {
public:
    GameMode PreviousMode = GameMode::Normal;  // mode of the battle that the player has just left

    // Returns the menu, or nullptr during battles.
    static MenuGameScene* S();
    // Whether only a tab is open. Returns false if there is a panel, spinner, ad or tutorial, or if a battle is
    // loading.
    bool IsUnobstructed() const;
    // Loads the current level of the run behind the loading panel.
    void EnterRun();
    // Loads a scene and shows the loading panel for `loadingTime` seconds. If the scene does not exist, shows an error
    // and returns false.
    bool EnterScene(const std::string& sceneName, float loadingTime = 3);
    // Asks whether to continue or abandon the unfinished run.
    void OfferToContinueRun();

protected:
    void OnWake() override;
    void OnStart() override;
};
