#include "battle/enemies/BulletEnemy.h"
#include "engine/base/Time.h"

// A scythe, thrown or planted. It cuts whoever comes near, and whoever stays there in every other half second.
class BulletGrimReaper : public BulletEnemy {
public:
    float hitInterval = .5f;  // seconds in which it cuts, and then as many in which it rests
    FIELDS(hitInterval)
    ACTIONS(HitStay2D)

protected:
    void OnEnable() override { since = Time::Now(); }

private:
    void HitStay2D(Collider& who) {
        bool rests = int((Time::Now() - since) / hitInterval) % 2 == 1;
        if (!rests) HitEnter2D(who);
    }

    double since = 0;
};
COMPONENT(BulletGrimReaper, BulletEnemy)
