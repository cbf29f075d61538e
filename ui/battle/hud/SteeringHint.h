#pragma once
#include "engine/world/Object.h"

// Shows new players how to steer. A picture of a thumb moves in circles on the joystick until the player steers. If
// there is a keyboard, its keys are shown, too.
class SteeringHint : public Component {
public:
    Object *content = nullptr, *thumb = nullptr, *keys = nullptr;
    FIELDS(content, thumb, keys)

protected:
    void OnWake() override;

private:
    void OnSteeringChanged(bool isSteering);
    void MoveThumbInCircle();
};
