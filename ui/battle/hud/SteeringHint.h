#pragma once
#include "engine/world/Object.h"

// A thumb on the stick shows newcomers how to steer, until they do. Where there are keys for it, they are named, too.
class SteeringHint : public Component {
public:
    Object *content = nullptr, *thumb = nullptr, *keys = nullptr;
    FIELDS(content, thumb, keys)

protected:
    void OnWake() override;

private:
    void OnRecognizePlayerInput(bool steers);
};
