#pragma once
#include "engine/screen/Box.h"
#include "engine/screen/Joystick.h"
#include "panels/SceneRoot.h"

// The screens of a battle. What the stick says is what the player does. The back key, a trip to the background and
// another window open the pause panel, unless a mode says otherwise; while he is at that window, all stands still. Its
// panels are found by Panel<T>().
class BattleScene : public SceneRoot {
public:
    Joystick* joystick = nullptr;  // there whenever the player can walk
    Box* view = nullptr;  // what the HUD and the thumb leave free; it keeps its distances to the screen's sides
    FIELDS(joystick, view)
    ACTIONS(Pause)

    // The one of this battle; nothing elsewhere.
    static BattleScene* S();

    // The battle is on, and nothing waits for the player: no choice, no question, no panel of the back key's.
    virtual bool IsUnobstructed() const { return AndroidBackButton.GetCount() == 1; }
    // He asks for a pause, and has it unless something else waits for him or nobody may pause any more.
    void Pause();

protected:
    void OnWake() override;
    void OnEnable() override;
    void Update() override;
    void LateUpdate() override;
    // Opens the pause panel.
    virtual void OpenPausePanel();
    virtual void OnBackButton() { Pause(); }
    virtual void OnBackground() { OnWindowInactive(); }
    // Whoever turns to another window must not lose a battle by it. Some go on without him.
    virtual bool ShouldPauseInBackground() const { return true; }

private:
    void UpdateCameraMargins();
    void OnWindowInactive();

    Hold backgroundPause;
};
