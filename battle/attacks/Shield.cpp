#include "battle/attacks/Shield.h"

#include "battle/fight/Strike.h"
#include "engine/world/Pool.h"

COMPONENT(Shield)

void Shield::Set(Hero& hero, float hp, float duration, bool dealsDamage) {
    Hp = hp;
    Run(ending, EndAfter(duration));
    auto* spikes = Get<Overlap>();
    if (!spikes) return;
    spikes->SetEnabled(dealsDamage);  // those of the shield before end with it
    if (!dealsDamage) return;
    spikes->Agent = ObjectTag::Hero;
    spikes->Source = &hero;
    spikes->Damage = hero.Damage();
    spikes->Ray();
}

float Shield::Hit(float damage) {
    float taken = std::clamp(damage, 0.f, std::max(Hp, 0.f));
    Hp -= taken;
    if (Hp <= 0) Pool::Release(Owner());
    return damage - taken;
}

Routine Shield::EndAfter(float duration) {
    co_await Seconds(duration);
    Pool::Release(Owner());
}
