#pragma once
#include "modes/shared/hud/UICDTimeHud.h"

// The clock of the pizza battle. Before the start, it shows a countdown and the goal.
class UICDTimeBF : public UICDTimeHud {
public:
    Text* txtStart = nullptr;
    Object* objGoal = nullptr;
    Text* txtGoal = nullptr;
    FIELDS(txtStart, objGoal, txtGoal)

    // Shows a text for one second.
    void ShowMessage(const std::string& text);

protected:
    void OnWake() override;

private:
    void ShowRequiredPizzaCount();
    Routine ShowTemporarily(Ref<Object> label, float duration);

    RoutineHandle announcing;
};
