#pragma once
#include "engine/world/Object.h"

// A thumb on the stick shows newcomers how to steer, until they do.
class SteeringHint : public Component {
public:
    Object *content = nullptr, *thumb = nullptr;
    FIELDS(content, thumb)

protected:
    void OnWake() override;

private:
    void OnRecognizePlayerInput(bool steers);
    float stood = 0;  // seconds
};
