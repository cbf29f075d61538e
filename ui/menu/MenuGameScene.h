#pragma once
#include "framework/GameManager.h"
#include "panels/SceneRoot.h"

// The menu between battles. Its screens find each other with Panel<T>().
class MenuGameScene : public SceneRoot {
public:
    GameMode PreviousMode = GameMode::Normal;  // the battle that the player has just left

    // The live menu; nothing in battles.
    static MenuGameScene* S();
    // Nothing but a tab is open: no panel, spinner, ad or lesson, and the player is not on his way into a battle.
    bool IsUnobstructed() const;
    // Goes to where a run stands, behind the loading panel.
    void EnterRun();
    // The same for any scene, after so many seconds. False: there is none of that name, and the panel says so.
    bool EnterScene(const std::string& sceneName, float loadingTime = 3);
    // Offers to go on with the run that waits, or to give it up.
    void OfferToContinueRun();

protected:
    void OnWake() override;
    void OnStart() override;
};
