#pragma once
#include "engine/world/Object.h"

// Covers the screen while the player waits for a server or an ad, and blocks touches and the back key. Opens by itself
// during rewarded ads.
class UIWaitting : public Component {
public:
    Object *content = nullptr, *progress = nullptr;  // `progress` is a rotating icon
    float speed = -300;                              // degrees per second
    int WaitCount = 0;                               // number of pending operations, see ShowSpinner()
    FIELDS(content, progress, speed)

    // Shows the panel for `duration` seconds, or until Hide() if `duration` is not positive.
    void Show(float duration = -1);
    void Hide();

protected:
    void OnWake() override;

private:
    void OnAdOpen() { Show(); }
    void OnAdClose();
    Routine RotateIcon();
    Routine HideAfter(float delay);
    RoutineHandle rotating, hiding;
};
