#pragma once
#include "engine/world/Object.h"

// Something dangerous is about to appear: the enemy itself, or nothing if it is something else.
EVENT(WarningEnemy, 76, Object*)
EVENT(EndWarningEnemy, 77)

// The banner that says so.
class UIWarning : public Component {
public:
    Object* content = nullptr;
    bool autoHide = false;  // after 2 seconds, without waiting for the end of the warning
    FIELDS(content, autoHide)

    void Show();
    void Hide();

protected:
    void OnWake() override;

private:
    void OnWarningEnemy() { Show(); }
    Routine HideAfterDelay();
    RoutineHandle handleHide;
};
