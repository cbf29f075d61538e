#pragma once
#include "battle/enemies/Enemy.h"
#include "modes/holidays/screens/TimedBoss.h"

// Base class for overlays that belong to one of the bosses that leave after a limited time.
class BossOverlay : public Component {
public:
    HolidayBoss Boss = HolidayBoss::GrimReaper;
    Object* content = nullptr;
    FIELDS(Boss, content)

protected:
    TimedBoss GetSettings() const { return TimedBoss::GetSettings(Boss); }
    bool IsThisBoss(const Enemy& enemy) const { return enemy.Entity->Id == GetSettings().Id; }
};
