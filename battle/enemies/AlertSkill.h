#pragma once
#include "battle/enemies/Enemy.h"

// The strip on the ground along which an enemy is about to charge or to shoot. It turns with the target until it locks.
class AlertSkill : public Component {
public:
    Object* locked = nullptr;  // shown from then on: now is the time to step aside
    FIELDS(locked)

    void Follow(Enemy& who) { from = who; }
    void Lock() { Show(true); }

protected:
    void OnEnable() override { Show(false); }
    void LateUpdate() override;

private:
    void Show(bool isLocked);

    Ref<Enemy> from;
    bool isOpen = true;  // still turns
};
