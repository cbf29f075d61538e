#pragma once
#include "engine/world/Object.h"

// Covers the screen while the player has to wait: for a server, and by itself for the end of an ad. Neither
// fingers nor the back key reach what is below.
class UIWaitting : public Component {
public:
    Object *content = nullptr, *progress = nullptr;  // the picture that turns
    float speed = -300;                              // degrees a second
    int WaitCount = 0;                               // that have begun and not ended: see ShowSpinner
    FIELDS(content, progress, speed)

    // Stays for so many seconds; below 0 until Hide.
    void Show(float duration = -1);
    void Hide();

protected:
    void OnWake() override;

private:
    void OnAdOpen() { Show(); }
    void OnAdClose();
    Routine RotateIcon();
    Routine HideAfter(float delay);
    RoutineHandle handleRotate, handleKill;
};
