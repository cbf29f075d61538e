#pragma once
#include "engine/world/Tween.h"

// Wobbles its object, to be looked at.
class RotateAnimation : public Component {
public:
    float startAngle = -8, endAngle = 8;
    float moveTime = .15f;  // seconds from one side to the other
    float delayTime = 2;    // from one fit of wobbling to the next
    bool isAutoPlay = true;
    FIELDS(startAngle, endAngle, moveTime, delayTime, isAutoPlay)

    // In fits, with a rest between them.
    void PlayAnimation();
    // Without a rest.
    void PlayNewAnimation();
    // Stands upright again.
    void KillAnimation();

protected:
    void OnEnable() override;
    void OnDisable() override { KillAnimation(); }

private:
    Routine WobbleRepeatedly();
    Tween RotateTo(float angle, Motion motion);

    RoutineHandle wobbling;
    Tween rotation;
};
