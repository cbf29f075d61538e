#pragma once
#include "engine/Object.h"

class Enemy;

// The strip on the ground along which an enemy is about to charge or to shoot. It turns with the target until it locks.
class AlertSkill : public Component {
public:
    Object* locked = nullptr;  // shown from then on: now is the time to step aside
    FIELDS(locked)

    void Lock();

protected:
    void OnEnable() override;
    void LateUpdate() override;

private:
    Enemy* from = nullptr;
    bool follows = true;
};
