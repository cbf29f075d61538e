#pragma once
#include "engine/screen/Joystick.h"
#include "framework/GameManager.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/dialogs/UILoading.h"
#include "ui/battle/UIPause.h"

// The screens of a battle, above the map. What the stick says is what the hero does.
class MainGameScene : public SceneRoot {
public:
    Joystick* joystick = nullptr;
    UIPause* Pause = nullptr;
    UIConfirm* Confirm = nullptr;
    UILoading* Loading = nullptr;
    FIELDS(joystick, Pause, Confirm, Loading)

    // The one of this battle; nothing elsewhere.
    static MainGameScene* S();
    // "Zone 10", or the name of the event.
    static std::string NameOfZone(int zone);

    // To the menu: at once after a win, else behind the loading panel.
    void Leave(GameStatus how);

protected:
    void OnWake() override;
    void Update() override;

private:
    // A player who looks away or wants out finds the battle as he left it.
    void PauseGame();
    void OnSurrender() { Leave(GameStatus::Lose); }
    void OnReplay();
};
