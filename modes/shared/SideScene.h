#pragma once
#include "engine/screen/Joystick.h"
#include "panels/SceneRoot.h"

// The screens of a battle beside the campaign. What the stick says is what the player does. The back key and a trip to
// the background open the pause panel, unless a mode says otherwise. Its panels are found by Panel<T>().
class SideScene : public SceneRoot {
public:
    Joystick* joystick = nullptr;
    FIELDS(joystick)
    ACTIONS(Pause)

    // The one of this battle; nothing elsewhere.
    static SideScene* S();

    // Opens the pause panel, if the battle is on and nothing else is open.
    virtual void Pause();
    // The battle is over: choices, questions and the pause panel go without an answer.
    void CloseQuestions();

protected:
    void OnWake() override;
    void Update() override;
    virtual void OnBackKey() { Pause(); }
    virtual void OnBackground() { Pause(); }
    // The player has turned to another window; that never costs him a battle.
    virtual void OnLostFocus() { Pause(); }
    // The battle is on, and nothing waits for the player: no choice, no question, no panel of the back key's.
    virtual bool IsFree() const;
};
