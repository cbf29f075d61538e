#pragma once
#include "battle/enemies/bosses/Boss.h"
#include "engine/base/Time.h"

// Base class for the bosses of the first zones. In these zones, strong heroes would kill a boss before it has shown
// what it can do. So whenever the boss has lost a third of its health, it interrupts the fight: it performs its
// signature move, during which it cannot be hurt, and is exhausted afterwards. If the fight lasts long, hits hurt the
// boss more and more.
class FirstBoss : public Boss {
public:
    const Template* guard = nullptr;  // surrounds the boss while it cannot be hurt
    const Template* sweat = nullptr;  // shows that the boss is tired
    FIELDS(guard, sweat)

    void Hit(DamageData damage) override;

protected:
    void OnBossIntroEnded() override;
    void OnDamaged() override;
    // Performs the attack for which the boss is known.
    virtual Routine PerformSignatureMove() { co_return; }

    static bool IsInFirstZones();
    bool IsTired() const { return GetTiredness() > 0; }
    float GetFightDuration() const { return float(Time::Now() - fightStartTime); }

    std::string exhaustedAnimation = "Stun";

private:
    float GetAdjustedDamage(const DamageData& damage) const;
    float GetTiredness() const;
    Routine SweatWhenTired();
    // Returns how many thirds of its health the boss has, rounded up.
    int CountRemainingThirds(float hp) const;
    // If the latest hit has taken the rest of a third of the boss's health, returns the health at the end of this
    // third. Otherwise, and for the last third, returns nullopt.
    std::optional<float> FindEndOfLostThird() const;
    Routine InterruptFight();
    Routine PerformGuardedMove();

    float hpBeforeHit = 0;      // health before the latest hit
    double fightStartTime = 0;  // end of the announcement
    HeldFlag isGuarded;         // hits have no effect while this is held
};
