#pragma once
#include "engine/screen/SeenOnly.h"
#include "modes/shared/hud/UICDTimeHud.h"

// The clock of the pizza battle. Before it runs, it counts the player in and tells him what he is there for.
class UICDTimeBF : public UICDTimeHud, public SeenOnly {
public:
    Text* txtStart = nullptr;
    Object* objGoal = nullptr;
    Text* txtGoal = nullptr;
    FIELDS(txtStart, objGoal, txtGoal)

    // Shows that for a second, large in the middle of the screen.
    void Announce(const std::string& text);
    bool IsSeenOnly() const override { return true; }  // thumbs steer there

protected:
    void OnWake() override;

private:
    void OnRunGame();
    Routine Flash(Ref<Object> what, float seconds);

    RoutineHandle announcing;
};
