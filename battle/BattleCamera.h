#pragma once
#include "engine/Camera.h"

// The camera of a battle. Each wave says how much of the map is seen.
class BattleCamera : public Camera {
protected:
    void OnWake() override;

private:
    void OnChangeCameraSize(float size) { SizeTo(size, {.Seconds = .7f, .Curve = Ease::InSine}); }
};
