#pragma once
#include "engine/world/Object.h"

// Posted before something dangerous appears. The argument is the enemy, or nullptr if the danger is not an enemy.
EVENT(WarningEnemy, 76, Object*)
EVENT(EndWarningEnemy, 77)

// A banner that warns the player of a danger.
class UIWarning : public Component {
public:
    Object* content = nullptr;
    bool autoHide = false;  // hides the banner after 2 seconds, even if the warning continues
    FIELDS(content, autoHide)

    void Show();
    void Hide();

protected:
    void OnWake() override;

private:
    void OnEnemyWarning() { Show(); }
    Routine HideAfterDelay();
    RoutineHandle hiding;
};
