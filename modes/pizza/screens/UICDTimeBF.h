#pragma once
#include "modes/shared/hud/UICDTimeHud.h"

// The clock of the pizza battle. Before it runs, it counts the player in and tells him what he is there for.
class UICDTimeBF : public UICDTimeHud {
public:
    Text* txtStart = nullptr;
    Object* objGoal = nullptr;
    Text* txtGoal = nullptr;
    FIELDS(txtStart, objGoal, txtGoal)

    // Shows that for a second, below the street.
    void ShowMessage(const std::string& text);

protected:
    void OnWake() override;

private:
    void OnRunGame();
    Routine ShowBriefly(Ref<Object> label, float duration);

    RoutineHandle announcing;
};
