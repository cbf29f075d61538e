#pragma once
#include "battle/fighters/SteeringInput.h"
#include "engine/screen/Box.h"
#include "engine/screen/Joystick.h"
#include "panels/SceneRoot.h"

// Base class for the screens of a battle. Pauses the game while the window has no focus. Opens the pause panel when the
// player presses the back key or switches to another app. Some modes override this behavior.
class BattleScene : public SceneRoot, public SteeringInput {
public:
    Joystick* joystick = nullptr;  // visible while the hero can walk
    // Area of the screen that is not covered by the HUD or the player's thumb.
    Box* view = nullptr;
    FIELDS(joystick, view)
    ACTIONS(Pause)

    // Returns the scene of the current battle, or nullptr outside of battles.
    static BattleScene* GetCurrent();

    // Whether no panel is open above the battle. The scene itself is then the only registered handler of the back key.
    virtual bool IsTopmostScreen() const { return AndroidBackButton.GetHandlerCount() == 1; }
    // Opens the pause panel. Does nothing if another panel is open or if the battle cannot be paused.
    void Pause();

    // Ignores the joystick while a panel is open, because the player's thumb may still be on it.
    Direction GetSteerDirection() const override;
    bool IsPlayerReady() const override { return joystick->IsInUse(); }

protected:
    void OnWake() override;
    void OnEnable() override;
    void Update() override;
    void LateUpdate() override;
    virtual void OpenPausePanel();
    virtual void OnBackButton() { Pause(); }
    virtual void OnAppEnteredBackground() { OnWindowFocusLost(); }
    // Whether the battle pauses while the window has no focus. False in modes that continue without the player.
    virtual bool ShouldPauseInBackground() const { return true; }

private:
    void UpdateCameraMargins();
    void PauseWhileWindowUnfocused();
    void OnWindowFocusLost();

    ScopedHold backgroundPause;
};
