#pragma once
#include "engine/world/Object.h"

// Shows new players how to steer: a thumb circles on the joystick until the player steers. Also shows the keys if there
// is a keyboard.
class SteeringHint : public Component {
public:
    Object *content = nullptr, *thumb = nullptr, *keys = nullptr;
    FIELDS(content, thumb, keys)

protected:
    void OnWake() override;

private:
    void OnRecognizePlayerInput(bool steers);
};
