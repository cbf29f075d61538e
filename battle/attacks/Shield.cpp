#include "battle/attacks/Shield.h"

#include "battle/fight/Strike.h"
#include "engine/world/Pool.h"

COMPONENT(Shield);

void Shield::Set(Hero& protectedHero, float maxAbsorbedDamage, float duration, bool dealsDamage) {
    Hp = maxAbsorbedDamage;
    Run(expiry, EndAfter(duration));
    if (auto* damageArea = GetComponent<Overlap>()) {
        damageArea->SetEnabled(dealsDamage);  // also stops the strikes of the previous shield
        if (dealsDamage) StartDamageArea(*damageArea, protectedHero);
    }
}

void Shield::StartDamageArea(Overlap& damageArea, Hero& attacker) {
    damageArea.Agent = ObjectTag::Hero;
    damageArea.Source = &attacker;
    damageArea.Damage = attacker.CreateHit();
    damageArea.StartAttack();
}

float Shield::Hit(float incomingDamage) {
    float absorbed = std::clamp(incomingDamage, 0.f, std::max(Hp, 0.f));
    Hp -= absorbed;
    if (Hp <= 0) Pool::Release(Owner());
    return incomingDamage - absorbed;
}

Routine Shield::EndAfter(float duration) {
    co_await Seconds(duration);
    Pool::Release(Owner());
}
