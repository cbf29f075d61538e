#pragma once
#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/IronBossSettings.h"
#include "engine/base/FieldsOf.h"

// A boss that launches rockets, rotates several beams around itself, and fires lasers across the field.
// IronBossBeams.cpp contains the rotating beams, and EnemyIronBoss.cpp everything else.
class EnemyIronBoss : public Boss {
public:
    FIELDS_OF(settings)

    void StartNewLife() override;

protected:
    void OnWake() override;
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement
    void AttackEvent() override;

private:
    Routine LaunchRockets();
    void LaunchRocket();

    // Walks to a good position and rotates beams around the boss.
    Routine FireRotatingBeams();
    Routine WalkAndWarnOfBeams();
    Routine WalkToBeamPosition();
    Point GetPositionCloseToTarget() const;
    RotatingAttackParams GetBeamParams() const;

    Routine FireLasers();
    Routine AimLaser(Direction* laserDirection);
    void FireLaser(Direction direction);

    Point spawnPosition;

    IronBossSettings settings;
};
