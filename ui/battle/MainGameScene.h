#pragma once
#include "engine/screen/Joystick.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/UIConfirm.h"
#include "panels/UIToast.h"
#include "ui/battle/UIMainGame.h"
#include "ui/battle/UIPause.h"

// The screens of a battle, above the map. What the stick says is what the hero does.
class MainGameScene : public SceneRoot {
public:
    Joystick* joystick = nullptr;
    UIMainGame* Main = nullptr;
    UIPause* Pause = nullptr;
    UIConfirm* Confirm = nullptr;
    UIToast* Toast = nullptr;
    FIELDS(joystick, Main, Pause, Confirm, Toast)

    // The one of this battle; nothing elsewhere.
    static MainGameScene* S();

protected:
    void OnWake() override;
    void Update() override;

private:
    // A player who looks away or wants out finds the battle as he left it.
    void PauseGame();
};
