#pragma once
#include "engine/screen/Box.h"
#include "engine/screen/Joystick.h"
#include "panels/SceneRoot.h"

// Base class for the screens of a battle. The joystick steers the hero. The pause panel opens when the player presses
// the back key, leaves the app or switches to another window, unless the mode overrides this. The game is also paused
// while another window has the focus.
class BattleScene : public SceneRoot {
public:
    Joystick* joystick = nullptr;  // visible while the hero can walk
    // The area that the HUD and the player's thumb leave free. It has fixed distances to the edges of the screen.
    Box* view = nullptr;
    FIELDS(joystick, view)
    ACTIONS(Pause)

    // Returns the screens of the current battle, or nullptr outside of battles.
    static BattleScene* S();

    // Whether the battle is running and no panel or question waits for the player.
    virtual bool IsUnobstructed() const { return AndroidBackButton.GetCount() == 1; }
    // Opens the pause panel, unless something else waits for the player or the battle cannot be paused.
    void Pause();

protected:
    void OnWake() override;
    void OnEnable() override;
    void Update() override;
    void LateUpdate() override;
    virtual void OpenPausePanel();
    virtual void OnBackButton() { Pause(); }
    virtual void OnBackground() { OnWindowInactive(); }
    // Whether the battle pauses while another window has the focus. Some modes continue without the player.
    virtual bool ShouldPauseInBackground() const { return true; }

private:
    void UpdateCameraMargins();
    void OnWindowInactive();

    Hold backgroundPause;
};
